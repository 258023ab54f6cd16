/*
 * Draws the totals of the summary as a row of tiles that also work as filters. The figures come
 * from the section's header, and a press goes back through the section's change, which alters the
 * view and returns to the first page. Which tile is pressed is read from that view, so nothing
 * about the filter is kept here; only the folding is local.
 */
import { IconChevronDown, IconChevronUp } from '@tabler/icons-react';
import { useState } from 'react';
import { formatShortDateTime } from '@/lib/dates/format';
import { fixedRu } from '@/lib/format/numbers';
import type { WbSection } from '../useWbSection';
import { formatWbMoney } from '../wbFormat';
import { WB_NOT_SENT_FILTER, type WbStatusTile, wbStatusTiles } from './summaryRules';
import styles from './WbSummaryTotals.module.css';

/** An unreadable time stands as it came, as far as it could be one. */
function formedText(formedAt: string | null | undefined): string {
  // No time at all gives a dash before any formatting is tried.
  if (!formedAt) return '—';
  const text = formatShortDateTime(formedAt);
  // The formatter's dash is the sign that it could not read the time. Then the first 19 characters
  // stay, the length of a date with a time to the second, and the first "T" becomes a blank.
  return text === '—' ? formedAt.slice(0, 19).replace('T', ' ') : text;
}

/**
 * The order matters. The tile of unsent parcels is known by its filter value, not by its label.
 * "Не доставлено" also contains "доставлен", so it has to be tested first or it would pass for
 * 'done'; consolidations carry that label and turn 'late' with it.
 */
function tileTone({ filterValue, label }: WbStatusTile): string {
  const text = label.toLowerCase();
  if (filterValue === WB_NOT_SENT_FILTER) return 'none';
  if (text.includes('не достав')) return 'late';
  return text.includes('доставлен') ? 'done' : 'way';
}

/** What all claims come to, and by the parcels' statuses; a tile narrows the table to its own. */
export function WbSummaryTotals({ section: { header, view, change } }: { section: WbSection }) {
  // Folding removes the tiles but leaves the filter in the view, so the table stays narrowed.
  const [open, setOpen] = useState(true);
  // The two filters exclude each other: each tile sets both in one change, choosing its own and
  // clearing the other. Pressing an active status tile or «Нет в описях» again clears it, and
  // «Все» is active when neither is set.
  const { onlyNotInInbound, statusFilter } = view;
  return (
    <section className={`q-card ${styles.totals}`} aria-label="Сводные итоги">
      <div className={styles.head}>
        <h2>Сводные итоги</h2>
        <span>Дата формирования {formedText(header?.formedAt)}</span>
        <button type="button" aria-expanded={open} onClick={() => setOpen(!open)}>
          {open ? 'Свернуть' : 'Развернуть'}
          {open ? <IconChevronUp size={16} aria-hidden="true" /> : <IconChevronDown size={16} aria-hidden="true" />}
        </button>
      </div>
      {open && (
        <div className={styles.tiles}>
          <Tile
            label="Нет в описях"
            hint={onlyNotInInbound ? 'Снять фильтр «нет в описях»' : 'Показать только строки без описи'}
            tone="missing"
            active={onlyNotInInbound}
            count={header?.rowCountNotInInbound}
            claims={header ? formatWbMoney(header.totalNotInInboundClaimRub) : '—'}
            inventories={header ? '0,00' : '—'}
            onPress={() => change({ statusFilter: '', onlyNotInInbound: !onlyNotInInbound })}
          />
          <Tile
            label="Все"
            hint="Сбросить фильтры"
            tone="all"
            active={!onlyNotInInbound && !statusFilter}
            count={header?.placeCount}
            claims={header ? formatWbMoney(header.totalClaimRub) : '—'}
            inventories={header ? formatWbMoney(header.totalInboundRub) : '—'}
            onPress={() => change({ statusFilter: '', onlyNotInInbound: false })}
          />
          {(header ? wbStatusTiles(header) : []).map((tile) => (
            <Tile
              key={tile.filterValue}
              label={tile.label}
              tone={tileTone(tile)}
              active={statusFilter === tile.filterValue}
              count={tile.rowCount}
              claims={fixedRu(tile.totalClaimRub, 2)}
              inventories={fixedRu(tile.totalInboundRub, 2)}
              onPress={() =>
                change({
                  onlyNotInInbound: false,
                  statusFilter: statusFilter === tile.filterValue ? '' : tile.filterValue,
                })
              }
            />
          ))}
        </div>
      )}
    </section>
  );
}

interface TileProps {
  label: string;
  hint?: string;
  tone: string;
  active: boolean;
  /** Not known before the summary has come. */
  count: number | undefined;
  /**
   * Ready text, formatted by the caller; the ruble sign is added in the tile, so before the header
   * has come it reads "— ₽".
   */
  claims: string;
  inventories: string;
  onPress: () => void;
}

/**
 * A count of 0 is shown as 0; only a missing one becomes a dash.
 */
function Tile({ label, hint, tone, active, count, claims, inventories, onPress }: TileProps) {
  return (
    <button type="button" className={styles.tile} data-tone={tone} title={hint} aria-pressed={active} onClick={onPress}>
      <b>{label}</b>
      <span>Кол-во мест: {count ?? '—'}</span>
      <span>Претензии: {claims} ₽</span>
      <span>Описи: {inventories} ₽</span>
    </button>
  );
}
