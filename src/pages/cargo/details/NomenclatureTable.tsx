/*
 * Shows the accepted goods as a folded section whose table takes its columns from the rows
 * themselves. Each cell is first tried as a list of goods, which gives one name per line; whatever
 * that reading declines is written as a single line of text.
 */
import { useState } from 'react';
import { goodText } from '@/lib/cargo/nomenclature';
import { asText, firstPresent, isRecord, type WireRecord } from '@/lib/wire/record';
import styles from './NomenclatureTable.module.css';

const COLUMN_TITLES: Record<string, string> = { Package: 'Штрихкод', SKUs: 'Номенклатура' };

/** What was accepted, package by package; folded until asked for. */
export function NomenclatureTable({ rows }: { rows: WireRecord[] }) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <section aria-label="Номенклатура принятого груза">
      <button
        type="button"
        className={styles.toggle}
        aria-expanded={isOpen}
        title={isOpen ? 'Свернуть номенклатуру' : 'Показать номенклатуру'}
        onClick={() => setIsOpen(!isOpen)}
      >
        {isOpen ? '▼' : '▶'} Номенклатура принятого груза
      </button>
      {isOpen && <GoodsTable rows={rows} />}
    </section>
  );
}

function GoodsTable({ rows }: { rows: WireRecord[] }) {
  // The Set keeps the order in which keys are first seen: rows with the keys Package, SKUs and
  // then SKUs, Weight give the columns Package, SKUs, Weight. The first two get Russian titles,
  // the last keeps its key as the title.
  const columns = [...new Set(rows.flatMap(Object.keys))].map((key) => ({ key, title: COLUMN_TITLES[key] ?? key }));
  return (
    <table className={styles.table}>
      <thead>
        <tr>
          {columns.map(({ key, title }) => (
            <th key={key} scope="col">
              {title}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {rows.map((row, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the rows never change places and a barcode may come twice
          <tr key={index}>
            {columns.map(({ key, title }) => (
              <td key={key} data-label={title}>
                <NomenclatureCell value={row[key]} />
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  );
}

function NomenclatureCell({ value }: { value: unknown }) {
  const goods = readGoods(value);
  return goods ? <div className={styles.goods}>{goods.join('\n')}</div> : formatNomenclatureCell(value);
}

/** The names in a list of goods; null when it is none or names nothing. */
function readGoods(value: unknown): string[] | null {
  // Only the first element decides whether this is a list of goods; it must be a record with the
  // key in one of the two spellings.
  if (!Array.isArray(value) || !isRecord(value[0]) || !('SKU' in value[0] || 'sku' in value[0])) return null;
  const names = value.map((good) => (isRecord(good) ? asText(firstPresent(good, ['SKU', 'sku'])) : '')).filter(Boolean);
  return names.length > 0 ? names : null;
}

/**
 * Here an array becomes one line joined by commas, without its empty parts. An array with nothing
 * left to show and an empty text both become a dash, and a record is written as JSON.
 */
export function formatNomenclatureCell(value: unknown): string {
  if (Array.isArray(value)) return value.map(goodText).filter(Boolean).join(', ') || '—';
  return isRecord(value) ? JSON.stringify(value) : asText(value) || '—';
}
