import { useState } from 'react';
import { CARGO_STATUS_FILTER_LABELS } from '@/lib/cargo/cargoStatus';
import { pickupLogisticsFilterLabel } from '@/lib/cargo/logistics';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { TRANSPORT_TYPE_LABELS } from '@/lib/cargo/transport';
import type { DateRange } from '@/lib/dates/periods';
import type { DateFilter } from '@/lib/filters/dateFilter';
import { useFilterResetListener } from '@/lib/filters/events';
import { routeKeyLabel, toggled, transportFilterLabel } from '@/lib/filters/sharedListFilters';
import { stripCompanyForm } from '@/lib/format/names';
import { PAYMENT_STATUS_LABELS } from '@/lib/payments/paymentText';
import { firstText } from '@/lib/wire/record';
import { ChoiceFilter, type ChoiceOption, useOneOpen } from '@/ui/filters/ChoiceFilter';
import { DateRangeDialog } from '@/ui/filters/DateRangeDialog';
import { FilterBar } from '@/ui/filters/FilterBar';
import { PeriodMenu } from '@/ui/filters/PeriodMenu';
import { ResetAllFiltersButton } from '@/ui/filters/ResetAllFiltersButton';
import type { CargoFilters } from './useCargoFilters';

const LAST_MILES = [
  { value: 'self_pickup', label: 'Самовывоз' },
  { value: 'delivery', label: 'Доставка' },
] as const;
const PICKUPS = (['pickup', 'terminal_to'] as const).map((value) => ({
  value,
  label: pickupLogisticsFilterLabel(value),
}));
const STATUSES = (['in_transit', 'ready', 'delivering', 'delivered'] as const).map((value) => ({
  value,
  label: CARGO_STATUS_FILTER_LABELS[value],
}));
const BILL_STATUSES = (['paid', 'unpaid', 'partial', 'cancelled', 'unknown'] as const).map((value) => ({
  value,
  label: PAYMENT_STATUS_LABELS[value],
}));
const TYPES = (['ferry', 'auto', 'air'] as const).map((value) => ({ value, label: TRANSPORT_TYPE_LABELS[value] }));
const ROUTES = (['MSK-KGD', 'KGD-MSK'] as const).map((value) => ({ value, label: routeKeyLabel(value) }));

interface CargoFilterBarProps {
  filters: CargoFilters;
  period: DateFilter;
  range: DateRange;
  /** All loaded shipments: a party stays on offer whatever else is filtered. */
  items: readonly Perevozka[];
  /** The vehicles on offer; null where nobody may choose one. */
  vehicles: readonly string[] | null;
  showSums: boolean;
}

export function CargoFilterBar({ filters, period, range, items, vehicles, showSums }: CargoFilterBarProps) {
  const { menu, closeAll } = useOneOpen<string>();
  const [customOpen, setCustomOpen] = useState(false);
  const { own, sets, change, changeSets } = filters;
  useFilterResetListener(closeAll);

  const partyFilter = (label: string, field: 'sender' | 'receiver', keys: readonly string[]) => {
    const chosen = own[field];
    const state = menu(field);
    return (
      <ChoiceFilter
        {...state}
        label={label}
        value={chosen ? stripCompanyForm(chosen) : undefined}
        // Twenty thousand rows are looked through when somebody wants to see the names.
        options={state.open ? partyOptions(items, keys) : []}
        selected={chosen}
        onToggle={(name) => change({ [field]: name })}
        onClear={() => change({ [field]: '' })}
      />
    );
  };

  return (
    <>
      <FilterBar>
        <ResetAllFiltersButton />
        <PeriodMenu {...menu('period')} state={period} range={range} onCustom={() => setCustomOpen(true)} />
        <ChoiceFilter
          {...menu('lastMile')}
          label="Доставка"
          options={LAST_MILES}
          selected={own.lastMile}
          onToggle={(lastMile) => change({ lastMile })}
          onClear={() => change({ lastMile: 'all' })}
        />
        <ChoiceFilter
          {...menu('pickup')}
          label="Заборная"
          options={PICKUPS}
          selected={own.pickup}
          onToggle={(pickup) => change({ pickup })}
          onClear={() => change({ pickup: 'all' })}
        />
        <ChoiceFilter
          {...menu('status')}
          label="Статус"
          options={STATUSES}
          selected={sets.statusFilterSet}
          onToggle={(key) => changeSets({ statusFilterSet: toggled(sets.statusFilterSet, key) })}
          onClear={() => changeSets({ statusFilterSet: new Set() })}
        />
        {partyFilter('Отправитель', 'sender', ['Sender'])}
        {partyFilter('Получатель', 'receiver', ['Receiver', 'receiver'])}
        {showSums && (
          <ChoiceFilter
            {...menu('billStatus')}
            label="Статус счёта"
            options={BILL_STATUSES}
            selected={sets.billStatusFilterSet}
            onToggle={(key) => changeSets({ billStatusFilterSet: toggled(sets.billStatusFilterSet, key) })}
            onClear={() => changeSets({ billStatusFilterSet: new Set() })}
          />
        )}
        {vehicles && (
          <ChoiceFilter
            {...menu('vehicle')}
            label="Транспортное средство"
            options={vehicles.map((vehicle) => ({ value: vehicle, label: vehicle }))}
            selected={own.vehicle}
            onToggle={(vehicle) => change({ vehicle })}
            onClear={() => change({ vehicle: '' })}
            search="Поиск..."
          />
        )}
        <ChoiceFilter
          {...menu('type')}
          label="Тип"
          value={transportFilterLabel(sets.typeFilterSet)}
          options={TYPES}
          selected={sets.typeFilterSet}
          onToggle={(key) => changeSets({ typeFilterSet: toggled(sets.typeFilterSet, key) })}
          onClear={() => changeSets({ typeFilterSet: new Set() })}
        />
        <ChoiceFilter
          {...menu('route')}
          label="Маршрут"
          options={ROUTES}
          selected={sets.routeFilterSet}
          onToggle={(key) => changeSets({ routeFilterSet: toggled(sets.routeFilterSet, key) })}
          onClear={() => changeSets({ routeFilterSet: new Set() })}
        />
      </FilterBar>
      <DateRangeDialog
        isOpen={customOpen}
        onClose={() => setCustomOpen(false)}
        dateFrom={period.customDateFrom}
        dateTo={period.customDateTo}
        onApply={(dateFrom, dateTo) => {
          period.setCustomDateFrom(dateFrom);
          period.setCustomDateTo(dateTo);
        }}
      />
    </>
  );
}

/** The filter goes by the full name, people see it without the legal form. */
function partyOptions(rows: readonly Perevozka[], keys: readonly string[]): ChoiceOption<string>[] {
  const names = new Set(rows.map((row) => firstText(row, keys)).filter(Boolean));
  return [...names].sort().map((name) => ({ value: name, label: stripCompanyForm(name) }));
}
