/*
 * Shows the filters of the claims list: the status for everyone, and the customer in service mode
 * only. Neither choice is kept here; the selected values and their setters come from the catalog,
 * and menu supplies further props for each filter by its key.
 */
import { CLAIM_STATUS_LABELS, CLAIM_STATUSES } from '@/lib/claims/claimModel';
import { ChoiceFilter } from '@/ui/filters/ChoiceFilter';
import { CustomerFilter } from '../CustomerFilter';
import type { TabFiltersFrame } from '../toolbar/menu';
import type { ClaimsCatalog } from './useClaimsCatalog';

type ClaimsFiltersProps = TabFiltersFrame &
  Pick<
    ClaimsCatalog,
    | 'claimsStatusFilter'
    | 'setClaimsStatusFilter'
    | 'claimsCustomerFilter'
    | 'setClaimsCustomerFilter'
    | 'uniqueClaimsCustomers'
  >;

/**
 * Built once, when the module loads, in the order of CLAIM_STATUSES. The value that stands for no
 * filter, 'all', is given to the filter separately.
 */
const STATUS_OPTIONS = CLAIM_STATUSES.map((value) => ({ value, label: CLAIM_STATUS_LABELS[value] }));

export function ClaimsFilters({ menu, effectiveServiceMode, ...filters }: ClaimsFiltersProps) {
  return (
    <>
      {effectiveServiceMode && (
        <CustomerFilter
          {...menu('claimsCustomer')}
          customers={filters.uniqueClaimsCustomers}
          selected={filters.claimsCustomerFilter}
          onChange={filters.setClaimsCustomerFilter}
        />
      )}
      <ChoiceFilter
        {...menu('claimsStatus')}
        label="Статус"
        options={STATUS_OPTIONS}
        selected={filters.claimsStatusFilter}
        none="all"
        onChange={filters.setClaimsStatusFilter}
      />
    </>
  );
}
