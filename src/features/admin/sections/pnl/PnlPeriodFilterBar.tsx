/*
 * Draws the four filter fields of a P&L view and keeps no state of its own. Each change goes up
 * through one onChange with the field's name, and the new value comes back as a prop.
 */
import { NativeSelect } from '@mantine/core';
import { MonthField } from '@/ui/forms/MonthField';
import styles from './pnl.module.css';
import { DIRECTION_FILTER_OPTIONS, type PnlFilter, TRANSPORT_FILTER_OPTIONS } from './pnlFilter';

interface PnlPeriodFilterBarProps extends PnlFilter {
  /**
   * The names are the keys of PnlFilter, so one setter serves all four fields; PnlViewFrame passes
   * the view's setField here.
   */
  onChange: (field: keyof PnlFilter, value: string) => void;
}

export function PnlPeriodFilterBar(props: PnlPeriodFilterBarProps) {
  const { dateFrom, dateTo, direction, transportType, onChange } = props;
  return (
    <div className={styles.filters}>
      <MonthField label="Период с" value={dateFrom} onChange={(month) => onChange('dateFrom', month)} />
      <MonthField label="Период по" value={dateTo} onChange={(month) => onChange('dateTo', month)} />
      <NativeSelect
        label="Направление"
        data={DIRECTION_FILTER_OPTIONS}
        value={direction}
        onChange={(event) => onChange('direction', event.currentTarget.value)}
      />
      <NativeSelect
        label="Тип перевозки"
        data={TRANSPORT_FILTER_OPTIONS}
        value={transportType}
        onChange={(event) => onChange('transportType', event.currentTarget.value)}
      />
    </div>
  );
}
