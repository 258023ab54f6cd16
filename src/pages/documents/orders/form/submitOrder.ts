/*
 * Turns a finished form and its route into one request and resolves to the number of the placed
 * order. Chosen files are read before anything is sent, so a file that cannot be read rejects the
 * call with no order placed. The same values feed both the request itself and the nested
 * `zayavkaPayload`, which keeps the two in agreement.
 */
import type { PickedAddress } from '@/lib/calculator/records';
import { readFileAsBase64 } from '@/lib/files/readFile';
import type { OrderAuthScope } from '@/lib/orders/orderApi';
import { type OrderAttachment, submitDocumentsOrder } from '../orderClient';
import { buildTrimoOrderBody } from './orderBody';
import { NO_ROWS, type OrderCargoState, type OrderFormDraft, type OrderRoute, quotedPlaces } from './orderForm';

interface OrderToPlace {
  scope: OrderAuthScope;
  form: OrderFormDraft;
  /** With both addresses known. */
  route: OrderRoute & { from: PickedAddress; to: PickedAddress };
  isFivepostCustomer: boolean;
}

/** Places the order and gives its number. */
export async function submitOrder({ scope, form, route, isFivepostCustomer }: OrderToPlace): Promise<string> {
  const { cargo, direction, mainlineMode, extraCodes, dataZabora } = form;
  const { from, to, fromParty, toParty, fromPoint, toPoint } = route;
  const { fivepostBatchId, declaredValueRub } = cargo;
  // Rows stay in the cargo when the attachment is switched off; swapping in `NO_ROWS` keeps them
  // out of the order.
  const { tableRows, fivepostRows } = cargo.attachEnabled ? cargo : NO_ROWS;
  // The quote request takes its places from this function too, so what is ordered matches what was
  // priced.
  const places = quotedPlaces(cargo);
  // Trimmed just as `orderNumberFault` measures it, so the 50 character limit holds for what is
  // sent.
  const nomerZayavkiKlienta = form.nomerZayavki.trim();
  const attachments = await readAttachments(cargo);
  return submitDocumentsOrder(scope, {
    from,
    to,
    places,
    mainlineMode,
    direction,
    declaredValueRub,
    extraCodes,
    fromParty,
    toParty,
    punktOtpravki: fromPoint.punkt,
    punktNaznacheniya: toPoint.punkt,
    fromPvzRef: fromPoint.pvzRef,
    toPvzRef: toPoint.pvzRef,
    fromAddressType: fromPoint.addressType,
    toAddressType: toPoint.addressType,
    nomerZayavkiKlienta,
    dataZabora,
    tableRows,
    ...(isFivepostCustomer && fivepostBatchId !== null && { fivepostBatchId }),
    ...(attachments.length > 0 && { attachments }),
    zayavkaPayload: buildTrimoOrderBody({
      customerInn: scope.inn,
      senderInn: fromParty.inn ?? '',
      receiverInn: toParty.inn ?? '',
      punktOtpravki: fromPoint.punkt,
      punktNaznacheniya: toPoint.punkt,
      dataZabora,
      nomerZayavkiKlienta,
      declaredValueRub,
      placeCount: places.length,
      fivepostRows,
      tableRows,
    }),
  });
}

async function readAttachments({ attachEnabled, fileUpd, fileZayavki }: OrderCargoState): Promise<OrderAttachment[]> {
  const attachments: OrderAttachment[] = [];
  if (!attachEnabled) return attachments;
  // The transfer document comes first when both files are present; an empty slot is skipped.
  for (const file of [fileUpd, fileZayavki]) {
    if (!file) continue;
    const base64 = await readFileAsBase64(file);
    // A browser gives an empty `type` for a file it does not recognise, and `mimeType` is then
    // left out.
    attachments.push({ name: file.name, ...(file.type && { mimeType: file.type }), base64 });
  }
  return attachments;
}
