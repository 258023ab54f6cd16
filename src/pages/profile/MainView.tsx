/*
 * Builds the profile's first screen: whose account it is, the rows that open the other views, and
 * the state of the legal documents. Most rows come from PROFILE_VIEWS by group, while Wildberries
 * and the two documents are written out here and open through handlers of their own rather than
 * onOpenView. The state of the documents is loaded inside their own group, so a failure there is
 * reported in that group and leaves the other rows in place.
 */
import { IconFileCheck, IconShoppingBag } from '@tabler/icons-react';
import { activeCompanyInn } from '@/lib/accounts/accountRules';
import { rightsOfUser } from '@/lib/accounts/permissionRules';
import type { Account } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { isoDate } from '@/lib/dates/calendar';
import { getDateInfo } from '@/lib/dates/format';
import { type AcceptedVersion, fetchLegalStatus } from '@/lib/legal/legalClient';
import { readInstantMs } from '@/lib/wire/instants';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { PageBody, PageHead } from '@/ui/PageHead';
import { accountName } from './accountTexts';
import styles from './profile.module.css';
import { PROFILE_VIEWS } from './profileViews';
import { LinkRow, RowGroup, ViewRows } from './rows';
import type { ProfileViewKey, RowGroupName } from './viewTypes';

interface MainViewProps {
  account: Account;
  onOpenView: (view: ProfileViewKey) => void;
  onOpenOffer: () => void;
  onOpenPersonalConsent: () => void;
  onOpenWildberries: () => void;
}

export function MainView({ account, onOpenView, ...actions }: MainViewProps) {
  const rights = rightsOfUser(account);
  // Views are picked by the group's name, the same text that stands in the title of the group
  // around them.
  const rowsOf = (group: RowGroupName) => (
    <ViewRows views={PROFILE_VIEWS} group={group} account={account} onOpenView={onOpenView} />
  );
  return (
    <>
      <PageHead title="Профиль" />
      <PageBody>
        <div className={styles.columns}>
          <RowGroup title="Аккаунт">
            <Owner account={account} />
            {rowsOf('Аккаунт')}
          </RowGroup>
          <RowGroup title="Перевозки">
            {rowsOf('Перевозки')}
            {(rights.wb || rights.wb_admin) && (
              <LinkRow
                icon={IconShoppingBag}
                title="Wildberries"
                state="Поставки на маркетплейс"
                onPress={actions.onOpenWildberries}
              />
            )}
          </RowGroup>
          <LegalRows account={account} {...actions} />
          <RowGroup title="Приложение">{rowsOf('Приложение')}</RowGroup>
        </div>
      </PageBody>
    </>
  );
}

/**
 * Without an active INN the second line shows the login alone.
 */
function Owner({ account }: { account: Account }) {
  const inn = activeCompanyInn(account, null);
  return (
    <div className={styles.owner}>
      <p className={styles.company}>{accountName(account)}</p>
      <p className={styles.state}>
        {inn && <span>ИНН {inn}</span>}
        <span>{account.login}</span>
      </p>
    </div>
  );
}

type LegalRowsProps = Pick<MainViewProps, 'account' | 'onOpenOffer' | 'onOpenPersonalConsent'>;

function LegalRows({ account: { login, password }, onOpenOffer, onOpenPersonalConsent }: LegalRowsProps) {
  // Loads again when the login or the password changes, as both go into the request.
  const { data, loading, error, reload } = useLatestLoad(() => fetchLegalStatus(login, password), [login, password]);
  // A failed load must not look like a missing acceptance: on error the row has no state text and
  // the alert below explains, while a loaded answer without this document becomes null and so
  // reads as not recorded.
  const stateOf = (document: 'offer' | 'consent') => {
    if (loading) return 'Загрузка…';
    return error ? undefined : acceptanceText(data?.accepted[document] ?? null);
  };
  return (
    <RowGroup title="Документы">
      <LinkRow icon={IconFileCheck} title="Публичная оферта" state={stateOf('offer')} onPress={onOpenOffer} />
      <LinkRow
        icon={IconFileCheck}
        title="Согласие на обработку персональных данных"
        state={stateOf('consent')}
        onPress={onOpenPersonalConsent}
      />
      {error && <InlineErrorAlert message={error} onRetry={reload} />}
    </RowGroup>
  );
}

function acceptanceText(accepted: AcceptedVersion | null): string {
  if (!accepted) return 'Принятие не зафиксировано';
  const { accepted_at, version_label } = accepted;
  // A time that can't be read gives null, and then the text from the back end is shown as it came
  // instead of an invalid date.
  const moment = readInstantMs(accepted_at);
  const day = moment === null ? accepted_at : getDateInfo(isoDate(new Date(moment))).text;
  return `Принято ${day}${version_label && `, ред. ${version_label}`}`;
}
