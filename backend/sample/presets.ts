/*
 * Holds the named sets of rights, and the full customer set that two of them are built from. The
 * sample's portal users draw on the list both at random and once for each entry.
 */
import type { Permissions } from '@/lib/accounts/types';

/** A named set of rights, which the console gives in one step. */
export interface PresetRow {
  id: number;
  label: string;
  permissions: Permissions;
  financial: boolean;
  /**
   * Kept apart from the service_mode permission: buildPortalUsers turns this flag into access to
   * all companies.
   */
  serviceMode: boolean;
}

/** Every section of the portal that any customer may use. */
export const CUSTOMER_RIGHTS = {
  home: true,
  dashboard: true,
  analytics: true,
  cargo: true,
  doc_invoices: true,
  doc_acts: true,
  doc_orders: true,
  doc_claims: true,
  doc_contracts: true,
  doc_acts_settlement: true,
  doc_tariffs: true,
} satisfies Permissions;

/**
 * The type demands at least one entry, which random.pick needs for its fallback to the first.
 */
export const PRESETS: readonly [PresetRow, ...PresetRow[]] = [
  { id: 1, label: 'Заказчик', permissions: CUSTOMER_RIGHTS, financial: true, serviceMode: false },
  {
    id: 2,
    label: 'Бухгалтер заказчика',
    permissions: { doc_invoices: true, doc_acts: true, doc_contracts: true, doc_acts_settlement: true },
    financial: true,
    serviceMode: false,
  },
  {
    id: 3,
    label: 'Кладовщик',
    permissions: { home: true, cargo: true, doc_orders: true },
    financial: false,
    serviceMode: false,
  },
  {
    id: 4,
    label: 'Менеджер перевозок',
    permissions: { ...CUSTOMER_RIGHTS, supervisor: true, quarn: true, service_mode: true },
    financial: true,
    serviceMode: true,
  },
  {
    id: 5,
    label: 'Логист с отправками',
    permissions: { home: true, cargo: true, doc_orders: true, doc_sendings: true },
    financial: false,
    serviceMode: false,
  },
];
