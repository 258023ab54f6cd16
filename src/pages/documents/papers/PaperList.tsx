import { type DependencyList, type ReactNode, useMemo } from 'react';
import { FormError } from '@/ui/forms/FormError';
import { ListStateView } from '@/ui/lists/ListStateView';
import { useListPlace } from '@/ui/lists/listPlace';
import { cargoModeSwitchMotion, useModeSwitch } from '@/ui/motion';
import type { Column, ColumnSort } from '@/ui/tables/columns';
import { DataTable, type Opening } from '@/ui/tables/DataTable';
import { DocumentCardList } from '../cards/DocumentCardList';
import type { useDocFavorites } from '../useDocFavorites';
import { PaperDownload, type PaperFiles } from './PaperDownload';
import styles from './PaperList.module.css';

/** What the page hands to every tab whose rows are papers. */
export interface PaperSectionProps extends ReturnType<typeof useDocFavorites> {
  effectiveServiceMode: boolean;
  tableModeEffective: boolean;
  docsMotionEnabled: boolean;
}

interface PaperListProps<Paper> extends Pick<PaperSectionProps, 'tableModeEffective' | 'docsMotionEnabled'> {
  /** Name of the list for screen readers. */
  label: string;
  rows: readonly Paper[];
  /** By their `id`, if not given. */
  keyOf?: (paper: Paper) => string;
  loading: boolean;
  loadingText: string;
  error: string | null;
  onRetry: () => void;
  emptyText: ReactNode;
  columns: readonly Column<Paper>[];
  sort?: ColumnSort;
  /** The tab's own filters: other ones show the first results. */
  choices?: DependencyList;
  /** Rows of the table that open in place. */
  opening?: Opening<Paper>;
  /** The page has no room for the columns of the table: each row is a card of labelled values. */
  asCards?: boolean;
  /** For papers whose files can be downloaded: the table gets a column for them, the card the same button. */
  files?: PaperFiles<Paper>;
  /** Why the last thing that somebody did with a paper failed. */
  actionError?: string | null;
  card: (paper: Paper, download: ReactNode) => ReactNode;
}

const idOf = (paper: object) => ('id' in paper ? String(paper.id) : '');

/** Papers as a table or as cards, with what is to be said while there are none. */
export function PaperList<Paper extends object>(props: PaperListProps<Paper>) {
  const {
    label,
    rows,
    keyOf = idOf,
    sort,
    opening,
    choices = [],
    files,
    actionError,
    card,
    tableModeEffective,
    docsMotionEnabled,
  } = props;
  const columns = useMemo(
    () => (files ? [...props.columns, downloadColumn(files)] : props.columns),
    [props.columns, files],
  );
  const { listRef } = useListPlace(choices);
  const view = tableModeEffective ? 'table' : 'cards';
  const { shown, leaving } = useModeSwitch(rows.length > 0 ? view : null, docsMotionEnabled);
  return (
    <div ref={listRef}>
      {actionError && (
        <div className={styles.failure} data-above>
          <FormError>{actionError}</FormError>
        </div>
      )}
      <ListStateView
        loading={props.loading}
        loadingText={props.loadingText}
        error={props.error}
        onRetry={props.onRetry}
        emptyText={props.emptyText}
        hasRows={shown !== null}
        coming={tableModeEffective ? 'rows' : 'cards'}
      />
      {shown && (
        <div key={shown} {...(docsMotionEnabled && cargoModeSwitchMotion)} data-leaving={leaving}>
          {shown === 'table' ? (
            <DataTable
              label={label}
              columns={columns}
              rows={rows}
              keyOf={keyOf}
              sort={sort}
              opening={opening}
              cards={props.asCards}
            />
          ) : (
            <DocumentCardList items={rows} keyOf={keyOf}>
              {(paper) => card(paper, files && <PaperDownload paper={paper} files={files} />)}
            </DocumentCardList>
          )}
        </div>
      )}
      {files?.error && (
        <div className={styles.failure}>
          <FormError>{files.error}</FormError>
        </div>
      )}
    </div>
  );
}

function downloadColumn<Paper>(files: PaperFiles<Paper>): Column<Paper> {
  return {
    key: 'file',
    title: '',
    width: 7,
    grow: 0,
    figures: true,
    cell: (paper) => <PaperDownload paper={paper} files={files} />,
  };
}
