import type { useTableMode } from '@/lib/lists/tableMode';
import { TapSwitch } from '../forms/TapSwitch';
import styles from './lists.module.css';

type TableMode = ReturnType<typeof useTableMode>;

interface TableSwitchProps {
  /** Its name for screen readers: "Табличный вид перевозок". */
  name: string;
  mode: Pick<TableMode, 'canShowTableModeToggle' | 'tableModeByCustomer' | 'setTableModeByCustomer'>;
}

/** Changes between cards and table, where a list offers both. */
export function TableSwitch({ name, mode }: TableSwitchProps) {
  const { tableModeByCustomer, setTableModeByCustomer } = mode;
  if (!mode.canShowTableModeToggle) return null;
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the switch within is a button, which a press on the word presses
    <label className={styles.switch} title={tableModeByCustomer ? 'Показать карточки' : 'Показать таблицу'}>
      Таблица
      <TapSwitch
        checked={tableModeByCustomer}
        onToggle={() => setTableModeByCustomer(!tableModeByCustomer)}
        label={name}
      />
    </label>
  );
}
