/*
 * Lays out the dashboard's filter menus and passes each choice up to the page state. A menu
 * reports only its own set to `changeSets`, so the other filters stay as they are. The bar keeps
 * nothing but which menu is open.
 */
import { useFilterResetListener } from '@/lib/filters/events';
import { useOneOpen } from '@/ui/filters/ChoiceFilter';
import { FilterBar } from '@/ui/filters/FilterBar';
import { PeriodMenu } from '@/ui/filters/PeriodMenu';
import { ResetAllFiltersButton } from '@/ui/filters/ResetAllFiltersButton';
import { BillStatusFilter, RouteFilter, TransportTypeFilter } from '@/ui/filters/SharedFilters';
import type { DashboardPageState } from '../useDashboardPage';

type DashboardFiltersBarProps = Pick<
  DashboardPageState,
  | 'useServiceRequest'
  | 'period'
  | 'apiDateRange'
  | 'billStatusFilterSet'
  | 'typeFilterSet'
  | 'routeFilterSet'
  | 'changeSets'
> & { onOpenCustomPeriod: () => void };

export function DashboardFiltersBar({ changeSets, ...props }: DashboardFiltersBarProps) {
  // The menus share this one state under their own string keys; a repeated key would tie two menus
  // together.
  const { menu, closeAll } = useOneOpen<string>();
  // A reset can come from outside this bar, so the open menu is closed on the event and not on a
  // press here.
  useFilterResetListener(closeAll);
  return (
    <FilterBar>
      <ResetAllFiltersButton />
      <PeriodMenu
        {...menu('period')}
        state={props.period}
        range={props.apiDateRange}
        onCustom={props.onOpenCustomPeriod}
      />
      {props.useServiceRequest && (
        <BillStatusFilter
          {...menu('billStatus')}
          selected={props.billStatusFilterSet}
          onChange={(billStatusFilterSet) => changeSets({ billStatusFilterSet })}
        />
      )}
      <TransportTypeFilter
        {...menu('type')}
        selected={props.typeFilterSet}
        onChange={(typeFilterSet) => changeSets({ typeFilterSet })}
      />
      <RouteFilter
        {...menu('route')}
        selected={props.routeFilterSet}
        onChange={(routeFilterSet) => changeSets({ routeFilterSet })}
      />
    </FilterBar>
  );
}
