import type { PermissionKey, Permissions } from '@/lib/accounts/types';

/** In the order of the tab strip. The key is also the tab's label, and stands in the address and in storage. */
export const DOCUMENT_SECTIONS = [
  'ЭДО',
  'Счета',
  'УПД',
  'Заявки',
  'Отправки',
  'Претензии',
  'Договоры',
  'Акты сверок',
  'Тарифы',
] as const;
export type DocumentSectionKey = (typeof DOCUMENT_SECTIONS)[number];

/** "ЭДО" asks for no right, so that everybody has a tab to land on. */
export const DOCUMENT_SECTION_PERMISSIONS: Readonly<Partial<Record<DocumentSectionKey, PermissionKey>>> = {
  Счета: 'doc_invoices',
  УПД: 'doc_acts',
  Заявки: 'doc_orders',
  Отправки: 'doc_sendings',
  Претензии: 'doc_claims',
  Договоры: 'doc_contracts',
  'Акты сверок': 'doc_acts_settlement',
  Тарифы: 'doc_tariffs',
};

/** The header's search narrows these; the other lists are short and have filters of their own. */
export const SEARCHED_SECTIONS: readonly DocumentSectionKey[] = ['ЭДО', 'Счета', 'УПД', 'Заявки', 'Отправки'];

/** Only registered users have permissions; everybody else may see every tab but "Отправки", which is for staff at work. */
export function allowedDocumentSections(
  permissions: Permissions | undefined,
  serviceMode: boolean,
): DocumentSectionKey[] {
  return DOCUMENT_SECTIONS.filter((section) => {
    if (section === 'Отправки' && !serviceMode) return false;
    const permission = DOCUMENT_SECTION_PERMISSIONS[section];
    if (!permissions || !permission) return true;
    if (section === 'Отправки') return permissions[permission] === true && permissions.quarn === true;
    // A right to file claims is given, a right to read papers is taken away.
    return section === 'Претензии' ? permissions[permission] === true : permissions[permission] !== false;
  });
}

export function readDocumentSection(text: string | null): DocumentSectionKey | null {
  return DOCUMENT_SECTIONS.find((section) => section === text?.trim()) ?? null;
}
