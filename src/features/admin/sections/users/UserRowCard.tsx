/*
 * Draws one user as a row with checkbox, number, login, marks and activity switch. A press on the
 * row calls onEdit, and the controls inside keep their own presses from reaching it. Whether the
 * row is chosen or open is decided by the parent; the row itself only knows whether its switch is
 * at work.
 */
import { IconChevronDown, IconChevronUp } from '@tabler/icons-react';
import { useAction } from '@/lib/async/useAction';
import { formatDisplayDate } from '@/lib/dates/format';
import { AppBadge } from '@/ui/AppBadge';
import { TapSwitch } from '@/ui/forms/TapSwitch';
import { openingProps } from '@/ui/lists/openingProps';
import { recencyOpacity } from '../../users/lastLogin';
import type { AdminUser } from '../../users/usersApi';
import { LastLogin } from './LastLogin';
import { recencyEdge } from './recencyEdge';
import styles from './users.module.css';

interface UserRowCardProps {
  user: AdminUser;
  /** Its place in the list, from 0. */
  rank: number;
  isChosen: boolean;
  onChoose: () => void;
  /** The user is open in the editor. */
  expanded: boolean;
  onEdit: () => void;
  /**
   * May return a promise; it is handed to run as it is.
   */
  onToggleActive: () => unknown;
}

/** One user in one line; on phones in two. The whole of it opens the editor. */
export function UserRowCard(props: UserRowCardProps) {
  const { user, rank, isChosen, onChoose, expanded, onEdit, onToggleActive } = props;
  const { id, login, active, created_at, last_login_at } = user;
  // One useAction for each row, so a switch that is waiting for its answer disables itself and not
  // those of other users.
  const { busyKey, run } = useAction();
  const Chevron = expanded ? IconChevronUp : IconChevronDown;
  // The edge of the row is derived from the last login. The checkbox and the activity part stop
  // their clicks, or choosing a user would also open the editor.
  return (
    <div data-inactive={!active} {...recencyEdge(recencyOpacity(last_login_at), styles.user)} {...openingProps(onEdit)}>
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: only keeps the press from the row */}
      <label className={styles.check} onClick={(event) => event.stopPropagation()}>
        <input type="checkbox" aria-label={`Выбрать ${login || id}`} checked={isChosen} onChange={onChoose} />
      </label>
      <span className={styles.rank}>{rank + 1}</span>
      <button
        type="button"
        className={styles.login}
        aria-expanded={expanded}
        aria-label={`Права пользователя ${login}`}
        onClick={(event) => {
          // The row around this button opens the editor too; if the click went on, onEdit would
          // run twice for one press. The button is still needed: it carries aria-expanded, by
          // which the closing editor finds where to put the focus.
          event.stopPropagation();
          onEdit();
        }}
      >
        <span>{login || '—'}</span>
        <Chevron size={16} stroke={2} aria-hidden="true" />
      </button>
      <span className={styles.marks}>
        <AppBadge tone={active ? 'success' : 'neutral'}>{active ? 'Активен' : 'Неактивен'}</AppBadge>
        {created_at && <AppBadge>Создан: {formatDisplayDate(created_at)}</AppBadge>}
      </span>
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: only keeps the press from the row */}
      {/* biome-ignore lint/a11y/noStaticElementInteractions: as above */}
      <span className={styles.activity} onClick={(event) => event.stopPropagation()} data-one-press>
        <LastLogin moment={last_login_at} />
        <TapSwitch
          label={`Активность пользователя ${login}`}
          checked={active}
          disabled={busyKey !== null}
          onToggle={() => void run('active', onToggleActive)}
        />
      </span>
    </div>
  );
}
