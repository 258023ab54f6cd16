/*
 * Lets the user switch between the accounts saved on this device, remove or add one, pick the
 * active company and choose in which roles a company's cargo is listed. The view keeps no state of
 * its own: presses go up through the handlers it is given, and the changed account comes back as
 * props. Company and role changes share one path, update, which writes to the account that is open
 * now, while removal works on whichever row was pressed.
 */
import { IconCheck, IconTrash, IconUserPlus } from '@tabler/icons-react';
import type { Account } from '@/lib/accounts/types';
import { askUser } from '@/lib/browser/ask';
import { IconButton } from '@/ui/IconButton';
import { accountName } from './accountTexts';
import { CompanyChoice } from './CompanyChoice';
import styles from './profile.module.css';
import { LinkRow, RowGroup, RowText, ToggleRow } from './rows';
import { ViewFrame } from './ViewFrame';
import type { ProfileViewProps } from './viewTypes';

/**
 * The const assertion keeps the keys as literal types, which lets account[key] be read as one of
 * Account's fields.
 */
const ROLES = [
  { key: 'roleCustomer', title: 'Заказчик' },
  { key: 'roleSender', title: 'Отправитель' },
  { key: 'roleReceiver', title: 'Получатель' },
] as const;

type CompaniesViewProps = Pick<
  ProfileViewProps,
  'title' | 'account' | 'accounts' | 'onBack' | 'onOpenView' | 'onSwitchAccount' | 'onRemoveAccount' | 'onUpdateAccount'
>;

export function CompaniesView({ title, account, accounts, onBack, onOpenView, ...actions }: CompaniesViewProps) {
  // Callers pass only the fields that change; the account's id is added here.
  const update = (changes: Partial<Account>) => actions.onUpdateAccount(account.id, changes);
  const remove = ({ id, login }: Account) => {
    if (askUser(`Удалить аккаунт ${login} с этого устройства? Чтобы вернуть его, понадобится пароль.`)) {
      void actions.onRemoveAccount(id);
    }
  };
  return (
    <ViewFrame title={title} onBack={onBack}>
      <div className={styles.columns}>
        <RowGroup title="Аккаунты">
          {accounts.map((saved) => (
            <div key={saved.id} className={styles.pair}>
              <button
                type="button"
                className={styles.row}
                aria-current={saved === account}
                onClick={() => actions.onSwitchAccount(saved.id)}
              >
                <RowText title={accountName(saved)} state={saved.login} />
                {saved === account && <IconCheck size={20} stroke={2} aria-hidden="true" />}
              </button>
              <IconButton title={`Удалить аккаунт ${saved.login}`} data-one-press onClick={() => remove(saved)}>
                <IconTrash size={20} stroke={1.75} />
              </IconButton>
            </div>
          ))}
          <LinkRow
            icon={IconUserPlus}
            title="Добавить аккаунт"
            opens="addAccount"
            onPress={() => onOpenView('addAccount')}
          />
        </RowGroup>
        <CompanyChoice key={account.id} account={account} onChoose={update} />
        <RowGroup title="Показывать грузы, где компания">
          {ROLES.map(({ key, title: role }) => {
            // A role that was never switched counts as on.
            const shown = account[key] !== false;
            // What is saved is the opposite of what is shown, not of the stored value: undefined
            // shows as on, so the first press stores false and the next one true.
            return <ToggleRow key={key} title={role} checked={shown} onToggle={() => update({ [key]: !shown })} />;
          })}
          {ROLES.every(({ key }) => account[key] === false) && (
            <p className={styles.note} role="status">
              Включите хотя бы одну роль, иначе список грузов будет пустым.
            </p>
          )}
        </RowGroup>
      </div>
    </ViewFrame>
  );
}
