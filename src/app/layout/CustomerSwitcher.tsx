/*
 * Names the active company on a button that opens a list across all saved accounts. Fetched rows
 * lose repeated names, then pass the search filter and the virtual list before they are drawn. A
 * choice goes the other way: the row's login leads to its account, which becomes the active one
 * and then takes over the chosen company. List, search text and open state live in `Switcher`, so
 * they outlast the closing of the menu.
 */
import { IconCheck, IconChevronDown } from '@tabler/icons-react';
import { useRef, useState } from 'react';
import { companyChanges, dedupeCompaniesByName } from '@/lib/accounts/accountRules';
import { type CompanyRow, fetchCompaniesForAccounts } from '@/lib/accounts/companyClient';
import { loginKey } from '@/lib/accounts/loginKey';
import type { Account } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { useOutsidePress, useWindowEvent } from '@/lib/browser/events';
import { stripCompanyForm } from '@/lib/format/names';
import { comparableText } from '@/lib/wire/searchText';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { useVirtualRows } from '@/ui/lists/useVirtualRows';
import styles from './CustomerSwitcher.module.css';

interface CustomerSwitcherProps {
  accounts: Account[];
  activeAccountId: string | null;
  onSwitchAccount: (id: string) => void;
  onUpdateAccount: (id: string, changes: Partial<Account>) => void;
}

/** The active company's name in the header, and the list of all companies of the saved accounts. */
export function CustomerSwitcher({ accounts, activeAccountId, ...actions }: CustomerSwitcherProps) {
  const account = accounts.find(({ id }) => id === activeAccountId);
  // Hooks can't be called conditionally, so the check stands outside `Switcher`, which can then
  // rely on an account. A null id or one that no saved account has shows nothing.
  return account ? <Switcher accounts={accounts} account={account} {...actions} /> : null;
}

type SwitcherProps = Omit<CustomerSwitcherProps, 'activeAccountId'> & { account: Account };

function Switcher({ accounts, account, onSwitchAccount, onUpdateAccount }: SwitcherProps) {
  const [open, setOpen] = useState(false);
  const [search, setSearch] = useState('');
  const anchor = useRef<HTMLDivElement>(null);
  const button = useRef<HTMLButtonElement>(null);
  useOutsidePress(anchor, () => setOpen(false), open);
  // Whoever goes on by key has left the list without a press.
  useWindowEvent('keyup', ({ target }) => {
    // After Tab the keyup arrives at the newly focused element, so its target tells where the
    // focus went; a keydown would still name the element that was left. The focus isn't brought
    // back to the button here, as the user has already moved on.
    if (target instanceof Node && !anchor.current?.contains(target)) setOpen(false);
  });
  /** The focus was in the list, which goes. */
  const closeFromWithin = () => {
    setOpen(false);
    button.current?.focus();
  };
  const { companies, loading, error, reload } = useCompanies(accounts, open);

  const login = loginKey(account.login);
  // The chosen company, else the first one of the account, else an empty string. With `||` an
  // empty inn is passed over as well, which `??` would keep.
  const inn = account.activeCustomerInn || account.customers?.[0]?.inn || '';
  // A row without an inn matches by login alone: login "x" with inn "" is current whatever inn the
  // account has. With an inn, both must agree.
  const current = companies.find((row) => row.login === login && (!row.inn || row.inn === inn));
  const companyName = account.customers?.find((company) => company.inn === inn)?.name || account.customer;
  // The names run from the loaded row through the saved account's data to a plain word. Until the
  // first opening has loaded rows, the button lives on the saved ones.
  const name = stripCompanyForm(current?.name || companyName || account.customers?.[0]?.name || 'Компания');

  const choose = (row: CompanyRow) => {
    const owner = accounts.find((saved) => loginKey(saved.login) === row.login);
    // The rows may be older than the accounts. If the owner has gone meanwhile, the press changes
    // nothing and the list stays open.
    if (!owner) return;
    onSwitchAccount(owner.id);
    // The change goes to the row's owner, which needn't be the account that was active before the
    // press. A row without an inn has no company to record, so it only switches the account.
    if (row.inn) onUpdateAccount(owner.id, companyChanges(owner, row));
    // Only a choice clears the search. After Escape or a press elsewhere the text stays, and the
    // next opening shows the same narrowed list.
    setSearch('');
    closeFromWithin();
  };

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: Escape closes the list wherever the focus is inside
    <div
      ref={anchor}
      className={styles.anchor}
      onKeyDown={(event) => {
        if (open && event.key === 'Escape') closeFromWithin();
      }}
    >
      <button
        ref={button}
        type="button"
        className={styles.company}
        title="Выбрать компанию"
        aria-label={`Компания: ${name}. Открыть список`}
        aria-expanded={open}
        onClick={() => setOpen(!open)}
      >
        <span>{name}</span>
        <IconChevronDown size={16} stroke={2} aria-hidden="true" />
      </button>
      {open && (
        <div className={styles.menu}>
          {companies.length > 0 && (
            <CompanyList
              companies={companies}
              current={current}
              search={search}
              onSearch={setSearch}
              onChoose={choose}
            />
          )}
          {/* Below the companies: above, whatever comes or goes would move them under the finger. */}
          {loading && <p>Загрузка…</p>}
          {error && (
            <InlineErrorAlert message={error} stale={companies.length > 0} retryText="Повторить" onRetry={reload} />
          )}
          {!loading && !error && companies.length === 0 && <p>Нет компаний</p>}
        </div>
      )}
    </div>
  );
}

