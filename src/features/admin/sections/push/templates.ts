import { asText, type WireRecord } from '@/lib/wire/record';
import { defaultPushBodyTemplate } from './pushTemplates';

/** A shipment as the accounting system sends it, for previews. */
export const SAMPLE_CARGO_RECORD = {
  Number: '000141572',
  BillNum: '000001529',
  Mest: 251,
  W: 1473,
  PW: 1500,
  Value: 14.951,
  Sender: 'ООО «Северный ткач»',
  Receiver: 'ИП Корнеева Анна Викторовна',
  SumDoc: 125_000,
  LMAutoReg: 'А123ВС/39',
  LMAutoType: 'ГАЗель NEXT',
  LMDriver: 'Лапин Олег Игоревич',
  LMDriverTel: '+70000000039',
  DateArrivalPlan: '2026-08-28',
  version_name: '1.3.8',
} as const satisfies WireRecord;

/** Who can be sent a message. */
export const PUSH_AUDIENCE_TYPES = [
  {
    value: 'all_with_token',
    label: 'Все с приложением',
    hint: 'Пользователи с зарегистрированным FCM-токеном (Android-приложение)',
  },
  {
    value: 'logins',
    label: 'Конкретные логины',
    hint: 'Email-адреса пользователей, по одному в строке или через запятую',
  },
  {
    value: 'inns',
    label: 'Компании по ИНН',
    hint: 'Все логины, привязанные к указанным ИНН в account_companies',
  },
  {
    value: 'cargo_in_transit',
    label: 'Груз в пути',
    hint: 'Пользователи компаний, у которых есть перевозки в статусе «в пути» (cargo_last_state)',
  },
  {
    value: 'cargo_accepted',
    label: 'Груз принят / готов к выдаче',
    hint: 'Компании с перевозками в статусе принят или готов к выдаче',
  },
  { value: 'cargo_delivered', label: 'Груз доставлен', hint: 'Компании с доставленными перевозками' },
] as const;

/** By the names of the placeholders, in small letters. */
export type TemplateValues = Readonly<Record<string, unknown>>;

/** Puts the values in the place of `{name}`; a name without a value stays as it is written. */
export function renderTemplate(template: string | null | undefined, values: TemplateValues): string {
  return (template ?? '').replace(/\{([a-z_]+)\}/gi, (whole, name: string) => {
    const key = name.toLowerCase();
    return Object.hasOwn(values, key) ? String(values[key] ?? '') : whole;
  });
}

export function isBillEvent(eventId: string): boolean {
  return eventId === 'bill_created' || eventId === 'bill_paid';
}

/** A message about a bill has to name it: a text that does not gives way to the standard one. */
export function ensureBillNumber(eventId: string, text: string, values: TemplateValues): string {
  const number = asText(values.bill_number);
  if (!isBillEvent(eventId) || !number || number === '—' || text.includes(number)) return text;
  return renderTemplate(defaultPushBodyTemplate(eventId), values).trim();
}

/** The title of an event that has no template of its own. */
export function notificationSubject(eventId: string): string {
  return eventId === 'daily_summary' ? 'QUARN: ежедневная сводка' : 'QUARN';
}

/** The value of the first of these fields that is filled, as it came. */
export function firstNonEmptyField(record: WireRecord, keys: readonly string[]): unknown {
  return keys.map((key) => record[key]).find((value) => String(value ?? '').trim() !== '');
}

/** The logins or tax numbers that somebody typed, one in a line or with commas and semicolons between them. */
export function splitList(text: string): string[] {
  return text
    .split(/[\r\n,;]+/)
    .map((item) => item.trim())
    .filter(Boolean);
}
