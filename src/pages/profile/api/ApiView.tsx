/*
 * Draws the screen where the owner of an account sees, issues and revokes API keys, next to a
 * guide on using them. The keys and the companies load separately, so a failed company load shows
 * its own alert with a retry inside the form. Changes in the list and a successful issue both
 * reload the keys. The text of a freshly issued key stays in local state, from which it goes to a
 * card for copying and to the guide.
 */
import { useEffect, useRef, useState } from 'react';
import { fetchCompaniesOfAccount } from '@/lib/accounts/companyClient';
import type { Account } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { ListStateView } from '@/ui/lists/ListStateView';
import { CopyButton } from '@/ui/partnerApi/CopyButton';
import { ViewFrame } from '../ViewFrame';
import { ApiGuide } from './ApiGuide';
import { ApiKeyForm } from './ApiKeyForm';
import { ApiKeyList } from './ApiKeyList';
import styles from './api.module.css';
import { fetchApiKeys, issueApiKey } from './apiKeys';

interface ApiViewProps {
  title: string;
  account: Account;
  onBack: () => void;
}

/** Keys with which a customer's own programs ask for the same data, and how to ask. */
export function ApiView(props: ApiViewProps) {
  // Another account must not find the key that was just issued.
  return <KeysAndGuide key={props.account.login} {...props} />;
}

function KeysAndGuide({ title, account, onBack }: ApiViewProps) {
  const { login, password } = account;
  const keys = useLatestLoad(() => fetchApiKeys({ login, password }), [login, password]);
  const companies = useLatestLoad(() => fetchCompaniesOfAccount(account), [login]);
  /** Held by this view alone: nobody can ask for it again. */
  const [newKey, setNewKey] = useState('');
  const { busyKey, error, run } = useAction();
  // Until a load has given data, an empty array stands in, so the list can draw without a check of
  // its own.
  const known = keys.data ?? [];
  return (
    <ViewFrame title={title} onBack={onBack}>
      <div className={styles.view}>
        <section aria-labelledby="api-keys">
          <h2 id="api-keys">Ключи</h2>
          <ListStateView
            loading={keys.loading}
            error={keys.error}
            onRetry={keys.reload}
            hasRows={known.length > 0}
            emptyText="Ключей пока нет. Выпустите первый — он понадобится для каждого запроса."
          />
          <ApiKeyList
            auth={{ login, password }}
            keys={known}
            companies={companies.data ?? []}
            reloading={keys.loading}
            onChanged={keys.reload}
            onRevoked={({ keyPrefix }) => {
              // Every string starts with the empty string, so without the first check a revoked
              // row that has no prefix would clear an unrelated new key. With a new key "abc123",
              // revoking the prefix "abc" clears it and "xyz" leaves it.
              if (keyPrefix && newKey.startsWith(keyPrefix)) setNewKey('');
            }}
          />
          {newKey && <IssuedKey key={newKey} text={newKey} />}
          <ApiKeyForm
            companies={companies.data ?? []}
            companyNote={
              companies.error && (
                <InlineErrorAlert message={companies.error} retryText="Повторить" onRetry={companies.reload} />
              )
            }
            busy={busyKey !== null}
            error={error}
            onIssue={(key) =>
              run('issue', async () => {
                // A failed issue throws here, so an earlier key stays on show and the list is not
                // reloaded.
                setNewKey(await issueApiKey({ login, password }, key));
                keys.reload();
              })
            }
          />
        </section>
        <ApiGuide account={account} bearer={newKey} />
      </div>
    </ViewFrame>
  );
}

function IssuedKey({ text }: { text: string }) {
  const note = useRef<HTMLDivElement>(null);
  // Pressed below it, where a phone may show nothing but the form.
  useEffect(() => {
    // Runs once per mount. The parent uses the key text as the React key, so a second issued key
    // mounts a new card and scrolls again.
    note.current?.scrollIntoView({ block: 'center' });
  }, []);
  return (
    <div ref={note} className={styles.issued} role="status">
      <p>Новый ключ. Скопируйте его сейчас: больше мы его не покажем.</p>
      <code className="allow-text-select">{text}</code>
      <CopyButton text={text}>Скопировать ключ</CopyButton>
    </div>
  );
}
