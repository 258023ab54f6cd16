/*
 * Draws a ferry or a truck for a shipment and names it for screen readers and on hover.
 */
import { IconFerry, IconTruck } from '@tabler/icons-react';
import { cargoTransportType, isTruthyFlag, transportTypeLabel } from '@/lib/cargo/transport';
import type { WireRecord } from '@/lib/wire/record';
import styles from './TransportIcon.module.css';

interface TransportIconProps {
  item?: WireRecord;
  /** The bare ferry flag, for callers without a row. */
  ak?: unknown;
  /**
   * Above 16 the icon's lines are thinner, 1.75 instead of 2.
   */
  size?: number;
  className?: string;
}

export function TransportIcon({ item, ak, size = 16, className = '' }: TransportIconProps) {
  // The row wins: `ak` is read only when there is no `item`.
  const type = item ? cargoTransportType(item) : isTruthyFlag(ak) ? 'ferry' : 'auto';
  const Icon = type === 'ferry' ? IconFerry : IconTruck;
  const name = transportTypeLabel(type);
  return (
    <Icon
      size={size}
      stroke={size > 16 ? 1.75 : 2}
      className={`${styles.icon} ${className}`}
      data-type={type}
      role="img"
      aria-label={name}
      title={name}
    />
  );
}
