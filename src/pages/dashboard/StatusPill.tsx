/*
 * Colours a pill by handing the state's colour to the stylesheet as the custom property --mark,
 * while the caller supplies the wording as children.
 */
import type { CSSProperties, ReactNode } from 'react';
import type { CargoStatusKey } from '@/lib/cargo/cargoStatus';
import text from './dashboardText.module.css';

/**
 * The Record type demands a colour for each key, so a new cargo status won't compile until it has
 * one here.
 */
const COLORS: Record<CargoStatusKey | 'all', string> = {
  delivered: 'var(--q-party-4)',
  delivering: 'var(--q-party-2)',
  ready: 'var(--q-party-6)',
  in_transit: 'var(--q-party-7)',
  all: 'var(--q-state-other)',
};

/** A shipment's state in the dashboard's own colours. */
export function StatusPill({ status, children }: { status: CargoStatusKey | 'all'; children: ReactNode }) {
  return (
    <span className={text.statusPill} style={{ '--mark': COLORS[status] } as CSSProperties}>
      {children}
    </span>
  );
}
