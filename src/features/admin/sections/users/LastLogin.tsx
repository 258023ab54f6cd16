import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { lastLoginText } from '../../users/lastLogin';
import styles from './users.module.css';

/** "3 ч назад", or the date with its weekday in red on days off. */
export function LastLogin({ moment }: { moment: string | null }) {
  const withoutWeekday = lastLoginText(moment).replace(/^\p{L}+, /u, '');
  return <DateWithWeekday className={styles.lastLogin} value={withoutWeekday} />;
}
