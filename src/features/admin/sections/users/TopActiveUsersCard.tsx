/*
 * Shows a foldable ranking of the latest sign-ins, by user or by customer. The data, the fold and
 * the mode all live in the section state and come in as props, so nothing is stored here. An open
 * card shows a spinner, a failure or the list; TopList turns either mode into entries of one
 * shape, so a single piece of markup draws both.
 */
import { IconActivity, IconChevronDown, IconChevronUp } from '@tabler/icons-react';
import { ListStateView } from '@/ui/lists/ListStateView';
import { Spinner } from '@/ui/Spinner';
import { ChoiceRow } from '../../controls/ChoiceRow';
import { recencyOpacity } from '../../users/lastLogin';
import type { AdminUser } from '../../users/usersApi';
import type { UsersSectionState } from '../../users/useUsersSectionState';
import { LastLogin } from './LastLogin';
import { recencyEdge } from './recencyEdge';
import styles from './TopActiveUsersCard.module.css';
import { topActiveCustomers, topActiveUsers } from './topActive';
import usersStyles from './users.module.css';

/**
 * The const assertion keeps the values typed as "users" and "customers" instead of any string;
 * they are also the keys of TEXTS.
 */
const MODES = [
  { value: 'users', label: 'Пользователи' },
  { value: 'customers', label: 'Заказчики' },
] as const;

/**
 * For each mode, empty replaces the list when there are no entries, while noDates stands above a
 * list whose entries all lack a date.
 */
const TEXTS = {
  users: {
    noDates: 'Даты появятся после того, как пользователи войдут в приложение по email и паролю.',
    empty: 'Нет активных пользователей. Данные о входах появятся после входа через CMS.',
  },
  customers: {
    noDates: 'Даты появятся после того, как пользователи компаний войдут в приложение по email и паролю.',
    empty: 'Нет активных заказчиков. Данные о входах появятся после входа через CMS.',
  },
};

/**
 * Takes only these members of the section state, so the card can be given anything that has them.
 */
type TopActiveUsersCardProps = Pick<
  UsersSectionState,
  | 'users'
  | 'loading'
  | 'loadError'
  | 'fetchUsers'
  | 'lastLoginAvailable'
  | 'topActiveExpanded'
  | 'setTopActiveExpanded'
  | 'topActiveMode'
  | 'setTopActiveMode'
>;

/** Who used the portal last, folded away until it is asked for. */
export function TopActiveUsersCard(props: TopActiveUsersCardProps) {
  const { users, loading, loadError, lastLoginAvailable, topActiveExpanded, setTopActiveExpanded } = props;
  const { topActiveMode, setTopActiveMode } = props;
  const Chevron = topActiveExpanded ? IconChevronUp : IconChevronDown;
  // The body is rendered only while the card is open, so a closed card computes no ranking.
  // Loading goes before everything else. A load error takes the place of the list only when there
  // are no users at all; with users at hand the list stays.
  return (
    <section className={`q-card ${styles.card}`}>
      <h2>
        <button
          type="button"
          className={styles.fold}
          aria-expanded={topActiveExpanded}
          aria-label={`${topActiveExpanded ? 'Свернуть' : 'Развернуть'} топ активных пользователей`}
          onClick={() => setTopActiveExpanded(!topActiveExpanded)}
        >
          <IconActivity size={20} stroke={1.75} aria-hidden="true" />
          Топ активных пользователей
          <Chevron size={16} stroke={2} aria-hidden="true" />
        </button>
      </h2>
      {topActiveExpanded && (
        <div className={styles.top}>
          <div className={styles.head}>
            <p>По последнему входу в приложение</p>
            <ChoiceRow label="Кого показать" options={MODES} value={topActiveMode} onChange={setTopActiveMode} />
          </div>
          {!lastLoginAvailable && (
            <p className={styles.alarm}>
              Колонка last_login_at отсутствует в БД. Выполните миграцию 015
              (migrations/015_registered_users_last_login.sql) — тогда время входа будет сохраняться при входе по
              email/пароль.
            </p>
          )}
          {loading ? (
            <Spinner height="small" label="Загрузка..." />
          ) : loadError && users.length === 0 ? (
            <ListStateView loading={false} error={loadError} emptyText="" onRetry={props.fetchUsers} />
          ) : (
            <TopList users={users} mode={topActiveMode} datesKnown={lastLoginAvailable} />
          )}
        </div>
      )}
    </section>
  );
}

interface TopListProps {
  users: readonly AdminUser[];
  /**
   * Picks both the ranking function and the set of texts, so a new mode needs an entry in each.
   */
  mode: 'users' | 'customers';
  /** The back end keeps the times of sign-ins. */
  datesKnown: boolean;
}

function TopList({ users, mode, datesKnown }: TopListProps) {
  // Brings both rankings to key, name and last_login_at. A customer has no id here, so its name is
  // the key, and the user count goes into the text: "Ткач" with 3 users reads "Ткач (3)".
  const entries =
    mode === 'users'
      ? topActiveUsers(users).map(({ id, login, last_login_at }) => ({ key: id, name: login, last_login_at }))
      : topActiveCustomers(users).map(({ customer, users_count, last_login_at }) => ({
          key: customer,
          name: `${customer} (${users_count})`,
          last_login_at,
        }));
  // Leaves before the test below, since every() is true for an empty list and would add the note
  // about dates.
  if (entries.length === 0) return <p className={styles.note}>{TEXTS[mode].empty}</p>;
  // A single entry with a date is enough to drop the note. When the column itself is absent, the
  // card already shows its own warning, so datesKnown holds this note back.
  const noDates = datesKnown && entries.every(({ last_login_at }) => !last_login_at);
  return (
    <>
      {noDates && <p className={styles.note}>{TEXTS[mode].noDates}</p>}
      <ol className={styles.list}>
        {entries.map(({ key, name, last_login_at }, index) => (
          <li key={key} {...recencyEdge(recencyOpacity(last_login_at))}>
            <span className={usersStyles.rank}>{index + 1}</span>
            <span className={styles.name}>{name}</span>
            <LastLogin moment={last_login_at} />
          </li>
        ))}
      </ol>
    </>
  );
}
