import { Button, Loader } from '@mantine/core';
import { useRef } from 'react';
import { FilterDropdownPortal } from '@/ui/filters/FilterDropdownPortal';
import { FilterMenu, FilterMenuItem } from '@/ui/filters/FilterMenu';
import { JobMessage, PlanDateMenu } from './PlanDateMenu';
import styles from './sendings.module.css';
import type { EorStatus } from './sendingsClient';
import type { SendingRights, SendingsBulkActions } from './useSendingsBulkActions';

/** Customs marks. */
export const EOR_STATUS_OPTIONS: readonly { value: EorStatus; label: string }[] = [
  { value: 'entry_allowed', label: 'Въезд разрешен' },
  { value: 'full_inspection', label: 'Полный досмотр' },
  { value: 'turnaround', label: 'Разворот' },
];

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
                {EOR_STATUS_OPTIONS.map(({ value, label }) => (
                  <FilterMenuItem
                    key={value}
                    // The focus goes back to the button from here, so it must not get lost.
                    aria-disabled={bulkPlanDate.isBusy}
                    data-one-press
                    onClick={() => actions.applyBulkEorStatus(value)}
                  >
                    {label}
                  </FilterMenuItem>
                ))}
              </FilterMenu>
            </FilterDropdownPortal>
          </>
        )}
        {canEditPlanDate && (
          <PlanDateMenu job={bulkPlanDate} disabled={count === 0} onApply={actions.applyBulkPlanDate} />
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
