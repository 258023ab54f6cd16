import { ChoiceFilter } from '@/ui/filters/ChoiceFilter';
import type { MenuState } from './menu';

interface VehicleFilterDropdownProps extends MenuState {
  /** "" for all vehicles. */
  transportFilter: string;
  setTransportFilter: (vehicle: string) => void;
  /** Normalised names. */
  transportOptions: readonly string[];
  /** State of the list that the options come from, where it may be missing. */
  loading?: boolean;
  error?: string | null;
}

export function VehicleFilterDropdown(props: VehicleFilterDropdownProps) {
  const { transportFilter, setTransportFilter, transportOptions, loading = false, error, ...menu } = props;
  return (
    <ChoiceFilter
      {...menu}
      label="Транспортное средство"
      options={transportOptions.map((vehicle) => ({ value: vehicle, label: vehicle }))}
      selected={transportFilter}
      onChange={setTransportFilter}
      search="Поиск..."
      note={loading ? 'Загрузка списка…' : (error ?? undefined)}
    />
  );
}
