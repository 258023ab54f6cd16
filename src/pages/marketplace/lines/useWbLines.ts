import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { failureText } from '@/lib/http/errorTexts';
import { rowsOf, type WireRecord } from '@/lib/wire/record';
import { buildWbQuery, getWbJson } from '../wbClient';
import type { WbTab } from '../wbRecords';
import type { WbView } from '../wbTabs';
import { hasInventorySearch, wbLinesQuery, wbRowKey } from './lineRules';

interface WbLinesOptions {
  auth: AuthRecord;
  view: WbView;
  /** The rows on the screen. */
  items: readonly WireRecord[];
  /** Others are on their way. */
  loading: boolean;
}

/** Of an opened row: neither field while they load. */
export interface WbLines {
  items?: WireRecord[];
  error?: string;
}

/** The open row of the tab with its lines, which are asked for once for the row and the filters. */
export function useWbLines({ auth, view, items, loading }: WbLinesOptions) {
  const { tab, filters, page, pageSize, inboundSort } = view;
  const { dateFrom, dateTo, boxId, q, inventoryNumber } = filters;
  const [open, setOpen] = useState<{ place: string; key: string } | null>(null);
  /** For whoever has waited for an answer: the tab may have been changed since. */
  const shownTab = useRef(tab);
  shownTab.current = tab;

  // Lines of a claims file don't depend on the page that it was found on, nor any lines on a blank behind a word.
  const claimsScope = JSON.stringify(buildWbQuery({ dateFrom, dateTo, boxId, q }));
  const place = JSON.stringify([claimsScope, tab, page, pageSize, inboundSort, inventoryNumber.trim()]);
  const ofClaims = useKeptLines(claimsScope);
  const ofGroups = useKeptLines(place);
  const kept = tab === 'claims' ? ofClaims : ofGroups;

  const hasRow = open !== null && items.some((row) => wbRowKey(tab, row) === open.key);
  // Also a row that comes back later stays closed.
  if (open && (open.place !== place || (!loading && !hasRow))) setOpen(null);
  const openKey = open && open.place === place && hasRow ? open.key : null;

  const load = async (row: WireRecord, key: string) => {
    kept.keep(key, {});
    try {
      kept.keep(key, { items: rowsOf(await getWbJson(auth, tab, wbLinesQuery(tab, row, filters))) });
    } catch (failure) {
      kept.keep(key, { error: failureText(failure) });
    }
  };

  const toggle = (row: WireRecord) => {
    const key = wbRowKey(tab, row);
    if (key === null) return;
    if (key === openKey) {
      setOpen(null);
      return;
    }
    setOpen({ place, key });
    const known = kept.lines.get(key);
    if (!known || known.error) void load(row, key);
  };

  // Somebody looked for one inventory and found it.
  const openOnlyOne = useEffectEvent(() => {
    const [row] = items;
    if (tab === 'inbound' && row && items.length === 1 && hasInventorySearch(filters) && !openKey) toggle(row);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: every answer opens its only row once
  useEffect(() => {
    if (!loading) openOnlyOne();
  }, [loading, items]);

  return {
    openKey,
    toggle,
    retry: (row: WireRecord) => void load(row, wbRowKey(tab, row) ?? ''),
    linesOf: (row: WireRecord): WbLines => kept.lines.get(wbRowKey(tab, row) ?? '') ?? {},
    /** After an import: any row of that tab may have other lines now. Whoever reads on another one is not disturbed. */
    forgetAll: (changed: WbTab) => {
      if (changed === 'claims') ofClaims.forget();
      if (changed !== shownTab.current) return;
      setOpen(null);
      ofGroups.forget();
    },
    /** After a deletion. */
    forgetRow: (key: string) => {
      setOpen((old) => (old?.key === key ? null : old));
      kept.forgetRow(key);
    },
  };
}

interface Kept {
  scope: string;
  lines: ReadonlyMap<string, WbLines>;
  /** Turns whenever all of them are forgotten: answers that were asked for before come too late. */
  round: number;
}

const NO_LINES: ReadonlyMap<string, WbLines> = new Map();

/** Lines by their row, as long as the scope stays the same. */
function useKeptLines(scope: string) {
  const [kept, setKept] = useState<Kept>({ scope, lines: NO_LINES, round: 0 });
  if (kept.scope !== scope) setKept({ scope, lines: NO_LINES, round: kept.round + 1 });
  return {
    lines: kept.scope === scope ? kept.lines : NO_LINES,
    keep: (key: string, lines: WbLines) =>
      setKept((old) => (old.round === kept.round ? { ...old, lines: new Map(old.lines).set(key, lines) } : old)),
    forget: () => setKept((old) => ({ ...old, lines: NO_LINES, round: old.round + 1 })),
    forgetRow: (key: string) =>
      setKept((old) => ({ ...old, lines: new Map([...old.lines].filter(([one]) => one !== key)) })),
  };
}
