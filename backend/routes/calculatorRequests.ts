/*
 * Lets managers list the calculator's requests, delete them, change their status and submit them.
 * Each handler calls requireManager before anything else, and drafts are looked up with null in
 * place of an owner, so the search isn't tied to one login. Ordinary changes of status go through
 * PATCH, while 'submitted' is set by submit, which two addresses share. submit composes the
 * upstream part of its answer itself and makes no outside call.
 */
import { type Context, Hono } from 'hono';
import { type CalcDraft, type CalcRequestStatus, isLiveRequest } from '@/lib/calculator/records';
import { asText } from '@/lib/wire/record';
import { requirePermission, signedInByHeaders } from '../access';
import { ApiError, readBody } from '../request';
import { findDraft, readDraftStatus, removeDraft, setRequestStatus } from '../sample/calcDrafts';
import type { Sample } from '../sample/sample';

const PATH = '/quarn-calculator';

/** What managers do with the calculator's requests of all customers. */
export default function calculatorRequestRoutes(sample: Sample): Hono {
  const routes = new Hono();
  const { calcDrafts } = sample;
  const requireManager = (c: Context) => requirePermission(signedInByHeaders(sample, c), 'quarn');

  routes.get(`${PATH}/drafts-manager`, (c) => {
    requireManager(c);
    return c.json({ drafts: calcDrafts.newestFirst() });
  });

  routes.delete(`${PATH}/drafts-manager`, (c) => {
    requireManager(c);
    removeDraft(calcDrafts, findDraft(calcDrafts, c.req.query('id'), null));
    return c.json({ ok: true });
  });

  routes.patch(`${PATH}/draft-status`, async (c) => {
    requireManager(c);
    const body = await readBody(c);
    const request = findDraft(calcDrafts, body.id, null);
    const status = readDraftStatus(body.status);
    // Both the present and the wanted status must be live or 'rejected'. So a rejected request can
    // go back to 'agreed', but a submitted one can't be changed, nor can 'submitted' be chosen
    // here.
    if (!isSetByHand(request.status) || !isSetByHand(status)) throw new ApiError(409, 'Этот статус вручную не меняют');
    return c.json({ draft: setRequestStatus(calcDrafts, request, status) });
  });

  routes.post(`${PATH}/submit-pending-1c`, async (c) => {
    requireManager(c);
    const { id } = await readBody(c);
    return c.json(submit(findDraft(calcDrafts, id, null)));
  });

  // The same under its older address.
  routes.post(`${PATH}/draft-status`, async (c) => {
    requireManager(c);
    const { id, action } = await readBody(c);
    if (action !== 'submit-1c') throw new ApiError(400, 'Неизвестное действие');
    return c.json(submit(findDraft(calcDrafts, id, null)));
  });

  function submit(draft: CalcDraft) {
    // Submitting ends the live state, so a repeated call gets 409 and doesn't submit the request
    // twice.
    if (!isLiveRequest(draft.status)) throw new ApiError(409, 'Заявка уже отправлена или отклонена');
    // A request without a number gets one from its id: 12 gives ЛК-910012. Number() makes this an
    // addition even when the id is text; otherwise the digits would be strung together.
    const nomerZayavki = draft.nomerZayavki || `ЛК-${910_000 + Number(draft.id)}`;
    const body = { НомерЗаявки: nomerZayavki, Сумма: draft.quoteResult?.totalRub };
    return {
      message: `Заявка ${nomerZayavki} отправлена в 1С`,
      nomerZayavki,
      request: { id: draft.id },
      upstreamRequest: { method: 'POST', body },
      upstream: { status: 200, Number: nomerZayavki },
      draft: setRequestStatus(calcDrafts, { ...draft, nomerZayavki }, 'submitted'),
      request_id: `calc-${asText(draft.id)}`,
    };
  }

  return routes;
}

const isSetByHand = (status: CalcRequestStatus): boolean => isLiveRequest(status) || status === 'rejected';
