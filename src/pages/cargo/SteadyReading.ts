import { Component } from 'react';
import type { Perevozka } from '@/lib/cargo/perevozka';

interface SteadyReadingProps {
  /** The loaded shipments. */
  rows: readonly Perevozka[];
}

interface Reading {
  row: Element;
  top: number;
}

/**
 * A refresh may bring shipments above the one that somebody reads, which stays where it is on the screen.
 * Only a class hears of a change before it is on the page.
 */
export class SteadyReading extends Component<SteadyReadingProps> {
  override getSnapshotBeforeUpdate(old: SteadyReadingProps): Reading | null {
    const main = document.querySelector('main');
    // At the very top people see what is new.
    if (old.rows === this.props.rows || !main?.scrollTop) return null;
    const middle = main.getBoundingClientRect().top + main.clientHeight / 2;
    // An open customer is itself a row around those of the shipments.
    for (const row of main.querySelectorAll('[data-index]:not(:has(table))')) {
      const { top, bottom } = row.getBoundingClientRect();
      if (bottom > middle) return { row, top };
    }
    return null;
  }

  override componentDidUpdate(_props: SteadyReadingProps, _state: unknown, reading: Reading | null): void {
    const main = reading?.row.closest('main');
    if (reading && main) main.scrollTop += reading.row.getBoundingClientRect().top - reading.top;
  }

  override render() {
    return null;
  }
}
