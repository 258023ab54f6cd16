/*
 * Draws one line per customer with a bar split by transport type and the raw counts beside it,
 * separated by slashes. Both the bar and the counts walk the same type list, so their order
 * agrees. A legend under the list explains the bar colours.
 */
import { type CSSProperties, Fragment, memo } from 'react';
import type { TransportType } from '@/lib/cargo/transport';
import { Card } from '@/ui/Card';
import { AnimatedBarFill } from '../../AnimatedFills';
import text from '../../dashboardText.module.css';
import { TYPE_COLORS, TypeLegend } from '../../TypeLegend';
import type { DeliveryPreference } from '../customerAnalytics';
import styles from './panels.module.css';

/**
 * Sets the order of the bar parts from the start of the track and of the slash-separated figures;
 * reorder it here and both follow.
 */
const STACK: readonly TransportType[] = ['ferry', 'auto', 'air'];
const TEXT_COLORS: Record<TransportType, string> = {
  ferry: 'var(--q-info-text)',
  auto: 'var(--q-warning-text)',
  air: 'var(--q-purple-text)',
};

/** By what the largest customers ship. */
export const PreferencesPanel = memo(function PreferencesPanel(props: { customers: readonly DeliveryPreference[] }) {
  return (
    <Card title="Предпочтения по типу доставки">
      <p className={text.desc}>
        Доля паром / авто / авиа по клиентам. Помогает выявить предпочтения и потенциал для переключения на другой тип.
      </p>
      <ul className={styles.lines}>
        {props.customers.map((customer, place) => (
          <li key={customer.name} className={`${styles.line} ${styles.preference}`}>
            <span className={text.name} title={customer.name}>
              {customer.name}
            </span>
            <span className={`${text.track} ${styles.bar} ${styles.stack}`}>
              {STACK.map((type, index) => {
                // An unused type gets no part in the bar, though its 0 still shows among the
                // figures. Leaving early also keeps a customer whose counts and total are all 0
                // from reaching 0 / 0.
                if (customer[type] === 0) return null;
                // Each share is rounded on its own, so the parts may miss 100% slightly: counts of
                // 1, 1 and 1 give 33% three times, while 3 and 5 out of 8 give 38% and 63%.
                const width = `${Math.round((customer[type] / customer.total) * 100)}%`;
                // The outer span takes the share as its width and the bar inside fills all of it.
                // Delays run down the list and along the bar: the second type of the third
                // customer waits 2 * 0.04 + 0.05 = 0.13.
                return (
                  <span key={type} style={{ width, '--mark': TYPE_COLORS[type] } as CSSProperties}>
                    <AnimatedBarFill widthPercent={100} delay={place * 0.04 + index * 0.05} />
                  </span>
                );
              })}
            </span>
            <span className={styles.figure}>
              {STACK.map((type, index) => (
                <Fragment key={type}>
                  {index > 0 && '/'}
                  <span style={{ color: TEXT_COLORS[type] }}>{customer[type]}</span>
                </Fragment>
              ))}
            </span>
          </li>
        ))}
      </ul>
      <TypeLegend />
    </Card>
  );
});
