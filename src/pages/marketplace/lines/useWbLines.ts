import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { failureText } from '@/lib/http/errorTexts';
import { rowsOf, type WireRecord } from '@/lib/wire/record';
import { getWbJson } from '../wbClient';
import type { WbView } from '../wbTabs';
import { wbLinesQuery, wbRowKey } from './lineRules';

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
  /** Turns when lines on the screen may have become others. */
  const [round, setRound] = useState(0);
  const [lines, setLines] = useState<ReadonlyMap<string, WbLines>>(new Map());
  const [open, setOpen] = useState<{ place: string; key: string } | null>(null);

  // What lines are valid for; those of a claims file don't depend on the page that it was found on.
  const claimsScope = JSON.stringify([round, auth.login, auth.password, dateFrom, dateTo, boxId, q]);
  const place = JSON.stringify([claimsScope, tab, page, pageSize, inboundSort, inventoryNumber]);
  const scope = tab === 'claims' ? claimsScope : place;
  const idOf = (key: string) => `${scope}\u001f${key}`;

  const hasRow = open !== null && items.some((row) => wbRowKey(tab, row) === open.key);
  // Also a row that comes back later stays closed.
  if (open && (open.place !== place || (!loading && !hasRow))) setOpen(null);
  const openKey = open && open.place === place && hasRow ? open.key : null;

  const running = useRef(new Set<string>());
  const load = async (row: WireRecord, key: string) => {
    const id = idOf(key);
    if (lines.get(id)?.items || running.current.has(id)) return;
    running.current.add(id);
    const keep = (loaded: WbLines) => setLines((old) => new Map(old).set(id, loaded));
    keep({});
    try {
      keep({ items: rowsOf(await getWbJson(auth, tab, wbLinesQuery(tab, row, filters))) });
    } catch (failure) {
      keep({ error: failureText(failure) });
    }
    running.current.delete(id);
  };

  const toggle = (row: WireRecord) => {
    const key = wbRowKey(tab, row);
    if (key === null) return;
    if (key === openKey) {
      setOpen(null);
      return;
    }
    setOpen({ place, key });
    void load(row, key);
  };

  // Somebody looked for one inventory and found it.
  const openOnlyOne = useEffectEvent(() => {
    const [row] = items;
    if (tab === 'inbound' && row && items.length === 1 && (q || boxId || inventoryNumber).trim() && !openKey)
      toggle(row);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: every answer opens its only row once
  useEffect(() => {
    if (!loading) openOnlyOne();
  }, [loading, items]);

  return {
    openKey,
    toggle,
    retry: (row: WireRecord) => void load(row, wbRowKey(tab, row) ?? ''),
    linesOf: (row: WireRecord): WbLines => lines.get(idOf(wbRowKey(tab, row) ?? '')) ?? {},
    /** After an import or a deletion. */
    forget: () => {
      setRound((old) => old + 1);
      setLines(new Map());
    },
  };
}
