import { stripCompanyForm } from '@/lib/format/names';
import { ChoiceFilter } from '@/ui/filters/ChoiceFilter';
import type { MenuState } from './toolbar/menu';

interface CustomerFilterProps extends MenuState {
  /** Whole names; people see them without the form of the company. */
  customers: readonly string[];
  /** "" for all of them. */
  selected: string;
  onChange: (customer: string) => void;
  /** With a search field above the names. */
  searchable?: boolean;
}

/** "Заказчик:", for staff whose lists hold several. */
export function CustomerFilter({ customers, searchable = false, ...filter }: CustomerFilterProps) {
  return (
    <ChoiceFilter
      {...filter}
      label="Заказчик"
      // The chosen one may be missing among the rows loaded last.
      value={filter.selected ? stripCompanyForm(filter.selected) : undefined}
      options={customers.map((customer) => ({ value: customer, label: stripCompanyForm(customer) }))}
      search={searchable ? 'Поиск заказчика...' : undefined}
    />
  );
}
