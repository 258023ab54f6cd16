/*
 * Draws the line above a sheet: one status text and the buttons that fit the sheet's present
 * state. Counts, sort and filters come from outside and presses go back through callbacks; only
 * the open colour menu and the copy hint are state of its own. The kgd sheet is treated apart: its
 * bar is always there, counts parcels and offers to copy their codes.
 */
import { Button } from '@mantine/core';
import { useEffect, useRef, useState } from 'react';
import { copyTextToClipboard } from '@/lib/browser/shareText';
import { MARK_COLORS } from '@/lib/returns/colours';
import type { ReturnsRow, ReturnsSheet } from '@/lib/returns/types';
import { asText } from '@/lib/wire/record';
import { FilterDropdownPortal } from '@/ui/filters/FilterDropdownPortal';
import { FilterMenu, FilterMenuItem } from '@/ui/filters/FilterMenu';
import styles from './SheetTableView.module.css';
import type { useColumnView } from './useColumnView';

interface SheetTableBarProps {
  sheet: ReturnsSheet;
  view: ReturnType<typeof useColumnView>;
  /** Of the whole sheet. */
  rowCount: number;
  /**
   * The table passes only selected rows that the filters let through.
   */
  selectedCount: number;
  /** What can be done with the selected rows; null where none can be selected. */
  bulk: { remove: () => void; mark: (color: string | null) => void } | null;
}

/** What is shown of the sheet, and what can be done with it. */
export function SheetTableBar({ sheet, view, rowCount, selectedCount, bulk }: SheetTableBarProps) {
  const { shown, sort, filteredCount, clearSort, clearFilters } = view;
  const isKgd = sheet.id === 'kgd';
  const order = sortText(sheet, view);
  // The fix sheet has a text for its usual order, so its bar stays even when nothing is sorted or
  // filtered.
  if (!bulk && !isKgd && filteredCount === 0 && !order) return null;

  // The most pressing text wins: selection, then filters, then the parcel count, then the order.
  // With 2 rows selected under 1 filter it reads "Выбрано 2". On kgd the order is never spelled
  // out here.
  let text = order;
  if (selectedCount > 0) text = `Выбрано ${selectedCount}`;
  else if (filteredCount > 0) text = `Фильтры: ${filteredCount} · показано ${shown.length} из ${rowCount}`;
  else if (isKgd) text = `${shown.length} посылок`;
  return (
    <div className={styles.bar}>
      <span role="status">{text}</span>
      {bulk && (
        <>
          <Button
            size="compact-sm"
            variant="default"
            disabled={selectedCount === 0}
            data-one-press
            onClick={bulk.remove}
          >
            Удалить
          </Button>
          <MarkMenu disabled={selectedCount === 0} onMark={bulk.mark} />
        </>
      )}
      {isKgd && <CopyParcels rows={shown} sort={sort !== null} onClearSort={clearSort} />}
      {!isKgd && sort && <ClearSort onClick={clearSort} />}
      {filteredCount > 0 && (
        <Button size="compact-sm" variant="subtle" onClick={clearFilters}>
          Сбросить все
        </Button>
      )}
    </div>
  );
}

function ClearSort({ onClick }: { onClick: () => void }) {
  return (
    <Button size="compact-sm" variant="subtle" onClick={onClick}>
      Сбросить сортировку
    </Button>
  );
}

/**
 * Empty text means there is no order to tell of, and the bar counts on that to hide itself. A sort
 * by parcel, labelled "Номер посылки", gives "Сортировка: Номер посылки ↑" when ascending.
 */
function sortText({ id, columns }: ReturnsSheet, { sort }: SheetTableBarProps['view']): string {
  if (!sort) return id === 'fix' ? 'Сортировка: УЛ ↑, строка ↑' : '';
  // The key stands in both when the column is not found and when its label is empty.
  const label = columns.find(({ key }) => key === sort.key)?.label || sort.key;
  return `Сортировка: ${label} ${sort.dir === 'asc' ? '↑' : '↓'}`;
}

/**
 * The menu needs a selection as well as the open state, since the selection can become empty while
 * the menu is up.
 */
function MarkMenu({ disabled, onMark }: { disabled: boolean; onMark: (color: string | null) => void }) {
  const [open, setOpen] = useState(false);
  const triggerRef = useRef<HTMLButtonElement>(null);
  // Null takes the colour away. Either way the menu closes after one choice.
  const mark = (color: string | null) => {
    onMark(color);
    setOpen(false);
  };
  return (
    <>
      <Button
        ref={triggerRef}
        size="compact-sm"
        variant="default"
        disabled={disabled}
        aria-haspopup="menu"
        aria-expanded={open}
        onClick={() => setOpen(!open)}
      >
        Выделить цветом ▾
      </Button>
      <FilterDropdownPortal triggerRef={triggerRef} isOpen={open && !disabled} onClose={() => setOpen(false)}>
        <FilterMenu label="Выделить цветом">
          {MARK_COLORS.map(({ label, color }) => (
            <FilterMenuItem key={color} data-one-press onClick={() => mark(color)}>
              <span className={styles.swatch} style={{ background: color }} />
              {label}
            </FilterMenuItem>
          ))}
          <FilterMenuItem data-one-press onClick={() => mark(null)}>
            Снять выделение
          </FilterMenuItem>
        </FilterMenu>
      </FilterDropdownPortal>
    </>
  );
}

/**
 * How long the outcome of a copy stays in view.
 */
const HINT_MS = 2500;

interface CopyParcelsProps {
  rows: readonly ReturnsRow[];
  sort: boolean;
  onClearSort: () => void;
}

/** The codes as they stand, one a line: repeated parcels are copied as often as they are listed. */
function CopyParcels({ rows, sort, onClearSort }: CopyParcelsProps) {
  // An object rather than a bare string: copying twice with the same result still sets a new
  // state, so the effect runs again and the hint gets its full time.
  const [hint, setHint] = useState<{ text: string } | null>(null);
  useEffect(() => {
    if (!hint) return;
    const timer = window.setTimeout(() => setHint(null), HINT_MS);
    // Drops the timer of the previous hint, which would otherwise wipe a newer one too early, and
    // the last timer when the bar goes away.
    return () => window.clearTimeout(timer);
  }, [hint]);

  const copy = async () => {
    // Takes the rows as filtered and sorted on screen. Blank codes are dropped, repeated ones
    // stay: A, blank, A copies two lines and reports 2.
    const parcels = rows.map(({ parcel }) => asText(parcel)).filter(Boolean);
    if (parcels.length === 0) setHint({ text: 'Нет посылок для копирования' });
    else if (await copyTextToClipboard(parcels.join('\n'))) setHint({ text: `Скопировано ${parcels.length} посылок` });
    else setHint({ text: 'Не удалось скопировать' });
  };
  // The status element stays in place while empty, because screen readers announce changes inside
  // a live region they already know.
  return (
    <>
      <span role="status">{hint?.text}</span>
      {sort && <ClearSort onClick={onClearSort} />}
      <Button size="compact-sm" variant="default" onClick={() => void copy()}>
        Копировать посылки
      </Button>
    </>
  );
}
