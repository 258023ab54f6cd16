/** What a key may do, with the words for people. */
export const PARTNER_API_SCOPE_INFO = {
  'cargo:read': 'Перевозки',
  'orders:read': 'Заявки',
  'orders:write': 'Оформление заявок',
  'sendings:write': 'Отправки',
  'invoices:read': 'Счета',
  'acts:read': 'УПД',
  'documents:read': 'Файлы документов',
  'claims:read': 'Претензии',
  'claims:write': 'Подача претензий',
  'calculator:quote': 'Расчёт стоимости',
} as const;

export const PARTNER_API_SCOPES = Object.keys(PARTNER_API_SCOPE_INFO);

const TITLES: Record<string, string> = { ...PARTNER_API_SCOPE_INFO, 'sendings:read': 'Отправки (только чтение)' };

/** A right of a newer back end stands as its id. */
export function partnerApiScopeTitle(scope: string): string {
  return Object.hasOwn(TITLES, scope) ? (TITLES[scope] ?? scope) : scope;
}
