import { askUser } from '@/lib/browser/ask';
import { useIsMobile } from '@/lib/browser/media';
import { formatPrice } from '@/lib/calculator/price';
import { AppBadge } from '@/ui/AppBadge';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { ActionsInSight, RowActions } from '../../../controls/RowActions';
import type { AdminClaim } from './adminClaimsApi';
import { claimListTone, claimStatusLabel } from './claimLooks';
import styles from './claims.module.css';
import type { UpdateClaimStatus } from './useClaimActions';

interface AdminClaimsTableProps {
  claims: readonly AdminClaim[];
  isClaimUpdating: (claimId: number) => boolean;
  updateAdminClaimStatus: UpdateClaimStatus;
  deleteAdminClaim: (claimId: number) => Promise<void>;
  onOpen: (claimId: number) => void;
}

const LONG_IN_WORK = 10;
const keyOf = ({ id }: AdminClaim) => String(id);

const FACTS: readonly Column<AdminClaim>[] = [
  {
    key: 'number',
    title: 'Претензия',
    width: 5.5,
    // The button is for the keyboard; its click is the row's.
    cell: ({ claimNumber, id }) => (
      <button type="button" className={styles.opener}>
        {claimNumber || `#${id}`}
      </button>
    ),
  },
  {
    key: 'customer',
    title: 'Заказчик',
    width: 9,
    grow: 15,
    cell: ({ customerCompanyName, customerInn }) => customerCompanyName || customerInn || '—',
  },
  { key: 'cargo', title: 'Перевозка', width: 6.5, cell: ({ cargoNumber }) => cargoNumber || '—' },
  {
    key: 'amount',
    title: 'Сумма',
    width: 7,
    figures: true,
    cell: ({ approvedAmount, requestedAmount }) => {
      const amount = approvedAmount ?? requestedAmount;
      return amount === null ? '—' : <strong>{formatPrice(amount)}</strong>;
    },
  },
  {
    key: 'status',
    title: 'Статус',
    width: 13.25,
    grow: 8,
    cell: ({ status }) => <AppBadge tone={claimListTone(status)}>{claimStatusLabel(status)}</AppBadge>,
  },
  {
    key: 'days',
    title: 'Дней',
    width: 3.5,
    figures: true,
    cell: ({ daysInWork }) => daysInWork,
    cellProps: ({ daysInWork }) => ({ 'data-late': daysInWork > LONG_IN_WORK }),
  },
];

export function AdminClaimsTable({ claims, onOpen, ...actions }: AdminClaimsTableProps) {
  const isMobile = useIsMobile();
  const columns: readonly Column<AdminClaim>[] = [
    ...FACTS,
    {
      key: 'actions',
      title: 'Действия',
      // All four buttons in one line where there is room, else in two.
      width: 10.75,
      grow: 17.5,
      cell: (claim) => <ClaimActions claim={claim} {...actions} />,
      // What is pressed here does not open the claim.
      cellProps: () => ({ onClick: (event) => event.stopPropagation() }),
    },
  ];
  return (
    <ActionsInSight>
      <DataTable
        label="Претензии"
        columns={columns}
        rows={claims}
        keyOf={keyOf}
        box={isMobile ? undefined : '360px'}
        onPress={({ id }) => onOpen(id)}
        pressHint="Открыть претензию"
      />
    </ActionsInSight>
  );
}

const PAYABLE = ['approved', 'sent_to_accounting'];
const REFUSED_OR_SETTLED = ['rejected', 'paid', 'offset'];

type ClaimActionsProps = Omit<AdminClaimsTableProps, 'claims' | 'onOpen'> & { claim: AdminClaim };

function ClaimActions({ claim, isClaimUpdating, updateAdminClaimStatus, deleteAdminClaim }: ClaimActionsProps) {
  const { id, status } = claim;
  const disabled = isClaimUpdating(id);
  const settle = (as: 'paid' | 'offset') => () =>
    void updateAdminClaimStatus(id, as, claim.approvedAmount ?? undefined);
  return (
    <RowActions busy={disabled}>
      {PAYABLE.includes(status) && (
        <>
          <button type="button" data-tone="success" disabled={disabled} onClick={settle('paid')}>
            Оплачено
          </button>
          <button type="button" data-tone="info" disabled={disabled} onClick={settle('offset')}>
            Зачтено
          </button>
        </>
      )}
      {!REFUSED_OR_SETTLED.includes(status) && (
        <button
          type="button"
          data-tone="danger"
          disabled={disabled}
          onClick={() => {
            if (askUser('Отказать по претензии? Заказчик получит уведомление.')) {
              void updateAdminClaimStatus(id, 'rejected', 0);
            }
          }}
        >
          Отказ
        </button>
      )}
      <button type="button" disabled={disabled} onClick={() => void deleteAdminClaim(id)}>
        Удалить
      </button>
    </RowActions>
  );
}
