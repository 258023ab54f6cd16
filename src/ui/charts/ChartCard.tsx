import type { ReactNode } from 'react';
import { Card } from '../Card';
import { LazyPart } from '../LazyPart';
import { Spinner } from '../Spinner';
import styles from './charts.module.css';

interface ChartCardProps {
  title: string;
  /** What the colours stand for. */
  legend?: ReactNode;
  isEmpty: boolean;
  /** The figures for those who cannot see the drawing. */
  table: { head: readonly string[]; rows: readonly (readonly string[])[] };
  /** The drawing, which may still be on its way. */
  children: ReactNode;
}

/** Stands at its final height from the start. */
export function ChartCard({ title, legend, isEmpty, table, children }: ChartCardProps) {
  return (
    <Card title={title}>
      {legend}
      <div className={styles.drawing}>
        {isEmpty ? (
          <p className={styles.empty}>Нет данных за этот период.</p>
        ) : (
          <LazyPart placeholder={<Spinner height="small" label="Загрузка графика…" />}>
            {/* Screen readers have the table below. */}
            <div aria-hidden="true" className={styles.chart}>
              {children}
            </div>
          </LazyPart>
        )}
      </div>
      {!isEmpty && <FigureTable title={title} {...table} />}
    </Card>
  );
}

function FigureTable({ title, head, rows }: ChartCardProps['table'] & { title: string }) {
  return (
    <div className={styles.unseen}>
      <table aria-label={title}>
        <thead>
          <tr>
            {head.map((name) => (
              <th key={name} scope="col">
                {name}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map(([name, ...figures], place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two bars may have one name, and rows have no state
            <tr key={place}>
              <th scope="row">{name}</th>
              {figures.map((figure, column) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: a figure is known by its column
                <td key={column}>{figure}</td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}

interface LegendProps {
  entries: readonly { name: string; color: string }[];
}

export function Legend({ entries }: LegendProps) {
  return (
    <ul className={styles.legend}>
      {entries.map(({ name, color }) => (
        <li key={name}>
          <span className={styles.swatch} style={{ background: color }} />
          {name}
        </li>
      ))}
    </ul>
  );
}
