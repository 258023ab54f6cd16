/*
 * Shows the saved versions of one tariff set, chosen from a list. The choice is kept as an id and
 * looked up in the current sets, which starts the load of the history. The result goes to a table
 * with a summary of each version, above which the active version is repeated. Everything here is
 * read-only.
 */
import { NativeSelect } from '@mantine/core';
import { useMemo, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { AppBadge } from '@/ui/AppBadge';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { Hint } from '../../../controls/Hint';
import styles from '../calculatorTariffs.module.css';
import { fetchTariffHistory } from '../tariffApi';
import type { TariffSet, TariffVersion } from '../tariffModel';
import { formatTariffDate, summarizeTariffVersion, tariffSetLabel } from '../tariffSummary';

const keyOf = ({ id }: TariffVersion) => String(id);

interface HistoryTabProps {
  token: string;
  sets: readonly TariffSet[];
}

/** Which versions of a set were saved, what they hold, and which one the calculator takes. */
export function HistoryTab({ token, sets }: HistoryTabProps) {
  // The select works with strings, so the id is kept as text and compared as text: a set with the
  // id 7 is chosen by '7'.
  const [setId, setSetId] = useState('');
  // Looked up on each render instead of being kept in state, so the tab follows the newest sets.
  // If the chosen set is no longer among them, this is undefined, nothing is fetched and the
  // result area disappears.
  const set = sets.find(({ id }) => String(id) === setId);
  // Whatever changes a tariff brings new sets.
  const load = useLatestLoad(set ? () => fetchTariffHistory(token, set.id) : null, [setId, sets], [setId]);
  return (
    <div className={styles.panel}>
      <Hint>
        Здесь видно, какие версии тарифов сохранялись и с какой даты они действуют. Выберите нужный раздел — список
        покажет изменения простым языком, без технических кодов.
      </Hint>
      <div className={styles.fields}>
        <NativeSelect
          label="Раздел тарифов"
          data={[
            { value: '', label: '— выберите раздел —' },
            ...sets.map((known) => ({ value: String(known.id), label: tariffSetLabel(known) })),
          ]}
          value={setId}
          onChange={(event) => setSetId(event.currentTarget.value)}
        />
      </div>
      {set && (
        <>
          <ListStateView
            loading={load.loading}
            loadingText="Загрузка истории…"
            error={load.error}
            hasRows={!!load.data?.history.length}
            emptyText={`Для «${tariffSetLabel(set)}» пока нет сохранённых версий.`}
            onRetry={load.reload}
          />
          {load.data && <VersionHistory set={set} {...load.data} />}
        </>
      )}
    </div>
  );
}

interface VersionHistoryProps {
  set: TariffSet;
  history: readonly TariffVersion[];
  /**
   * Null when no version is active. It comes separately from the history, so the block above the
   * table does not depend on the rows.
   */
  active: TariffVersion | null;
}

function VersionHistory({ set, history, active }: VersionHistoryProps) {
  // Undefined without an active version, in which case no row gets the badge or the mark.
  const activeId = active?.id;
  // The columns are rebuilt only when the set or the active version changes. Both are read inside
  // the cells, so both must stay in the dependency list, or the summaries and the badge would go
  // on using old values.
  const columns = useMemo(
    (): readonly Column<TariffVersion>[] => [
      {
        key: 'start',
        title: 'Действует с',
        width: 11,
        // Marks the cell with a data attribute under the same condition that shows the badge, so
        // the two agree.
        cellProps: ({ id }) => ({ 'data-in-force': id === activeId }),
        cell: ({ id, effective_from }) => (
          <>
            {formatTariffDate(effective_from)} {id === activeId && <AppBadge tone="success">сейчас</AppBadge>}
          </>
        ),
      },
      { key: 'author', title: 'Кто сохранил', width: 11, cell: ({ created_by }) => created_by || '—' },
      {
        key: 'content',
        title: 'Что в версии',
        width: 34,
        cell: ({ payload, comment }) => (
          <>
            <TariffVersionSummary set={set} payload={payload} />
            {comment && <p>Комментарий: {comment}</p>}
          </>
        ),
      },
    ],
    [set, activeId],
  );
  // The two parts are independent: an active version is shown even if the history is empty, and
  // the table is left out when there are no rows, where the list state above already gives its
  // empty text.
  return (
    <>
      {active && (
        <div className={styles.inForce}>
          <p>
            Сейчас действует версия от <b>{formatTariffDate(active.effective_from)}</b>
            {active.created_by && ` · сохранил ${active.created_by}`}
          </p>
          <TariffVersionSummary set={set} payload={active.payload} />
        </div>
      )}
      {history.length > 0 && (
        <div className={styles.history}>
          <DataTable label="Версии" columns={columns} rows={history} keyOf={keyOf} />
        </div>
      )}
    </>
  );
}

/**
 * Used both for the active version and for each table row, so the same payload reads the same in
 * both places. The set supplies the code and block that the summary needs to interpret the
 * payload.
 */
function TariffVersionSummary({ set, payload }: { set: TariffSet; payload: TariffVersion['payload'] }) {
  return (
    <ul className={styles.summary}>
      {summarizeTariffVersion(set.code, set.block, payload).map((line, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two lines may read the same, and none ever moves
        <li key={`${place} ${line}`}>{line}</li>
      ))}
    </ul>
  );
}
