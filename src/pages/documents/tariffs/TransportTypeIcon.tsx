import { IconFerry, IconTruck } from '@tabler/icons-react';
import { asText } from '@/lib/wire/record';
import { PlaneIcon } from '@/ui/PlaneIcon';
import styles from './TransportTypeIcon.module.css';

interface TransportTypeIconProps {
  /** A word of the accounting system, such as "Паром" or "Авиа". */
  transportType: unknown;
  size?: number;
}

const AIR = /авиа|air|самол/;
const SEA = /паром|ferry|морск|^море$/;

/** A plane, a ship or, for any other word, a truck. */
export function TransportTypeIcon({ transportType, size = 20 }: TransportTypeIconProps) {
  const name = asText(transportType);
  if (!name) return '—';
  const word = name.toLowerCase();
  const look = { width: size, height: size, className: styles.icon, title: name };
  if (AIR.test(word)) return <PlaneIcon {...look} />;
  const Icon = SEA.test(word) ? IconFerry : IconTruck;
  return <Icon {...look} stroke={1.75} role="img" aria-label={name} />;
}
