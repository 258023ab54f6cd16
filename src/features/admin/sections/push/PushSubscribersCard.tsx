/*
 * Loads the push subscribers and shows them as a card with three totals, a search box and a table.
 * One load feeds everything: the totals are read straight from its answer and stay the same while
 * somebody searches, whereas the rows are filtered here, in the browser, before they reach the
 * table. The columns are fixed at module level and hand a whole subscriber to small components
 * that draw the fuller cells. The button in the header and the retry in the list state call the
 * same reload.
 */
import { useDeferredValue, useMemo, useState } from 'react';
import { formatShortDateTime } from '@/lib/dates/format';
import { formatWhole } from '@/lib/format/numbers';
import { AppBadge } from '@/ui/AppBadge';
import { SearchInput } from '@/ui/forms/SearchInput';
import { ListStateView } from '@/ui/lists/ListStateView';
import { StatTile } from '@/ui/StatTile';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import push from './push.module.css';
import { fetchPushSubscribers } from './pushAdminApi';
import { companyLabel, matchesSubscriberSearch, otherCompanies, type PushSubscriber } from './subscribers';
import styles from './subscribers.module.css';
import { type PushCardProps, useReportedLoad } from './useReportedLoad';

/**
 * Kept outside the component, so the table gets the same array on every render. The cells may name
 * components declared further down, because a cell function runs only when a row is drawn.
 */
const COLUMNS: readonly Column<PushSubscriber>[] = [
  { key: 'login', title: 'Пользователь', width: 15, cell: (subscriber) => <User {...subscriber} /> },
  { key: 'companies', title: 'Компании (автопуш)', width: 15, cell: (subscriber) => <Companies {...subscriber} /> },
  {
    key: 'events',
    title: 'Типы пуша',
    width: 11.5,
    // Joining an empty list gives "", which is falsy, so the explanation takes the place of a
    // blank cell.
    cell: ({ enabledEvents }) =>
      enabledEvents.join(', ') || (
        <span className={styles.missing}>Реестр пуст — legacy prefs / ещё не синхронизирован</span>
      ),
  },
  {
    key: 'devices',
    title: 'Устройства',
    width: 5.5,
    grow: 0,
    // The count is printed even when it is 0. The platforms are tested with "> 0", because a bare
    // length of 0 would itself be printed by React.
    cell: ({ deviceCount, platforms }) => (
      <>
        {deviceCount}
        {platforms.length > 0 && <div className={push.second}>{platforms.join(', ')}</div>}
      </>
    ),
  },
  { key: 'seen', title: 'Активность', width: 8.5, grow: 0, cell: ({ lastSeen }) => formatShortDateTime(lastSeen) },
];
/**
 * The login identifies a row, so two subscribers with the same login would collide in the table.
 */
const keyOf = ({ login }: PushSubscriber) => login;
/**
 * One shared array stands in until there is an answer. A new [] on each render would change a
 * dependency of the memo below and run the filter again every time.
 */
const NOBODY: readonly PushSubscriber[] = [];

/** Whoever has the application on a phone that takes notifications. */
export function PushSubscribersCard({ adminToken, onError }: PushCardProps) {
  const { answer, error, loading, reload } = useReportedLoad(
    { load: () => fetchPushSubscribers(adminToken), failure: 'Не удалось загрузить пользователей с push', onError },
    [],
  );
  const [search, setSearch] = useState('');
  // The letter is to be seen before thousands of rows are gone through.
  const query = useDeferredValue(search);
  const all = answer?.subscribers ?? NOBODY;
  // While the deferred query still lags behind the typed text, both dependencies are unchanged and
  // the earlier result is reused. The field can therefore show the new letter first; the rows are
  // gone through in the render that brings the new query.
  const found = useMemo(() => all.filter((subscriber) => matchesSubscriberSearch(subscriber, query)), [all, query]);
  // Without an answer the tile shows a dash, so that an unknown figure is not read as zero. A real
  // 0 is formatted as a number, hence the comparison with undefined rather than a test for falsy.
  const total = (count: number | undefined) => (count === undefined ? '—' : formatWhole(count));
  // The list state is told of a load only while there are no rows; with rows at hand a reload
  // shows on the button alone. The empty text looks at the unfiltered list, to tell "nobody
  // subscribed" from "nothing matches the search".
  return (
    <ConsoleCard
      title="Кто включил push"
      note={
        <>
          Пользователи с активным FCM-токеном, ИНН из скоупа автопуша и включённые типы из реестра{' '}
          <code>push_activation</code> (журнал ниже).
        </>
      }
      actions={
        <>
          <div className={styles.totals}>
            <StatTile label="Пользователей" value={total(answer?.users)} />
            <StatTile label="Устройств" value={total(answer?.devices)} />
            <StatTile label="Компаний в автопуше" value={total(answer?.companies)} />
          </div>
          <SearchInput
            className={styles.search}
            label="Поиск подписчиков"
            placeholder="Поиск: логин, компания, ИНН"
            value={search}
            onChange={setSearch}
          />
          <BusyButton variant="default" busy={loading} busyText="Загрузка…" onClick={reload}>
            Обновить
          </BusyButton>
        </>
      }
    >
      <ListStateView
        loading={loading && all.length === 0}
        loadingText="Загрузка подписчиков…"
        error={error}
        emptyText={all.length === 0 ? 'Пока никто не включил push в приложении.' : 'Никого не найдено по запросу.'}
        onRetry={reload}
        hasRows={found.length > 0}
      />
      {found.length > 0 && (
        <DataTable label="Кто включил push" columns={COLUMNS} rows={found} keyOf={keyOf} box="60vh" />
      )}
    </ConsoleCard>
  );
}

/**
 * The wrapper of the badges has its own condition, so a subscriber with neither mark gets no empty
 * block below the name.
 */
function User({ login, companyName, serviceWide, boundFromProfile }: PushSubscriber) {
  return (
    <>
      <strong>{login}</strong>
      {companyName && <div className={push.second}>{companyName}</div>}
      {(serviceWide || boundFromProfile) && (
        <div className={styles.marks}>
          {serviceWide && <AppBadge tone="warning">Служебный / все ИНН</AppBadge>}
          {boundFromProfile && <AppBadge>ИНН из профиля</AppBadge>}
        </div>
      )}
    </>
  );
}

/**
 * Companies of the automatic push stand one to a line, keyed by their tax number, which must not
 * repeat within a subscriber. When there are none, the reason depends on the account: a
 * service-wide one gets no document pushes, another has no company bound. Whatever otherCompanies
 * returns follows in one line, in either case.
 */
function Companies(subscriber: PushSubscriber) {
  const { pushCompanies, serviceWide } = subscriber;
  const others = otherCompanies(subscriber);
  return (
    <>
      {pushCompanies.map((company) => (
        <div key={company.inn}>{companyLabel(company)}</div>
      ))}
      {pushCompanies.length === 0 && (
        <span className={styles.missing}>
          {serviceWide ? 'Автопуши по документам не уходят' : 'Нет привязанной компании'}
        </span>
      )}
      {others.length > 0 && <div className={push.second}>В приложении ещё: {others.map(companyLabel).join('; ')}</div>}
    </>
  );
}
