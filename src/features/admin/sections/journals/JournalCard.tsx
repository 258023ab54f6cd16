/*
 * Draws a journal as a card: a toolbar that narrows it and a table of its entries. The journal
 * object from useJournal is the only source of state here: the toolbar writes filters through
 * setFilter and calls refresh on submit, and the card shows the entries, loading and error that
 * come back. Changing a filter loads nothing by itself here. The types of entries and filters are
 * passed through, so a select can only name a filter that its journal has.
 */
import { NativeSelect, TextInput } from '@mantine/core';
import type { FormEvent, ReactNode } from 'react';
import { SearchInput } from '@/ui/forms/SearchInput';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { SteadyHeight } from '../../controls/SteadyHeight';
import styles from './journals.module.css';
import type { Journal, JournalFilters } from './useJournal';

/**
 * Extends the toolbar's props because the card hands all of its own on to the toolbar.
 */
interface JournalCardProps<Entry, Filters extends JournalFilters> extends JournalToolbarProps<Entry, Filters> {
  title: string;
  /** What the journal holds, and what its search looks into. */
  note: readonly [string, string];
  columns: readonly Column<Entry>[];
  emptyText: string;
}

/** A journal is read in one piece of this length. */
const MOST_READ = 200;

/**
 * Rows are told apart by id, so ids must be unique within a journal.
 */
const keyOf = ({ id }: { id: string }) => id;

/** A journal of the console: what narrows it, and its latest entries. */
export function JournalCard<Entry extends { id: string }, Filters extends JournalFilters>(
  props: JournalCardProps<Entry, Filters>,
) {
  const { title, note, journal, columns, emptyText } = props;
  const { entries, loading, error, refresh } = journal;
  // While loading, the rows are hidden even if earlier entries are still held. The note about the
  // end appears from 200 entries on, so also when there are exactly 200, since the number of
  // entries is all that is known here.
  const hasRows = !loading && entries.length > 0;
  return (
    <ConsoleCard
      title={title}
      note={
        <>
          {note[0]}
          <br />
          {note[1]}
        </>
      }
      actions={<JournalToolbar {...props} />}
    >
      <SteadyHeight loading={loading}>
        <ListStateView
          loading={loading}
          loadingText="Загрузка..."
          error={error}
          emptyText={emptyText}
          onRetry={refresh}
          hasRows={hasRows}
        />
        {hasRows && <DataTable label={title} columns={columns} rows={entries} keyOf={keyOf} box="60vh" />}
        {hasRows && entries.length >= MOST_READ && (
          <p className={styles.end}>Показаны последние {MOST_READ} записей. Сузьте период.</p>
        )}
      </SteadyHeight>
    </ConsoleCard>
  );
}

/** Choices of one filter; the first one, without a value, narrows nothing. */
interface JournalChoice<Filters> {
  filter: keyof Filters;
  label: string;
  /**
   * Text of the choice with the empty value, which the toolbar puts first itself; choices must not
   * contain it.
   */
  all: string;
  /**
   * The value goes into the filter, the text is what the reader sees.
   */
  choices: readonly (readonly [value: string, text: string])[];
}

interface JournalToolbarProps<Entry, Filters extends JournalFilters> {
  journal: Journal<Entry, Filters>;
  search: { label: string; placeholder: string };
  selects: readonly JournalChoice<Filters>[];
  /** Names of the two dates for screen readers. */
  days: { from: string; to: string };
  /** What else can be done with the journal. */
  children?: ReactNode;
}

/**
 * A real form, so Enter in a field loads the journal just as the button does. The children stand
 * inside it too: a button among them that should not reload must not be of type submit.
 */
function JournalToolbar<Entry, Filters extends JournalFilters>(props: JournalToolbarProps<Entry, Filters>) {
  const { journal, search, selects, days, children } = props;
  const { filters, setFilter, loading, refresh } = journal;
  // Binds a control to the filter of that name. String() is needed because the type of a filter's
  // value is generic here. The search field is bound by hand, since its onChange gives the text
  // and not an event.
  const field = (name: keyof Filters) => ({
    value: String(filters[name]),
    onChange: (event: { currentTarget: { value: string } }) => setFilter(name, event.currentTarget.value),
  });
  const submit = (event: FormEvent) => {
    // Without this the browser would send the form and load the page anew, losing the filters.
    event.preventDefault();
    refresh();
  };
  return (
    <form className={styles.toolbar} onSubmit={submit}>
      <SearchInput className={styles.search} {...search} value={filters.q} onChange={(text) => setFilter('q', text)} />
      {selects.map(({ filter, label, all, choices }) => (
        <NativeSelect
          key={String(filter)}
          className={styles.select}
          aria-label={label}
          data={[{ value: '', label: all }, ...choices.map(([value, text]) => ({ value, label: text }))]}
          {...field(filter)}
        />
      ))}
      <span className={styles.days}>
        <span>
          С: <TextInput type="date" aria-label={days.from} {...field('from')} />
        </span>
        <span>
          По: <TextInput type="date" aria-label={days.to} {...field('to')} />
        </span>
      </span>
      <BusyButton type="submit" busy={loading}>
        Обновить
      </BusyButton>
      {children}
    </form>
  );
}
