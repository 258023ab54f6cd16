/*
 * Shows the row of filters above the shipments and passes each choice straight to the filters or
 * the period it was given. Nothing chosen is stored here: the component's own state covers just
 * which menu is open and whether the date dialog is shown. Single choices go through change,
 * multiple ones through changeSets, and dates through the setters of the period. The names offered
 * for sender and receiver are gathered from the loaded shipments when their menu opens.
 */
import { useState } from 'react';
import { companyLabels } from '@/lib/cargo/list/totals';
import { pickupLogisticsFilterLabel } from '@/lib/cargo/logistics';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { DateRange } from '@/lib/dates/periods';
import type { DateFilter } from '@/lib/filters/dateFilter';
import { useFilterResetListener } from '@/lib/filters/events';
import { stripCompanyForm } from '@/lib/format/names';
import { distinctSorted } from '@/lib/lists/sorting';
import { firstText } from '@/lib/wire/record';
import { ChoiceFilter, type ChoiceOption, useOneOpen } from '@/ui/filters/ChoiceFilter';
import { DateRangeDialog } from '@/ui/filters/DateRangeDialog';
import { FilterBar } from '@/ui/filters/FilterBar';
import { PeriodMenu } from '@/ui/filters/PeriodMenu';
import { ResetAllFiltersButton } from '@/ui/filters/ResetAllFiltersButton';
import { BillStatusFilter, CargoStatusFilter, RouteFilter, TransportTypeFilter } from '@/ui/filters/SharedFilters';
import type { CargoFilters } from './useCargoFilters';

/**
 * Neither this list nor PICKUPS has an entry for no choice; both filters pass "all" as their none
 * value instead.
 */
const LAST_MILES = [
  { value: 'self_pickup', label: 'Самовывоз' },
  { value: 'delivery', label: 'Доставка' },
] as const;
/**
 * The const assertion keeps the two values as literal types; as plain strings they would no longer
 * fit what change accepts for pickup.
 */
const PICKUPS = (['pickup', 'terminal_to'] as const).map((value) => ({
  value,
  label: pickupLogisticsFilterLabel(value),
}));

interface CargoFilterBarProps {
  filters: CargoFilters;
  period: DateFilter;
  range: DateRange;
  /** All loaded shipments: a party stays on offer whatever else is filtered. */
  items: readonly Perevozka[];
  /** The vehicles on offer; null where nobody may choose one. */
  vehicles: readonly string[] | null;
  /**
   * Without sums the payment status filter is left out as well.
   */
  showSums: boolean;
}

export function CargoFilterBar({ filters, period, range, items, vehicles, showSums }: CargoFilterBarProps) {
  // One hook serves all the menus, told apart by the key given to menu(), so each filter in the
  // bar needs a key of its own.
  const { menu, closeAll } = useOneOpen<string>();
  const [customOpen, setCustomOpen] = useState(false);
  // Both functions take just the fields that change: own holds one value per filter, sets holds a
  // set per filter.
  const { own, sets, change, changeSets } = filters;
  // A reset of the filters also closes whichever menu is open.
  useFilterResetListener(closeAll);

  // The field name does double duty, as the key of the menu and as the property of own that is
  // read and changed. The keys are the spellings under which a shipment may carry the name; the
  // receiver has two, tried in order.
  const partyFilter = (label: string, field: 'sender' | 'receiver', keys: readonly string[]) => {
    const chosen = own[field];
    // While the menu is closed its options are empty, so the chosen name cannot be looked up among
    // them and is passed separately as value, without the legal form.
    const state = menu(field);
    return (
      <ChoiceFilter
        {...state}
        label={label}
        value={chosen ? stripCompanyForm(chosen) : undefined}
        // Twenty thousand rows are looked through when somebody wants to see the names.
        options={state.open ? partyOptions(items, keys) : []}
        selected={chosen}
        onChange={(name) => change({ [field]: name })}
      />
    );
  };

  // Payment status and vehicle depend on the viewer: the first needs showSums, the second a
  // vehicles list that is not null. An empty list still shows the vehicle filter, with nothing to
  // choose.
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
          none="all"
          onChange={(lastMile) => change({ lastMile })}
        />
        <ChoiceFilter
          {...menu('pickup')}
          label="Заборная"
          options={PICKUPS}
          selected={own.pickup}
          none="all"
          onChange={(pickup) => change({ pickup })}
        />
        <CargoStatusFilter
          {...menu('status')}
          selected={sets.statusFilterSet}
          onChange={(statusFilterSet) => changeSets({ statusFilterSet })}
        />
        {partyFilter('Отправитель', 'sender', ['Sender'])}
        {partyFilter('Получатель', 'receiver', ['Receiver', 'receiver'])}
        {showSums && (
          <BillStatusFilter
            {...menu('billStatus')}
            selected={sets.billStatusFilterSet}
            onChange={(billStatusFilterSet) => changeSets({ billStatusFilterSet })}
          />
        )}
        {vehicles && (
          <ChoiceFilter
            {...menu('vehicle')}
            label="Транспортное средство"
            options={vehicles.map((vehicle) => ({ value: vehicle, label: vehicle }))}
            selected={own.vehicle}
            onChange={(vehicle) => change({ vehicle })}
            search="Поиск..."
          />
        )}
        <TransportTypeFilter
          {...menu('type')}
          selected={sets.typeFilterSet}
          onChange={(typeFilterSet) => changeSets({ typeFilterSet })}
        />
        <RouteFilter
          {...menu('route')}
          selected={sets.routeFilterSet}
          onChange={(routeFilterSet) => changeSets({ routeFilterSet })}
        />
      </FilterBar>
      <DateRangeDialog
        isOpen={customOpen}
        onClose={() => setCustomOpen(false)}
        dateFrom={period.customDateFrom}
        dateTo={period.customDateTo}
        onApply={(dateFrom, dateTo) => {
          // Choosing a custom period in the menu only opens the dialog. The dates change when a
          // range is applied; onClose by itself just hides the dialog.
          period.setCustomDateFrom(dateFrom);
          period.setCustomDateTo(dateTo);
          // A shipment that is being looked for may have moved the period to the year meanwhile.
          period.setDateFilter('период');
        }}
      />
    </>
  );
}

/** The filter goes by the full name, people see it without the legal form. */
function partyOptions(rows: readonly Perevozka[], keys: readonly string[]): ChoiceOption<string>[] {
  // Many shipments share a party, so the names are reduced to one of each before any label is
  // made.
  const names = distinctSorted(
    rows.map((row) => firstText(row, keys)),
    'codes',
  );
  // The labels are prepared from the whole list of names, not from one name at a time, so this has
  // to follow the step above. The value stays the full name, because that is what change stores
  // and the filter compares.
  const labelOf = companyLabels(names);
  return names.map((name) => ({ value: name, label: labelOf(name) }));
}