interface CompanyListProps {
  companies: CompanyRow[];
  current?: CompanyRow;
  search: string;
  onSearch: (text: string) => void;
  onChoose: (row: CompanyRow) => void;
}

/**
 * The name has to be part of the key: rows of one login may all lack an inn, and then only
 * `x::Компания 1` and `x::Компания 2` tell them apart.
 */
const companyKey = ({ login, inn, name }: CompanyRow) => `${login}:${inn}:${name}`;
const USUAL_ROW_HEIGHT = 36;

/** Staff have thousands of companies: only those in sight are drawn. */
function CompanyList({ companies, current, search, onSearch, onChoose }: CompanyListProps) {
  // Search and names go through the same conversion, and names lose their company form first, as
  // they do when drawn. The login is searched as well, though no row shows it.
  const wanted = comparableText(search.trim());
  const found = companies.filter(
    (row) => comparableText(stripCompanyForm(row.name)).includes(wanted) || row.login.includes(wanted),
  );
  // The hook gets the rows after filtering, so index and set size count the matches. Margins and
  // padding take the place of rows that aren't drawn, which keeps the scroll height of the full
  // list.
  const { rows, spaceAfter, listRef, rowRef } = useVirtualRows<CompanyRow, HTMLButtonElement>({
    items: found,
    keyOf: companyKey,
    usualHeight: USUAL_ROW_HEIGHT,
  });
  return (
    <>
      <input
        type="search"
        placeholder="Поиск по названию…"
        aria-label="Поиск по названию компании"
        value={search}
        onChange={(event) => onSearch(event.currentTarget.value)}
      />
      {found.length === 0 && <p>Ничего не найдено</p>}
      <div role="listbox" aria-label="Список компаний" data-scroll-box className={styles.rows}>
        <div ref={listRef} role="presentation" style={{ paddingBottom: spaceAfter }}>
          {rows.map(({ item: row, index, key, spaceBefore }) => (
            <button
              key={key}
              ref={rowRef}
              type="button"
              role="option"
              data-index={index}
              aria-selected={row === current}
              aria-setsize={found.length}
              aria-posinset={index + 1}
              style={{ marginTop: spaceBefore }}
              onClick={() => onChoose(row)}
            >
              <span>{stripCompanyForm(row.name)}</span>
              {row === current && <IconCheck size={16} stroke={2} aria-hidden="true" />}
            </button>
          ))}
        </div>
      </div>
    </>
  );
}

/** Loads the companies each time the list opens; they stay for the name on the button. */
function useCompanies(accounts: Account[], open: boolean) {
  // Kept apart from the load's own data, so that the rows remain when the list closes and there is
  // nothing to load.
  const [companies, setCompanies] = useState<CompanyRow[]>([]);
  // A string compares by value, so a new array with the same logins and rights doesn't start
  // another load. An account "x" without the flag gives `x:false`, the same as with false. The
  // chosen company isn't part of it: picking one doesn't count as a change of owners.
  const owners = accounts.map(({ login, accessAllInns }) => `${login}:${accessAllInns === true}`).join('\n');
  const load = async () => dedupeCompaniesByName(await fetchCompaniesForAccounts(accounts));
  const { data, ...state } = useLatestLoad(open ? load : null, [open, owners]);
  // Setting state while rendering makes React render this component again at once, before its
  // children. The comparison ends that: the second time both are the same array. While a load has
  // no data yet, the former rows stay.
  if (data && data !== companies) setCompanies(data);
  return { companies, ...state };
}
