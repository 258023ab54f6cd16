/*
 * Sums up shipments by state in a row of tiles and lists those of the chosen tile in a table
 * below. The items are sorted into tiles, the active key picks one, and its rows go to
 * DispatchTable. The chosen tile, the sorting and what is open are held here, above the table,
 * because the table is unmounted during a reload and remounted for another tile. Loading the data
 * is left to the caller, who passes the items, their state and a reload function.
 */
import { IconRefresh } from '@tabler/icons-react';
import { memo, useMemo, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { useWorkSchedules } from '@/lib/cargo/workSchedules';
import { SERVICE_REFRESH_EVENT } from '@/lib/filters/events';
import { useTableSort } from '@/lib/lists/useTableSort';
import { IconButton } from '../IconButton';
import { InlineErrorAlert } from '../InlineErrorAlert';
import { Spinner } from '../Spinner';
import { DispatchStatTile } from './DispatchStatTile';
import { DispatchTable, NOTHING_OPEN } from './DispatchTable';
import { type DispatchTileKey, dispatchTiles } from './dispatchRows';
import styles from './QuarnDispatchSummary.module.css';

/**
 * The component is memoised, so steady identities for the items and callbacks spare it needless
 * renders.
 */
export interface QuarnDispatchSummaryProps {
  /** The console has none: then no schedules and no histories are asked for. */
  auth: AuthRecord;
  useServiceRequest?: boolean;
  onOpenCargo: (number: string, row?: Perevozka) => void;
  perevozkiItems: readonly Perevozka[];
  perevozkiLoading: boolean;
  /** The rows are those of the former period. */
  perevozkiStale?: boolean;
  perevozkiError: string | null;
  /**
   * Has to return a promise, since its rejection is caught right at the call.
   */
  perevozkiMutate: () => Promise<unknown>;
  title?: string;
  subtitle?: string;
  showRefreshButton?: boolean;
  showSums?: boolean;
}

/** How many shipments are where, and those of one state as a table. */
export const QuarnDispatchSummary = memo(function QuarnDispatchSummary(props: QuarnDispatchSummaryProps) {
  const { auth, perevozkiItems: items, perevozkiLoading: loading, perevozkiStale: stale = false } = props;
  const { perevozkiError: error, perevozkiMutate: reload, showSums = true } = props;
  const [activeKey, setActiveKey] = useState<DispatchTileKey>('total');
  // Here, because a reload takes the table away for a moment.
  const [open, setOpen] = useState(NOTHING_OPEN);
  const sort = useTableSort<string>(null);
  // A new tile starts with nothing open and no sorting, as both belonged to the former rows. The
  // key on the table would not clear them, because they live here.
  const choose = (key: DispatchTileKey) => {
    // A press on the active tile changes nothing, so an opened customer is not lost.
    if (key === activeKey) return;
    setActiveKey(key);
    setOpen(NOTHING_OPEN);
    sort.change(null);
  };
  const tiles = useMemo(() => dispatchTiles(items), [items]);
  // Falls back to the first tile if none has the active key; with no tiles at all it is undefined
  // and the table is left out.
  const active = tiles.find(({ key }) => key === activeKey) ?? tiles[0];
  // The first tile's rows are used whichever tile is chosen, so changing tiles does not change
  // what the schedules are asked for. Without tiles the raw items stand in.
  const schedules = useWorkSchedules(auth, tiles[0]?.rows ?? items, true);

  const refresh = () => {
    // The rejection is swallowed to avoid an unhandled one; the message on screen comes from
    // perevozkiError. The event below goes out at once, without waiting for the reload to finish.
    void reload().catch(() => {});
    // The other open lists follow.
    window.dispatchEvent(new Event(SERVICE_REFRESH_EVENT));
  };

  // An error takes the place of the tiles and the table, even when there are rows. The spinner
  // appears while loading unless the rows are marked stale; in that case they stay in view and
  // carry the mark for styling.
  return (
    <div className={styles.summary}>
      {(props.title || props.subtitle || props.showRefreshButton) && (
        <div className={styles.head}>
          <div>
            {props.title && <h2>{props.title}</h2>}
            {props.subtitle && <p>{props.subtitle}</p>}
          </div>
          {props.showRefreshButton && (
            <IconButton title="Обновить данные" disabled={loading} onClick={refresh}>
              <IconRefresh size={20} stroke={1.75} className={loading ? styles.turning : undefined} />
            </IconButton>
          )}
        </div>
      )}
      {error ? (
        <InlineErrorAlert message={error} onRetry={() => void reload().catch(() => {})} />
      ) : loading && !stale ? (
        <Spinner height="small" />
      ) : (
        <div data-stale={stale} className={styles.content}>
          {/* biome-ignore lint/a11y/useSemanticElements: a fieldset is for forms */}
          <div className={styles.tiles} role="group" aria-label="Состояние перевозок">
            {tiles.map((tile) => (
              <DispatchStatTile
                key={tile.key}
                tile={tile}
                active={tile.key === activeKey}
                onChoose={() => choose(tile.key)}
                showSums={showSums}
              />
            ))}
          </div>
          {active && (
            <DispatchTable
              key={activeKey}
              rows={active.rows}
              sort={sort}
              open={open}
              setOpen={setOpen}
              schedules={schedules}
              auth={auth}
              useServiceRequest={props.useServiceRequest ?? false}
              showSums={showSums}
              onOpenCargo={props.onOpenCargo}
            />
          )}
        </div>
      )}
    </div>
  );
});
