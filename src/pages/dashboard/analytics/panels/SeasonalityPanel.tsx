/*
 * Draws a table of customers by months in which a stronger cell means more shipments, with a total
 * at the end of each row. The figures arrive ready; only the strength of each cell is worked out
 * here and handed to the stylesheet as a custom property.
 */
import { type CSSProperties, memo } from 'react';
import { MONTH_NAMES } from '@/lib/dates/calendar';
import { Card } from '@/ui/Card';
import text from '../../dashboardText.module.css';
import type { ClientSeasonality } from '../customerAnalytics';
import styles from './panels.module.css';

/** In which months the largest customers ship. */
export const SeasonalityPanel = memo(function SeasonalityPanel({ seasonality }: { seasonality: ClientSeasonality }) {
  // One maximum serves all rows, so cells can be compared between customers as well as within a
  // row.
  const { rows, maxVal } = seasonality;
  return (
    <Card title="Сезонность по клиентам">
      <p className={text.desc}>
        Интенсивность грузопотока по месяцам. Чем ярче ячейка — тем больше заказов. Помогает выявить сезонных и
        стабильных клиентов.
      </p>
      <table className={styles.months}>
        <thead>
          <tr>
            <th scope="col">Клиент</th>
            {MONTH_NAMES.map((month) => (
              <th key={month} scope="col">
                <abbr title={month}>{month[0]}</abbr>
              </th>
            ))}
            <th scope="col">Σ</th>
          </tr>
        </thead>
        <tbody>
          {rows.map(({ name, months, total }) => (
            <tr key={name}>
              <th scope="row" title={name}>
                {name}
              </th>
              {months.map((count, index) => {
                // Maps counts onto 10% to 70%, so that even a single shipment stays visible: with
                // a maximum of 10, a count of 5 gives 40% and 10 gives 70%. A zero leaves the
                // property unset and never divides by the maximum.
                const strength = count > 0 ? `${10 + (count / maxVal) * 60}%` : undefined;
                // Cells meet their headings by position alone, so the counts must follow the order
                // of MONTH_NAMES. A zero is left blank.
                return (
                  <td key={MONTH_NAMES[index]} style={{ '--strength': strength } as CSSProperties}>
                    {count || ''}
                  </td>
                );
              })}
              <td>{total}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </Card>
  );
});
