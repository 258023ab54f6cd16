import type { ReactNode } from 'react';
import type { WireRecord } from '@/lib/wire/record';
import { EmptyNote } from '@/ui/EmptyNote';
import { ListStateView } from '@/ui/lists/ListStateView';
import { KeptPlace, SteadyReading } from '@/ui/lists/listPlace';
import { cargoModeSwitchMotion, useModeSwitch } from '@/ui/motion';
import type { DocumentTabProps } from './documentTabs';

type DocumentListView = 'cards' | 'grouped' | 'flat';

/** Another list by which a filter may choose the papers. */
export interface SideList {
  name: 'cargo' | 'invoices' | 'partners';
  loading: boolean;
  error: string | null;
  onRetry: () => unknown;
  /** A chosen filter asks it: without it there is no telling which papers match. */
  decides: boolean;
}

interface DocumentListProps
  extends Pick<DocumentTabProps, 'tableModeEffective' | 'tableModeFlatDirect' | 'docsMotionEnabled' | 'place'> {
  /** As they were loaded, and what the filters leave of them. */
  loadedRows: readonly WireRecord[];
  rows: readonly WireRecord[];
  loading: boolean;
  error: string | null;
  /** The rows are those of the former period. */
  stale: boolean;
  onRetry: () => unknown;
  loadingText: string;
  emptyTitle: string;
  sideLists: readonly SideList[];
  /** Draws the rows. */
  children: (view: DocumentListView) => ReactNode;
}

/** The papers of a tab as cards or tables, with what is to be said while there are none. */
export function DocumentList(props: DocumentListProps) {
  const { rows, error, stale, sideLists, tableModeEffective, docsMotionEnabled, place, children } = props;
  const deciding = sideLists.filter((list) => list.decides);
  const loading = props.loading || deciding.some((list) => list.loading);
  const view = tableModeEffective ? (props.tableModeFlatDirect ? 'flat' : 'grouped') : 'cards';
  const isHidden = loading || (error !== null && stale) || rows.length === 0;
  const { shown, leaving } = useModeSwitch<DocumentListView>(isHidden ? null : view, docsMotionEnabled);
  const isKnown = deciding.every((list) => list.error === null);
  return (
    <>
      <SteadyReading place={place} rows={props.loadedRows} error={error} />
      {error === null &&
        sideLists.map(
          (list) =>
            list.error !== null && (
              <ListStateView key={list.name} loading={false} error={list.error} onRetry={list.onRetry} emptyText="" />
            ),
        )}
      <ListStateView
        loading={loading}
        error={error}
        onRetry={props.onRetry}
        hasRows={shown !== null}
        coming={tableModeEffective ? 'rows' : 'cards'}
        loadingText={props.loadingText}
        emptyText={
          isKnown && <EmptyNote title={props.emptyTitle} hint="Попробуйте изменить период или сбросить фильтры" />
        }
      />
      {shown && (
        <div key={shown} {...(docsMotionEnabled && cargoModeSwitchMotion)} data-leaving={leaving}>
          <KeptPlace place={place} />
          {children(shown)}
        </div>
      )}
    </>
  );
}

/** The cargo list as a side list; its failure always shows, for state and route are missing, too. */
export function cargoSideList({ cargo }: Pick<DocumentTabProps, 'cargo'>, hangsOnCargo: boolean): SideList {
  return {
    name: 'cargo',
    loading: cargo.perevozkiLoading,
    error: cargo.perevozkiError,
    onRetry: cargo.onRetryPerevozki,
    decides: hangsOnCargo,
  };
}
