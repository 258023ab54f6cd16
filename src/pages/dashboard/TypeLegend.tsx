import type { CSSProperties } from 'react';
import { TRANSPORT_TYPE_LABELS, type TransportType } from '@/lib/cargo/transport';
import text from './dashboardText.module.css';

/** Staff charts of the load by transport; the strip has the colours that the rest of the portal uses. */
export const TYPE_COLORS: Record<TransportType, string> = {
  ferry: 'var(--q-party-7)',
  auto: 'var(--q-party-2)',
  air: 'var(--q-party-3)',
};

const TYPES: readonly TransportType[] = ['ferry', 'auto', 'air'];

export function TypeLegend() {
  return <Legend entries={TYPES.map((type) => ({ name: TRANSPORT_TYPE_LABELS[type], color: TYPE_COLORS[type] }))} />;
}

/** A dot and a name for each colour of a chart. */
export function Legend({ entries }: { entries: readonly { name: string; color: string }[] }) {
  return (
    <ul className={text.legend}>
      {entries.map(({ name, color }) => (
        <li key={name} style={{ '--mark': color } as CSSProperties}>
          <span className={text.dot} /> {name}
        </li>
      ))}
    </ul>
  );
}
