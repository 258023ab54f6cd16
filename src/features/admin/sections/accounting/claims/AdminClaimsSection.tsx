import { NativeSelect } from '@mantine/core';
import { formatPrice } from '@/lib/calculator/price';
import { CLAIM_STATUS_LABELS, type ClaimStatus } from '@/lib/claims/claimModel';
import { AppBadge } from '@/ui/AppBadge';
import { SearchInput } from '@/ui/forms/SearchInput';
import { ListStateView } from '@/ui/lists/ListStateView';
import { StatTile } from '@/ui/StatTile';
import { BusyButton } from '../../../controls/BusyButton';
import { ChoiceRow } from '../../../controls/ChoiceRow';
import { ConsoleCard } from '../../../controls/ConsoleCard';
import type { ReportError } from '../../../sectionTypes';
import type { EmployeeDirectory } from '../../../staff/useEmployeeDirectory';
import { AdminClaimsTable } from './AdminClaimsTable';
import type { AdminClaimsChartPoint, AdminClaimsKpi } from './adminClaimsApi';
import { ClaimCardModal } from './ClaimCardModal';
import styles from './claims.module.css';
import { useAdminClaims } from './useAdminClaims';

interface AdminClaimsSectionProps {
  adminToken: string;
  isSuperAdmin: boolean;
  onError: ReportError;
  employeeDir: EmployeeDirectory;
  variant: 'accounting';
}

const VIEWS = [
  { value: 'new', label: 'Новые' },
  { value: 'in_progress', label: 'В работе' },
  { value: 'all', label: 'Все' },
] as const;

const FILTERED_STATUSES: readonly ClaimStatus[] = [
  'new',
  'under_review',
  'waiting_docs',
  'in_progress',
  'awaiting_leader',
  'sent_to_accounting',
  'approved',
  'paid',
  'offset',
  'rejected',
];
const STATUS_OPTIONS = [
  { value: '', label: 'Все статусы' },
  ...FILTERED_STATUSES.map((status) => ({ value: status, label: CLAIM_STATUS_LABELS[status] })),
];

/** Where the claims of all customers are looked through, answered and settled. */
export function AdminClaimsSection(props: AdminClaimsSectionProps) {
  const desk = useAdminClaims(props);
  const { adminClaims: claims, adminClaimsLoading: loading, adminClaimDetailId: openId } = desk;
  const { adminClaimsKpi: kpi, adminClaimsChart: chart } = desk;
  // They keep their room, so that the filters below don't move.
  const isFirstLoad = loading && desk.adminClaimsAskedAt === 0;
  return (
    <ConsoleCard
      title="Претензии (финансовый контур)"
      actions={
        <ChoiceRow
          label="Какие претензии"
          options={VIEWS}
          value={desk.adminClaimsView}
          onChange={desk.setAdminClaimsView}
        />
      }
    >
      {(kpi || isFirstLoad) && <KeyFigures kpi={kpi} />}
      {(chart.length > 0 || isFirstLoad) && <Dynamics points={chart} />}
      <ClaimsFilters desk={desk} />
      <div>
        <ListStateView
          loading={loading}
          loadingText="Загрузка претензий..."
          error={desk.adminClaimsError}
          onRetry={desk.reloadAdminClaims}
          emptyText="Претензий не найдено"
          hasRows={claims.length > 0}
        />
        {claims.length > 0 && (
          <div className={styles.rows} data-stale={loading}>
            <AdminClaimsTable
              claims={claims}
              isClaimUpdating={desk.isClaimUpdating}
              updateAdminClaimStatus={desk.updateAdminClaimStatus}
              deleteAdminClaim={desk.deleteAdminClaim}
              onOpen={desk.openAdminClaim}
            />
          </div>
        )}
      </div>
      {openId !== null && (
        <ClaimCardModal
          key={openId}
          adminToken={props.adminToken}
          claimId={openId}
          isUpdating={desk.isClaimUpdating(openId)}
          failure={desk.adminClaimFailure}
          updateAdminClaimStatus={desk.updateAdminClaimStatus}
          onDelete={() => void desk.deleteAdminClaim(openId)}
          onClose={desk.closeAdminClaim}
        />
      )}
    </ConsoleCard>
  );
}

function KeyFigures({ kpi }: { kpi: AdminClaimsKpi | null }) {
  const overdue = kpi?.overdueCount ?? 0;
  return (
    <div className={styles.figures}>
      <StatTile label="Активные:" value={kpi?.activeCount ?? '—'} />
      <StatTile label="Просроченные:" value={kpi ? overdue : '—'} accent={overdue > 0 ? 'danger' : undefined} />
      <StatTile label="Сумма требований:" value={kpi ? formatPrice(kpi.requestedSum) : '—'} />
      <StatTile label="Сумма одобренных:" value={kpi ? formatPrice(kpi.approvedSum) : '—'} />
    </div>
  );
}

const SHOWN_DAYS = 14;

/** How many claims came on the latest days. */
function Dynamics({ points }: { points: readonly AdminClaimsChartPoint[] }) {
  return (
    <div className={styles.dynamics}>
      <h3>Динамика за 30 дней</h3>
      <ul>
        {points.slice(-SHOWN_DAYS).map(({ day, count }) => (
          <li key={day}>
            <AppBadge>
              {day.slice(5)}: {count}
            </AppBadge>
          </li>
        ))}
      </ul>
    </div>
  );
}

function ClaimsFilters({ desk }: { desk: ReturnType<typeof useAdminClaims> }) {
  return (
    <div className={styles.filters}>
      <SearchInput
        className={styles.search}
        label="Поиск претензий"
        placeholder="Поиск: номер претензии / перевозка / заказчик"
        value={desk.adminClaimsSearch}
        onChange={desk.setAdminClaimsSearch}
      />
      <NativeSelect
        className={styles.status}
        aria-label="Статус"
        data={STATUS_OPTIONS}
        value={desk.adminClaimsStatusFilter}
        onChange={(event) => desk.setAdminClaimsStatusFilter(event.currentTarget.value)}
      />
      <BusyButton variant="default" busy={desk.adminClaimsLoading} onClick={desk.reloadAdminClaims}>
        Обновить
      </BusyButton>
    </div>
  );
}
