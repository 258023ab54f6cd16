/*
 * Shows the advertising placements as a list in which a status can be changed and an entry
 * deleted, with the form for a new one above it. The parent loads the list and owns the one
 * removal action; the rows receive both, report through the list and reload it after a deletion.
 * Status changes go through a separate hook for each row, so they do not wait for a removal.
 */
import { NativeSelect } from '@mantine/core';
import { IconX } from '@tabler/icons-react';
import { type Action, useAction } from '@/lib/async/useAction';
import { askUser } from '@/lib/browser/ask';
import { ruNumber } from '@/lib/format/numbers';
import { IconButton } from '@/ui/IconButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { useFocusAfter } from '../../controls/useFocusAfter';
import styles from './AdPlacements.module.css';
import { MediaStatus } from './MediaStatus';
import { type AdPlacement, deleteAdPlacement, fetchAdPlacements, updateAdPlacement } from './mediaApi';
import { NewPlacementForm } from './NewPlacementForm';
import { AD_PLACEMENT_STATUSES, AD_PLACEMENT_TYPES } from './placementWords';
import { type MediaList, useMediaList, useRowChoice } from './useMediaList';

interface AdPlacementsProps {
  adminToken: string;
}

export function AdPlacements({ adminToken }: AdPlacementsProps) {
  const list = useMediaList(adminToken, fetchAdPlacements);
  // One action for the whole list: while a deletion runs, the delete buttons of all rows are
  // disabled.
  const removal = useAction(list.say);
  const isRemoving = removal.busyKey !== null;
  // The pressed button disappears with its row, so the focus goes to the list itself. That is why
  // the list has tabIndex -1, and why it is drawn even when it has no rows left.
  const rows = useFocusAfter<HTMLUListElement>(isRemoving, list.loading);
  return (
    <div className={styles.placements}>
      <MediaStatus {...list} />
      <NewPlacementForm adminToken={adminToken} list={list} />
      {list.data && (
        <ConsoleCard title="Размещения и интеграции">
          {list.data.length === 0 && <p>Записей пока нет.</p>}
          <ul ref={rows} tabIndex={-1} className={styles.list}>
            {list.data.map((placement) => (
              <AdPlacementRow
                key={placement.id}
                placement={placement}
                adminToken={adminToken}
                list={list}
                removal={removal}
              />
            ))}
          </ul>
        </ConsoleCard>
      )}
    </div>
  );
}

interface AdPlacementRowProps extends AdPlacementsProps {
  placement: AdPlacement;
  list: MediaList;
  removal: Action;
}

function AdPlacementRow({ placement, adminToken, list, removal }: AdPlacementRowProps) {
  const { id, placement_type, partner_name, platform, description, cost_amount, cost_currency, start_date } = placement;
  const [status, setStatus] = useRowChoice(list, placement, placement.status, (chosen) =>
    updateAdPlacement(adminToken, { id, status: chosen }),
  );
  // A "no" ends the action before anything is touched, an earlier message included. If the
  // deletion is rejected, the reload is skipped and the row stays.
  const remove = () =>
    removal.run('delete', async () => {
      if (!askUser('Удалить запись?')) return;
      list.say(null);
      await deleteAdPlacement(adminToken, id);
      list.reload();
    });
  // Empty facts are filtered out below, so an amount of null or 0 leaves no gap between the dots,
  // while a missing platform keeps its place as a dash. The status is the chosen one, in step with
  // the select.
  const facts = [
    platform || '—',
    AD_PLACEMENT_STATUSES.get(status) ?? status,
    cost_amount ? `${ruNumber(cost_amount, 2)}\u00a0${cost_currency}` : '',
    start_date.slice(0, 10),
  ];
  // The options are built from the stored status, not the chosen one: an unknown stored status can
  // still be picked again after another was chosen.
  return (
    <li>
      <div className={styles.facts}>
        <b>
          {AD_PLACEMENT_TYPES.get(placement_type) ?? placement_type} · {partner_name}
        </b>
        <span>{facts.filter(Boolean).join(' · ')}</span>
        {description && <p>{description}</p>}
      </div>
      <NativeSelect
        aria-label={`Статус: ${partner_name}`}
        data={statusOptions(placement.status)}
        value={status}
        onChange={(event) => void setStatus(event.currentTarget.value)}
      />
      <IconButton
        title={`Удалить: ${partner_name}`}
        disabled={removal.busyKey !== null}
        data-one-press
        onClick={() => void remove()}
      >
        <IconX size={20} stroke={1.75} />
      </IconButton>
    </li>
  );
}

/** A status that nobody here knows stays the one that is shown as chosen. */
function statusOptions(stored: string) {
  const known = [...AD_PLACEMENT_STATUSES].map(([value, label]) => ({ value, label }));
  // If a stored 'on_hold' were not in the map, it would come first with itself as its label;
  // without it the select would hold a value that none of its options has.
  return AD_PLACEMENT_STATUSES.has(stored) ? known : [{ value: stored, label: stored }, ...known];
}
