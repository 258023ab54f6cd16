/*
 * Writes a shipment as lines of label and value and passes them to the browser for sharing. The
 * lines are first laid out as a table in which each may carry a condition, then filtered and
 * joined. The same text serves as the message to the user when there is no way to share it.
 */
import { tellUser } from '@/lib/browser/ask';
import { shareText } from '@/lib/browser/shareText';
import { cargoStatusDisplay, cargoStatusKey } from '@/lib/cargo/cargoStatus';
import { seesCargoMoney } from '@/lib/cargo/money';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cityCode } from '@/lib/cargo/places';
import { cargoRoles } from '@/lib/cargo/roles';
import { cargoTransportType, transportTypeLabel } from '@/lib/cargo/transport';
import { dateOrNone, formatDate } from '@/lib/dates/format';
import { formatRub } from '@/lib/format/money';
import { stripCompanyForm } from '@/lib/format/names';
import { asText, firstNonEmptyText } from '@/lib/wire/record';
import { cargoMoney } from './cargoCardFigures';

/** The card as plain lines. The list's own text has other fields and words. */
export function cargoCardText(item: Perevozka, showSums: boolean): string {
  const { State, Sender, Customer, Mest, PW, Sum, StateBill } = item;
  const [received, delivered] = [item.DatePrih, item.DateVr].map(dateOrNone);
  const receiver = firstNonEmptyText(item, ['Receiver', 'receiver']);
  const isCustomer = cargoRoles(item).has('Customer');
  // The caller's showSums is not enough on its own, since the row has a say too: a sender gets no
  // money lines even when it is true.
  const seesMoney = seesCargoMoney(item, showSums);
  const money = cargoMoney(item);
  // A line without a third entry is always told, if need be with "-"; a false one leaves out the
  // whole line. The values are worked out before the filter runs, so a missing PW does produce
  // "undefined кг", and it is the condition that keeps it out of the text.
  const lines: [label: string, value: string, isTold?: boolean][] = [
    ['Консолидация', asText(item.Number)],
    ['Статус', cargoStatusDisplay(State), Boolean(State)],
    ['Поступление', formatDate(received), Boolean(received)],
    ['Доставка', cargoStatusKey(State) === 'delivered' ? formatDate(delivered) : '-'],
    ['Отправитель', stripCompanyForm(Sender), Boolean(Sender)],
    ['Заказчик', stripCompanyForm(Customer), Boolean(Customer)],
    ['Получатель', stripCompanyForm(receiver), Boolean(receiver)],
    ['Тип перевозки', transportTypeLabel(cargoTransportType(item))],
    ['Место отправления', cityCode(item.CitySender) || '-'],
    ['Место получения', cityCode(item.CityReceiver) || '-'],
    ['Мест', asText(Mest), isPresent(Mest)],
    ['Плат. вес', `${PW} кг`, isCustomer && isPresent(PW)],
    ['Стоимость', formatRub(Sum), seesMoney && isPresent(Sum)],
    ['Оплачено', formatRub(money.paid), seesMoney],
    ['Остаток', formatRub(money.balance), seesMoney],
    ['Статус счета', asText(StateBill), seesMoney && Boolean(StateBill)],
  ];
  return lines
    .filter(([, , isTold = true]) => isTold)
    .map(([label, value]) => `${label}: ${value}`)
    .join('\n');
}

/**
 * Unlike Boolean, this lets 0 through, so a shipment with no places counted still says "Мест: 0".
 */
const isPresent = (value: unknown): boolean => value !== undefined && value !== null && value !== '';

export async function shareCargoCard(item: Perevozka, showSums: boolean): Promise<void> {
  const text = cargoCardText(item, showSums);
  const outcome = await shareText({ title: `QUARN — перевозка ${asText(item.Number)}`, text });
  // Only these three outcomes bring up a message; any other one ends in silence.
  if (outcome === 'copied') tellUser('Информация скопирована в буфер обмена');
  else if (outcome === 'none') tellUser(text);
  else if (outcome === 'failed') tellUser('Ошибка при попытке поделиться');
}
