/*
 * Draws a column head with two buttons, one that reports a sort press and one that opens a
 * searchable list of the column's values. The caller owns the sort and the choice; only the open
 * state and the search text are kept here. A tick goes out through onChoose as a whole new choice,
 * and the boxes follow once the caller passes it back as chosen. Just the rows that the virtual
 * list hands over are drawn, and the arrow keys walk through the inputs of the panel.
 */
import { TextInput } from '@mantine/core';
import { IconFilter, IconFilterFilled } from '@tabler/icons-react';
import { type KeyboardEvent, useId, useMemo, useRef, useState } from 'react';
import type { SheetColumn } from '@/lib/returns/types';
import { FilterDropdownPortal } from '@/ui/filters/FilterDropdownPortal';
import { useVirtualRows } from '@/ui/lists/useVirtualRows';
import styles from './ColumnFilterHeader.module.css';
import { MixedCheckBox } from './MixedCheckBox';

interface ColumnFilterHeaderProps {
  column: SheetColumn;
  /** Asked for when the list opens. */
  values: () => readonly string[];
  /** Null shows all values. */
  chosen: ReadonlySet<string> | null;
  /** Whether the choice leaves values out. */
  filtered: boolean;
  /**
   * Gets the complete new choice, not the change. Null means no limit, while an empty set means
   * that no value is chosen.
   */
  onChoose: (chosen: ReadonlySet<string> | null) => void;
  sort: 'asc' | 'desc' | null;
  onSort: () => void;
}

/** The head of a column: a press on its name sorts, the funnel opens the list of its values. */
export function ColumnFilterHeader(props: ColumnFilterHeaderProps) {
  const { column, filtered, sort, onSort } = props;
  const [open, setOpen] = useState(false);
  const triggerRef = useRef<HTMLButtonElement>(null);
  // An empty label falls back to the key as well, so both buttons keep a name.
  const label = column.label || column.key;
  const order = sort === 'asc' ? 'по возрастанию' : 'по убыванию';
  const Funnel = filtered ? IconFilterFilled : IconFilter;
  return (
    <div className={styles.header}>
      <button
        type="button"
        className={styles.sort}
        aria-label={sort ? `Сортировка по ${label}: ${order}` : `Сортировать по ${label}`}
        onClick={onSort}
      >
        {label}
        {'\u00a0'}
        <span data-active={sort !== null}>{sort === null ? '↕' : sort === 'asc' ? '↑' : '↓'}</span>
      </button>
      <button
        ref={triggerRef}
        type="button"
        className={styles.filter}
        aria-label={`Фильтр: ${label}`}
        aria-expanded={open}
        data-active={filtered}
        onClick={() => setOpen(!open)}
      >
        <Funnel size={14} aria-hidden="true" />
      </button>
      <FilterDropdownPortal triggerRef={triggerRef} isOpen={open} onClose={() => setOpen(false)}>
        <ValueList {...props} onDone={() => setOpen(false)} />
      </FilterDropdownPortal>
    </div>
  );
}

/**
 * The height of one value, which sizes the scroll box: 10 values ask for 20rem. It matches the
 * usualHeight of 32 below at a root font size of 16px.
 */
const VALUE_REM = 2;
/**
 * A value is its own key, so the list must not hold the same one twice.
 */
const valueKey = (value: string) => value;

