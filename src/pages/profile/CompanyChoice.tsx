/*
 * Offers the companies of an account for choice and marks the active one. The list merges what the
 * account already holds with what the back end returns, then the search narrows it and at most 20
 * rows are drawn. A press changes nothing here by itself: companyChanges works out the new fields,
 * onChoose takes them up, and the mark moves once the account comes back with them.
 */
import { IconCheck } from '@tabler/icons-react';
import { useState } from 'react';
import { activeCompanyInn, companyChanges, dedupeCompaniesByInn } from '@/lib/accounts/accountRules';
import { fetchCompaniesOfAccount } from '@/lib/accounts/companyClient';
import type { Account, CustomerCompany } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { comparableText } from '@/lib/wire/searchText';
import { SearchInput } from '@/ui/forms/SearchInput';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import styles from './profile.module.css';
import { RowGroup, RowText } from './rows';

/** Staff may choose among thousands; more than this nobody reads through. */
const SHOWN_AT_ONCE = 20;

interface CompanyChoiceProps {
  account: Account;
  onChoose: (changes: Partial<Account>) => void;
}

/** The companies of one account, the active one marked. */
export function CompanyChoice({ account, onChoose }: CompanyChoiceProps) {
  const { customers = [] } = account;
  const { data, error, loading, reload } = useLatestLoad(() => fetchCompaniesOfAccount(account), [account.login]);
  const [search, setSearch] = useState('');
  const activeInn = activeCompanyInn(account, null);

  // No row may move under the finger: first what stands there before the answer comes, last what the own list gets with
  // each choice.
  const [atFirst] = useState(customers);
  // The order of the sources sets the order of the rows: with A and B on the account and C, B, A
  // in the answer, the rows stay A, B, C. Companies without an INN drop out, as the INN is the
  // row's key and decides the mark.
  const companies = dedupeCompaniesByInn<CustomerCompany>([...atFirst, ...(data ?? []), ...customers]).filter(
    ({ inn }) => inn,
  );
  const wanted = comparableText(search.trim());
  // An empty search finds everything, since every string includes the empty one.
  const found = companies.filter(({ name, inn }) => comparableText(name).includes(wanted) || inn.includes(wanted));
  const choose = (company: CustomerCompany) => onChoose(companyChanges(account, company));

  // The search field appears from 11 companies on. It depends on all companies rather than on
  // those found, so it can't vanish while somebody types.
  return (
    <RowGroup title="Компания">
      {companies.length > SHOWN_AT_ONCE / 2 && (
        <SearchInput
          className={styles.search}
          label="Поиск компании"
          placeholder="Название или ИНН"
          value={search}
          onChange={setSearch}
        />
      )}
      {found.slice(0, SHOWN_AT_ONCE).map((company) => (
        <button
          key={company.inn}
          type="button"
          className={styles.row}
          aria-current={company.inn === activeInn}
          onClick={() => choose(company)}
        >
          <RowText title={company.name || company.inn} state={`ИНН ${company.inn}`} />
          {company.inn === activeInn && <IconCheck size={20} stroke={2} aria-hidden="true" />}
        </button>
      ))}
      <p className={styles.note} role="status">
        {statusText({ loading, error, total: companies.length, found: found.length })}
      </p>
      {error && <InlineErrorAlert message={error} stale={companies.length > 0} onRetry={reload} />}
    </RowGroup>
  );
}

/**
 * A total of 0 has three meanings: still loading, failed (empty text, as the alert speaks for it)
 * and truly none. With 35 found the text says 20 of 35; with 1 to 20 found it is empty.
 */
function statusText({
  loading,
  error,
  total,
  found,
}: {
  loading: boolean;
  error: string | null;
  total: number;
  found: number;
}) {
  if (loading && total === 0) return 'Загрузка…';
  if (total === 0) return error ? '' : 'У этого логина нет компаний с ИНН.';
  if (found === 0) return 'Ничего не найдено';
  return found > SHOWN_AT_ONCE ? `Показаны ${SHOWN_AT_ONCE} из ${found}. Уточните поиск.` : '';
}
