/*
 * Shows how sign-in codes are set up for an account and offers a way to the Telegram bot. The load
 * returns no data of its own: it writes the fresh flags into the account through onUpdateAccount,
 * and the new values arrive back as props. The facts, the spinner and the error are therefore
 * chosen by what the account already holds, together with the state of the load.
 */
import { Button } from '@mantine/core';
import { IconBrandTelegram } from '@tabler/icons-react';
import { readTwoFactorSettings, twoFactorFlags } from '@/lib/accounts/twoFactor';
import { useLatestLoad } from '@/lib/async/latest';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { Spinner } from '@/ui/Spinner';
import { loginCodeText } from './accountTexts';
import styles from './profile.module.css';
import { ViewFrame } from './ViewFrame';
import type { ProfileViewProps } from './viewTypes';

type TwoFactorViewProps = Pick<
  ProfileViewProps,
  'title' | 'account' | 'onBack' | 'onUpdateAccount' | 'onOpenTelegramBot'
>;

export function TwoFactorView({ title, account, onBack, onUpdateAccount, onOpenTelegramBot }: TwoFactorViewProps) {
  const { id, login, password } = account;
  // The account keeps a copy, and that is what shows: it is there before the answer is.
  const { error, loading, reload } = useLatestLoad(async () => {
    // The dependencies are three fields and not the account object, because this very update
    // changes the account and must not set off another load.
    onUpdateAccount(id, twoFactorFlags(await readTwoFactorSettings(login, password)));
  }, [id, login, password]);
  // Undefined means never read, while false is a known answer, "switched off". Once known, the
  // facts stay on screen during a reload or after a failure, and the error is marked as standing
  // beside older data.
  const isKnown = account.twoFactorEnabled !== undefined;

  return (
    <ViewFrame title={title} onBack={onBack}>
      <div className={styles.narrow}>
        {isKnown && (
          <dl className={`q-card ${styles.facts}`}>
            <dt>Код при входе</dt>
            <dd>{loginCodeText(account)}</dd>
            <dt>Telegram-бот QUARN</dt>
            <dd>{account.twoFactorTelegramLinked ? 'Привязан' : 'Не привязан'}</dd>
            <dt>Приложение с кодами</dt>
            <dd>{account.twoFactorGoogleSecretSet ? 'Настроено' : 'Не настроено'}</dd>
          </dl>
        )}
        {!isKnown && loading && <Spinner height="small" label="Загрузка…" />}
        {error && <InlineErrorAlert message={error} stale={isKnown} busy={loading} onRetry={reload} />}
        <Button
          variant="default"
          leftSection={<IconBrandTelegram size={20} stroke={1.75} aria-hidden="true" />}
          onClick={onOpenTelegramBot}
        >
          Открыть бота в Telegram
        </Button>
      </div>
    </ViewFrame>
  );
}
