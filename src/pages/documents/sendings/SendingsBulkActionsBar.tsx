import { Button, Loader } from '@mantine/core';
import { useRef } from 'react';
import { FilterDropdownPortal } from '@/ui/filters/FilterDropdownPortal';
import { FilterMenu, FilterMenuItem } from '@/ui/filters/FilterMenu';
import { JobMessage, PlanDateMenu } from './PlanDateMenu';
import { EOR_MARKS } from './SendingMarks';
import styles from './sendings.module.css';
import { EOR_STATUSES } from './sendingsClient';
import type { SendingRights, SendingsBulkActions } from './useSendingsBulkActions';

interface SendingsBulkActionsBarProps extends SendingRights {
  actions: SendingsBulkActions;
}

/** What can be done with the selected sendings. Shows nothing to people who may do none of it. */
export function SendingsBulkActionsBar(props: SendingsBulkActionsBarProps) {
  const { actions, canEditEor, canEditPlanDate, canRunSanctionsCheck } = props;
  const { selectedVisibleSendingCount: count, bulkPlanDate, bulkEorMenuOpen, setBulkEorMenuOpen } = actions;
  const eorTrigger = useRef<HTMLButtonElement>(null);
  if (!canEditPlanDate && !canRunSanctionsCheck) return null;
  return (
    <div className={`q-card ${styles.bulk}`}>
      <div className={styles.bulkRow}>
        <span>
          Выбрано отправок: <b>{count}</b>
        </span>
        {canEditEor && (
          <>
            <Button
              ref={eorTrigger}
              variant="default"
              size="sm"
              leftSection={bulkPlanDate.isBusy && <Loader size="1rem" color="currentColor" />}
              disabled={count === 0 || bulkPlanDate.isBusy}
              aria-haspopup="menu"
              aria-expanded={bulkEorMenuOpen}
              onClick={() => setBulkEorMenuOpen(!bulkEorMenuOpen)}
            >
              EOR
            </Button>
            <FilterDropdownPortal
              triggerRef={eorTrigger}
              isOpen={bulkEorMenuOpen}
              onClose={() => setBulkEorMenuOpen(false)}
            >
              <FilterMenu label="EOR">
                {EOR_STATUSES.map((status) => (
                  <FilterMenuItem
                    key={status}
                    // The focus goes back to the button from here, so it must not get lost.
                    aria-disabled={bulkPlanDate.isBusy}
                    data-one-press
                    onClick={() => actions.applyBulkEorStatus(status)}
                  >
                    {EOR_MARKS[status].label}
                  </FilterMenuItem>
                ))}
              </FilterMenu>
            </FilterDropdownPortal>
          </>
        )}
        {canEditPlanDate && (
          <PlanDateMenu job={bulkPlanDate} disabled={count === 0} onApply={() => void actions.applyBulkPlanDate()} />
        )}
        {canRunSanctionsCheck && (
          <Button
            variant="default"
            size="sm"
            disabled={count === 0}
            data-one-press
            onClick={actions.applyBulkSanctionsCheck}
          >
            Санкции
          </Button>
        )}
      </div>
      <JobMessage job={bulkPlanDate} />
    </div>
  );
}
