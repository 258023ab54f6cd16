/*
 * Draws the buttons at the end of an expense request's row. Which ones appear depends on the
 * request's status and on whether the desk is that of accounting; changes of status, copying and
 * deletion go through the shared `desk`, while refusing and editing are left to the parent's
 * callbacks. The rarer actions sit in a menu behind "Ещё". While the desk lists the request as
 * busy, the buttons that change it are disabled.
 */
import { IconCheck, IconChevronDown, IconCopy, IconPencil, IconTrash } from '@tabler/icons-react';
import { useRef, useState } from 'react';
import { FilterDropdownPortal } from '@/ui/filters/FilterDropdownPortal';
import { FilterMenu, FilterMenuItem } from '@/ui/filters/FilterMenu';
import { RowActions } from '../../controls/RowActions';
import type { AdminExpense } from './adminExpenseApi';
import { canBeDecided } from './expenseStatuses';
import type { ExpenseDesk } from './useAdminExpenseRequests';

interface ExpenseActionsProps {
  request: AdminExpense;
  desk: ExpenseDesk;
  onReject: () => void;
  onEdit: () => void;
}

/** What can be done with a request where it stands now. */
export function ExpenseActions({ request, desk, onReject, onEdit }: ExpenseActionsProps) {
  const { isAccounting, updateExpenseStatus } = desk;
  const { status } = request;
  // Busy is kept by request id in the desk, so work on one request does not block the buttons of
  // the others.
  const isBusy = desk.busyRequests.has(request.id);
  // Either `false` or the button. It is made once here and placed in one of two spots: under the
  // row for accounting, among the other buttons for everyone else.
  const toPnl = desk.isMissingInPnl(request) && (
    <button type="button" data-tone="warning" onClick={() => desk.openPnlExpenseDirectory(request)}>
      Добавить в PnL
    </button>
  );
  // For accounting, an `approved` request offers both "Ожидает оплату" and "Оплачено", so the step
  // `sent` may be skipped; a `sent` one offers "Оплачено" alone. The other desk gets its two
  // decisions as long as `canBeDecided` allows them. The menu is there in every status.
  return (
    // It has room beside "Ещё", but not beside "Оплачено", too.
    <RowActions busy={isBusy} below={isAccounting && toPnl}>
      {!isAccounting && canBeDecided(status) && (
        <>
          <button
            type="button"
            data-tone="success"
            disabled={isBusy}
            onClick={() => void updateExpenseStatus(request, 'approved')}
          >
            Согласовать
          </button>
          <button type="button" data-tone="danger" disabled={isBusy} onClick={onReject}>
            Отказать
          </button>
        </>
      )}
      {isAccounting && status === 'approved' && (
        <button
          type="button"
          data-tone="info"
          disabled={isBusy}
          onClick={() => void updateExpenseStatus(request, 'sent')}
        >
          Ожидает оплату
        </button>
      )}
      {isAccounting && (status === 'approved' || status === 'sent') && (
        <button
          type="button"
          data-tone="success"
          disabled={isBusy}
          onClick={() => void updateExpenseStatus(request, 'paid')}
        >
          Оплачено
        </button>
      )}
      {!isAccounting && toPnl}
      <MoreActions request={request} desk={desk} isBusy={isBusy} onEdit={onEdit} />
    </RowActions>
  );
}

type MoreActionsProps = Pick<ExpenseActionsProps, 'request' | 'desk' | 'onEdit'> & { isBusy: boolean };

function MoreActions({ request, desk, isBusy, onEdit }: MoreActionsProps) {
  // The portal gets this ref to know which button the menu belongs to.
  const trigger = useRef<HTMLButtonElement>(null);
  const [isOpen, setOpen] = useState(false);
  // Set from the result of `copyRequest`, so the tick appears only if the copying succeeded.
  const [isCopied, setCopied] = useState(false);
  // Forgets the tick as well, so that the menu opens next time with "Копировать" again.
  const close = () => {
    setOpen(false);
    setCopied(false);
  };
  // Makes a click handler that closes the menu first and then acts, so the menu is not left open
  // over the edit dialog. Copying does not go through it: its item has to stay in sight to show
  // "Скопировано". It also stays enabled while the request is busy, unlike editing and deletion.
  const choose = (action: () => unknown) => () => {
    close();
    // The result is dropped: an action may return a promise, and nothing here waits for it.
    void action();
  };
  return (
    <>
      <button
        ref={trigger}
        type="button"
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onClick={() => (isOpen ? close() : setOpen(true))}
      >
        Ещё
        <IconChevronDown size={16} stroke={2} aria-hidden="true" />
      </button>
      <FilterDropdownPortal triggerRef={trigger} isOpen={isOpen} onClose={close}>
        <FilterMenu label="Ещё">
          <FilterMenuItem
            title="Копировать данные заявки"
            aria-label={isCopied ? 'Скопировано' : 'Копировать данные заявки'}
            onClick={async () => setCopied(await desk.copyRequest(request))}
          >
            {isCopied ? (
              <IconCheck size={16} stroke={2} aria-hidden="true" />
            ) : (
              <IconCopy size={16} stroke={2} aria-hidden="true" />
            )}
            {isCopied ? 'Скопировано' : 'Копировать'}
          </FilterMenuItem>
          <FilterMenuItem disabled={isBusy} onClick={choose(onEdit)}>
            <IconPencil size={16} stroke={2} aria-hidden="true" />
            Изменить
          </FilterMenuItem>
          <FilterMenuItem
            style={{ color: 'var(--q-danger-text)' }}
            disabled={isBusy}
            data-one-press
            onClick={choose(() => desk.deleteExpenseRequest(request))}
          >
            <IconTrash size={16} stroke={2} aria-hidden="true" />
            Удалить
          </FilterMenuItem>
        </FilterMenu>
      </FilterDropdownPortal>
    </>
  );
}
