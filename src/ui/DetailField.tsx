import type { ReactNode } from 'react';
import styles from './DetailField.module.css';

/** The frame of some `DetailField`s: boxes of a waybill, with shared hairlines. */
export function DetailFields({ children }: { children: ReactNode }) {
  return <dl className={styles.fields}>{children}</dl>;
}

interface DetailFieldProps {
  label: string;
  value: ReactNode;
  icon?: ReactNode;
  /** Style class of the value. */
  statusClass?: string;
  highlighted?: boolean;
  /** Colour of the value. */
  textColor?: string;
  /** Without the box. */
  plain?: boolean;
  compact?: boolean;
}

/** A label over its value. */
export function DetailField(props: DetailFieldProps) {
  const { label, value, icon, statusClass, highlighted, textColor, plain, compact } = props;
  return (
    <div className={styles.field} data-highlighted={highlighted} data-plain={plain} data-compact={compact}>
      <dt>
        {icon}
        {label}
      </dt>
      <dd className={statusClass} style={{ color: textColor }}>
        {value}
      </dd>
    </div>
  );
}
