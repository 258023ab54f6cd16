/*
 * Lets a super admin list, answer, decide and settle the claims that customers have filed. A claim
 * is loaded through `find`, turned into a new `StoredClaim` by `changed` or `answered`, and saved
 * back whole, with an event added for each change. Those events are also the clock: `daysInWork`
 * reads from them when a claim was sent and when it was settled. The list can be filtered, but the
 * key figures and the chart beside it always cover every filed claim.
 */
import { Hono } from 'hono';
import {
  CLAIM_MAX_FILE_BYTES,
  type Claim,
  claimTypeLabel,
  isClaimStatus,
  readClaimDetail,
  readClaimPrefillFromEvents,
} from '@/lib/claims/claimModel';
import { isoDate } from '@/lib/dates/calendar';
import { base64ToBytes } from '@/lib/download/saveFile';
import { readNumber } from '@/lib/wire/numbers';
import { asText, type WireRecord } from '@/lib/wire/record';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import { dayNumber, shiftDay } from '../../sample/calendar';
import { type StoredClaim, withEvent, withPhotos } from '../../sample/claims';
import type { Sample } from '../../sample/sample';
import { numbered } from '../claims';
import { refuseMarked } from './pnl/request';

/**
 * Claims in these states no longer count as active or overdue, and their days in work stop
 * growing.
 */
const SETTLED = ['paid', 'offset', 'rejected', 'closed'];
/** What money can follow. */
const PAYABLE = ['approved', 'sent_to_accounting'];
/** An open claim is to be settled within so many days. */
const DAYS_TO_SETTLE = 10;
/**
 * Today is one of them, so the chart starts 29 days back.
 */
const DAYS_OF_CHART = 30;

/** Where the claims of all customers are answered, decided and settled. */
export default function claimsDeskRoutes({ claims, clock }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  // A draft is its customer's alone.
  const isFiled = ({ claim }: StoredClaim) => claim.status !== 'draft';
  const find = (id: unknown): StoredClaim => {
    const stored = claims.find(id);
    // A draft gives the same 404 as an unknown id, so the answer does not reveal that it exists.
    if (!stored || !isFiled(stored)) throw new ApiError(404, 'Претензия не найдена');
    return stored;
  };

  routes.get('/admin-claims', (c) => {
    requireSuperAdmin(c);
    const { status, q = '' } = c.req.query();
    const all = claims.newestFirst().filter(isFiled);
    const found = all
      .map((stored) => ({ ...stored.claim, daysInWork: daysInWork(stored, clock()) }))
      .filter((claim) => (!status || claim.status === status) && matches(claim, q))
      .sort((one, other) => other.createdAt.localeCompare(one.createdAt));
    return c.json({ claims: found, kpi: keyFigures(all, clock()), chart: dynamics(all, clock()) });
  });

  routes.get('/admin-claim-detail', async (c) => {
    requireSuperAdmin(c);
    // `withPhotos` is awaited first, because the stored claim alone may not hold the pictures.
    const { claim, photos, documents, videoLinks, events } = await withPhotos(find(c.req.query('id')));
    // The customer's form is read out of the event payloads once, as `customerPayload`; the events
    // themselves are sent without their payloads.
    return c.json({
      claim,
      claimTypeLabel: claimTypeLabel(claim.claimType),
      customerPayload: readClaimPrefillFromEvents(events),
      photos,
      documents,
      videoLinks,
      events: events.map(({ payload: _form, ...event }) => event),
    });
  });

  routes.post('/admin-claim-update', async (c) => {
    requireSuperAdmin(c);
    const body = await readBody(c);
    const stored = find(body.claimId);
    // Deleting removes the claim with its events. Any other action goes through `changed`, which
    // throws before `save` when the request is refused, so the stored claim stays as it was.
    if (body.action === 'delete') claims.remove(stored.id);
    else claims.save(changed(stored, body, clock().toISOString()));
    return c.json({ ok: true });
  });

  return routes;
}

function daysInWork({ claim, events }: StoredClaim, now: Date): number {
  // Counts from the first event that made the claim new, so time spent as a draft is left out;
  // without such an event the creation time serves.
  const sent = events.find(({ toStatus }) => toStatus === 'new')?.createdAt ?? claim.createdAt;
  // A settled claim is measured up to its last event, an open one up to now. Sent on 1 March and
  // paid on 8 March as its last event, it stays at 7 days.
  const settled = SETTLED.includes(claim.status) ? events.at(-1)?.createdAt : undefined;
  return dayNumber(settled ? new Date(settled) : now) - dayNumber(new Date(sent));
}