/** Lives as long as the list is open, so the search starts empty each time. */
function ValueList(props: ColumnFilterHeaderProps & { onDone: () => void }) {
  const { chosen, filtered, onChoose, onDone } = props;
  // Asked for again on each render of the open list, so the memo below saves work only while the
  // caller returns the same array.
  const values = props.values();
  const allId = useId();
  const [query, setQuery] = useState('');
  const wanted = query.trim().toLowerCase();
  const listed = useMemo(
    () => (wanted ? values.filter((value) => value.toLowerCase().includes(wanted)) : values),
    [values, wanted],
  );
  const isChosen = (value: string) => chosen?.has(value) ?? true;
  // Counts only what the search lists, so the box for all speaks for the matches and not for the
  // whole column.
  const chosenCount = chosen ? listed.filter(isChosen).length : listed.length;

  // With values а, б, в and no choice yet, unticking б sends {а, в}; ticking it again makes three
  // of three and sends null.
  const choose = (changed: readonly string[], isIn: boolean) => {
    // Only values that the column still has: the rows may have changed since the choice.
    const next = new Set(values.filter(isChosen));
    for (const value of changed) {
      if (isIn) next.add(value);
      else next.delete(value);
    }
    // A full set would hide a value that turns up later; null lets it through.
    onChoose(next.size === values.length ? null : next);
  };

  // The box for all ignores the state it is handed: with 3 of 5 chosen a press ticks the rest,
  // with 5 of 5 it unticks them. The key on Values mounts it anew for each search, so its scroll
  // box starts afresh.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys belong to the boxes inside
    <div className={styles.panel} onKeyDown={moveBetweenFields}>
      <TextInput
        type="search"
        aria-label="Поиск значения"
        placeholder="Поиск…"
        value={query}
        onChange={(event) => setQuery(event.currentTarget.value)}
      />
      {listed.length > 0 ? (
        <>
          <label className={styles.value} htmlFor={allId}>
            <MixedCheckBox
              id={allId}
              checked={chosenCount === listed.length}
              mixed={chosenCount > 0}
              onChange={() => choose(listed, chosenCount < listed.length)}
            />
            Выбрать все
          </label>
          <Values key={wanted} listed={listed} isChosen={isChosen} onChange={(value, isIn) => choose([value], isIn)} />
        </>
      ) : (
        <p className={styles.none}>Нет значений</p>
      )}
      {filtered && (
        <button
          type="button"
          className={styles.reset}
          onClick={() => {
            onChoose(null);
            onDone();
          }}
        >
          Сбросить фильтр
        </button>
      )}
    </div>
  );
}

interface ValuesProps {
  listed: readonly string[];
  isChosen: (value: string) => boolean;
  onChange: (value: string, isIn: boolean) => void;
}

/** Of thousands of values, those in view. */
function Values({ listed, isChosen, onChange }: ValuesProps) {
  // Margins before rows and the padding after the last one take the room of the rows that are not
  // drawn, which keeps the scroll length right.
  const { rows, spaceAfter, listRef, rowRef } = useVirtualRows<string, HTMLLabelElement>({
    items: listed,
    keyOf: valueKey,
    usualHeight: 32,
  });
  return (
    <div className={styles.values} data-scroll-box style={{ height: `${listed.length * VALUE_REM}rem` }}>
      <div ref={listRef} style={{ paddingBottom: spaceAfter }}>
        {rows.map(({ item, index, key, spaceBefore }) => (
          <label
            key={key}
            ref={rowRef}
            data-index={index}
            className={styles.value}
            style={{ marginTop: spaceBefore || undefined }}
          >
            <input
              type="checkbox"
              checked={isChosen(item)}
              onChange={(event) => onChange(item, event.currentTarget.checked)}
            />
            <span title={item}>{item}</span>
          </label>
        ))}
      </div>
    </div>
  );
}

/**
 * Knows only inputs that are in the document, so of the values just the drawn ones can be reached.
 */
function moveBetweenFields(event: KeyboardEvent<HTMLDivElement>) {
  const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
  if (!step) return;
  const fields = [...event.currentTarget.querySelectorAll('input')];
  // From the search field, index 0, ArrowDown leads to the box for all at 1. Past either end there
  // is no field, and the key keeps its usual effect.
  const next = fields[fields.findIndex((field) => field.matches(':focus')) + step];
  if (!next) return;
  // Without this the arrow would also scroll the box.
  event.preventDefault();
  next.focus();
}
