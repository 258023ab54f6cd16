/*
 * Turns one shipment into labelled lines of plain text and offers them to the system's share
 * sheet. The text opens with a fixed run of lines whose labels are written here; after it a loop
 * appends the remaining fields under their own field names. A single check on money governs both
 * parts: it admits the price lines and decides whether the loop walks the record itself or what
 * withoutMoney makes of it.
 */
import { tellUser } from '@/lib/browser/ask';
import { shareText } from '@/lib/browser/shareText';
import { cargoStatusDisplay, cargoStatusKey } from '@/lib/cargo/cargoStatus';
import { seesCargoMoney, withoutMoney } from '@/lib/cargo/money';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cityCode } from '@/lib/cargo/places';
import { cargoTransportType, transportTypeLabel } from '@/lib/cargo/transport';
import { dateOrNone, formatDate } from '@/lib/dates/format';
import { formatRub } from '@/lib/format/money';
import { stripCompanyForm } from '@/lib/format/names';

interface ShareOptions {
  useServiceRequest: boolean;
  showSums: boolean;
}

/** Hands the shipment to the system's share sheet as text; when that is closed, the text is on the clipboard. */
export async function shareCargo(cargo: Perevozka, options: ShareOptions): Promise<void> {
  if (!cargo.Number) return;
  const text = cargoShareText(cargo, options);
  const outcome = await shareText({ title: `QUARN — перевозка ${cargo.Number}`, text, copyIfDismissed: true });
  if (outcome === 'copied') tellUser('Скопировано');
  if (outcome === 'none') tellUser(text);
}

/** Fields with lines of their own, and the marks that the list itself puts on its rows. */
const TOLD_ABOVE = new Set(
  'Number State DatePrih DateVr Sender Customer Mest PW W Value Sum StateBill _role _roles'.split(' '),
);

/** What the list knows of the shipment, field by field. The card's own text has other lines and words. */
export function cargoShareText(cargo: Perevozka, { useServiceRequest, showSums }: ShareOptions): string {
  const { State, DateVr, Sum } = cargo;
  const received = dateOrNone(cargo.DatePrih);
  const seesMoney = seesCargoMoney(cargo, showSums);
  const lines = [`Консолидация: ${cargo.Number}`];
  // A value that comes out as empty text adds no line, so a missing field leaves no bare label
  // behind.
  const add = (label: string, value: unknown, unit = '') => {
    const text = plainText(value);
    if (text) lines.push(`${label}: ${text}${unit}`);
  };

  add('Статус', State && cargoStatusDisplay(State));
  add('Приход', received && formatDate(received));
  // Any status but delivered gets a dash, even when DateVr is filled.
  add('Доставка', cargoStatusKey(State) === 'delivered' ? formatDate(dateOrNone(DateVr)) : '-');
  add('Отправитель', stripCompanyForm(cargo.Sender));
  add('Заказчик', stripCompanyForm(cargo.Customer));
  add('Тип перевозки', transportTypeLabel(cargoTransportType(cargo)));
  add('Место отправления', cityCode(cargo.CitySender) || '-');
  add('Место получения', cityCode(cargo.CityReceiver) || '-');
  add('Мест', cargo.Mest);
  // PW is also in TOLD_ABOVE, so for other roles the loop below does not bring it back.
  if (cargo._role === 'Customer') add('Плат. вес', cargo.PW, ' кг');
  if (seesMoney) {
    // Sum is tested before it is formatted, so an empty one drops the line.
    add('Стоимость', plainText(Sum) && formatRub(Sum));
    add('Статус счета', cargo.StateBill);
  }
  add('Вес', cargo.W, ' кг');
  add('Объем', cargo.Value, ' м³');

  for (const [field, value] of Object.entries(seesMoney ? cargo : withoutMoney(cargo))) {
    if (TOLD_ABOVE.has(field)) continue;
    if (field !== 'AutoReg') add(field, value);
    else if (useServiceRequest) add('Транспортное средство', value);
  }
  return lines.join('\n');
}

function plainText(value: unknown): string {
  if (typeof value !== 'object' || value === null) return dateOrNone(value);
  // An empty object or array serializes to two characters, {} or [], and counts as no value; [1]
  // has three and is kept.
  const text = JSON.stringify(value);
  return text.length > 2 ? text : '';
}
