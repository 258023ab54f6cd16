/*
 * Lets the user narrow the list to one of two customer modes, with 'all' standing for no choice;
 * the mode lives with the caller, and props that aren't taken out here go on to the menu.
 */
import type { EdoCounterpartyMode } from '@/lib/documents/documentFilters';
import { ChoiceFilter } from '@/ui/filters/ChoiceFilter';
import type { MenuState } from '../toolbar/menu';

/**
 * 'all' is excluded by the type because it is passed as `none` below: it is the unset state, not
 * an option.
 */
const OPTIONS: { value: Exclude<EdoCounterpartyMode, 'all'>; label: string }[] = [
  { value: 'with', label: 'С ЭДО' },
  { value: 'without', label: 'Без ЭДО' },
];

interface EdoCounterpartyFilterProps extends MenuState {
  edoCounterpartyFilter: EdoCounterpartyMode;
  setEdoCounterpartyFilter: (mode: EdoCounterpartyMode) => void;
}

/** "Контрагент:", whether the customer takes part in the electronic document interchange. */
export function EdoCounterpartyFilter(props: EdoCounterpartyFilterProps) {
  const { edoCounterpartyFilter, setEdoCounterpartyFilter, ...menu } = props;
  return (
    <ChoiceFilter
      {...menu}
      label="Контрагент"
      options={OPTIONS}
      selected={edoCounterpartyFilter}
      none="all"
      onChange={setEdoCounterpartyFilter}
    />
  );
}