function matches({ claimNumber, cargoNumber, customerCompanyName, customerInn }: Claim, q: string): boolean {
  const text = q.trim().toLowerCase();
  // An empty search matches every claim, since each text contains the empty one.
  return [claimNumber, cargoNumber, customerCompanyName, customerInn].some((field) =>
    field.toLowerCase().includes(text),
  );
}

/** Of all claims, whatever the list is narrowed to. */
function keyFigures(all: readonly StoredClaim[], now: Date) {
  const open = all.filter(({ claim }) => !SETTLED.includes(claim.status));
  // An amount that is missing or unreadable adds 0.
  const sum = (field: 'requestedAmount' | 'approvedAmount') =>
    all.reduce((total, { claim }) => total + (readNumber(claim[field]) ?? 0), 0);
  return {
    activeCount: open.length,
    overdueCount: open.filter((stored) => daysInWork(stored, now) > DAYS_TO_SETTLE).length,
    requestedSum: sum('requestedAmount'),
    approvedSum: sum('approvedAmount'),
  };
}

/** The days of the last month on which claims were filed, oldest first. */
function dynamics(all: readonly StoredClaim[], now: Date) {
  // On 30 March this is 1 March, which makes 30 days with both ends counted.
  const first = isoDate(shiftDay(now, 1 - DAYS_OF_CHART));
  const counts = new Map<string, number>();
  for (const { claim } of all) {
    const day = isoDate(new Date(claim.createdAt));
    // ISO days sort as text in calendar order, so a plain comparison is enough.
    if (day >= first) counts.set(day, (counts.get(day) ?? 0) + 1);
  }
  // A day without claims has no entry, so the chart may have gaps.
  return [...counts].map(([day, count]) => ({ day, count })).sort((one, other) => one.day.localeCompare(other.day));
}

function changed(stored: StoredClaim, body: WireRecord, createdAt: string): StoredClaim {
  // Both branches below store these notes, so they are checked before the split.
  refuseMarked(body.managerNote, body.leaderComment);
  if (body.action === 'upload_documents') return answered(stored, body, createdAt);
  const status = asText(body.status);
  const before = stored.claim.status;
  if (!isClaimStatus(status)) throw new ApiError(400, 'Неизвестный статус претензии');
  // Two people may open a new claim at once: the second one changes nothing.
  if (status === 'in_progress' && before !== 'new') return stored;
  // Once one person has marked a claim paid, its status is no longer payable, so a second attempt
  // gets a 409 instead of paying twice.
  if ((status === 'paid' || status === 'offset') && !PAYABLE.includes(before)) {
    throw new ApiError(409, 'Статус претензии уже сменился. Обновите список.');
  }
  // Three cases: undefined means no amount was sent and the old one stays, null means it could not
  // be read and is refused, and a number is stored, 0 included.
  const approvedAmount = body.approvedAmount === undefined ? undefined : readNumber(body.approvedAmount);
  if (approvedAmount === null || (approvedAmount ?? 0) < 0) throw new ApiError(400, 'Некорректная сумма');
  const claim = { ...withNotes(stored.claim, body), ...(approvedAmount !== undefined && { approvedAmount }) };
  return withEvent({ ...stored, claim }, { eventType: 'status_changed', payload: {}, toStatus: status, createdAt });
}

/** The carrier's answer: the customer reads the text in the claim and finds the files among its own. */
function answered(stored: StoredClaim, body: WireRecord, createdAt: string): StoredClaim {
  const { photos, documents, videoLinks } = readClaimDetail(body);
  // Measures the decoded bytes, since base64 text is about a third longer than the file. One file
  // over the limit refuses the whole answer, texts included.
  if ([...photos, ...documents].some(({ base64 }) => base64ToBytes(base64).length > CLAIM_MAX_FILE_BYTES)) {
    throw new ApiError(413, 'Файл больше 5 МБ');
  }
  // Links count as files here; an answer with notes alone is recorded as `claim_updated`.
  const hasFiles = photos.length + documents.length + videoLinks.length > 0;
  // New files are appended to the earlier ones and each list is numbered again as a whole. The
  // event has no `toStatus`, as an answer alone decides nothing.
  return withEvent(
    {
      ...stored,
      claim: withNotes(stored.claim, body),
      photos: numbered([...stored.photos, ...photos]),
      documents: numbered([...stored.documents, ...documents]),
      videoLinks: numbered([...stored.videoLinks, ...videoLinks]),
    },
    { eventType: hasFiles ? 'documents_uploaded' : 'claim_updated', payload: {}, createdAt },
  );
}

/** An empty text takes no earlier answer away. */
function withNotes(claim: Claim, body: WireRecord): Claim {
  return {
    ...claim,
    expertLogin: asText(body.expertLogin) || claim.expertLogin,
    managerNote: asText(body.managerNote) || claim.managerNote,
    leaderComment: asText(body.leaderComment) || claim.leaderComment,
  };
}
