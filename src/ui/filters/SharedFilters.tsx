/*
 * Gives `ChoiceFilter` its label and options for cargo status, bill status, transport type and
 * route. The options are built once, when the module loads, in the order of the key arrays.
 * Selection and open state stay with the caller and are passed through as they come.
 */
import { CARGO_STATUS_FILTER_LABELS, type CargoStatusKey } from '@/lib/cargo/cargoStatus';
import type { RouteKey } from '@/lib/cargo/places';
import { TRANSPORT_TYPE_LABELS, type TransportType } from '@/lib/cargo/transport';
import {
  BILL_STATUS_KEYS,
  CARGO_STATUS_KEYS,
  ROUTE_KEYS,
  routeKeyLabel,
  TRANSPORT_TYPES,
  transportFilterLabel,
} from '@/lib/filters/sharedListFilters';
import { PAYMENT_STATUS_LABELS, type PaymentStatusKey } from '@/lib/payments/paymentText';
import { ChoiceFilter } from './ChoiceFilter';

// The filters of `useSharedFilters` as the lists show them.

const CARGO_STATUSES = CARGO_STATUS_KEYS.map((value) => ({ value, label: CARGO_STATUS_FILTER_LABELS[value] }));
export const BILL_STATUS_OPTIONS = BILL_STATUS_KEYS.map((value) => ({ value, label: PAYMENT_STATUS_LABELS[value] }));
const TYPES = TRANSPORT_TYPES.map((value) => ({ value, label: TRANSPORT_TYPE_LABELS[value] }));
const ROUTES = ROUTE_KEYS.map((value) => ({ value, label: routeKeyLabel(value) }));

/**
 * The set is read-only here, so a change arrives as a set handed to `onChange`.
 */
interface SharedFilterProps<Key> {
  selected: ReadonlySet<Key>;
  onChange: (selected: Set<Key>) => void;
  open: boolean;
  onOpenChange: (open: boolean) => void;
}

/**
 * `label` is taken out of the props so that its default applies when the caller gives none.
 */
export function CargoStatusFilter({
  label = 'Статус',
  ...filter
}: SharedFilterProps<CargoStatusKey> & { label?: string }) {
  return <ChoiceFilter label={label} options={CARGO_STATUSES} {...filter} />;
}

export function BillStatusFilter(filter: SharedFilterProps<PaymentStatusKey>) {
  return <ChoiceFilter label="Статус счёта" options={BILL_STATUS_OPTIONS} {...filter} />;
}

export function TransportTypeFilter(filter: SharedFilterProps<TransportType>) {
  // The only one of the four that supplies the `value` text itself, derived from the selected set.
  return <ChoiceFilter label="Тип" value={transportFilterLabel(filter.selected)} options={TYPES} {...filter} />;
}

export function RouteFilter(filter: SharedFilterProps<RouteKey>) {
  return <ChoiceFilter label="Маршрут" options={ROUTES} {...filter} />;
}
