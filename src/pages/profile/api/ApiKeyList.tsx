/*
 * Lists the issued API keys with their rights, companies and last use, and lets each be switched
 * on or off or revoked. Both actions go through one helper, which runs the request and then tells
 * the parent that the list has changed. The component keeps no copy of the keys: what it shows
 * changes when new props arrive. An error from either action appears below the list.
 */
import { Button } from '@mantine/core';
import type { AuthRecord, CustomerCompany } from '@/lib/accounts/types';
import { useAction } from '@/lib/async/useAction';
import { askUser } from '@/lib/browser/ask';
import { formatShortDateTime } from '@/lib/dates/format';
import { stripCompanyForm } from '@/lib/format/names';
import { partnerApiScopeTitle } from '@/lib/partnerApi/scopes';
import { FormError } from '@/ui/forms/FormError';
import { TapSwitch } from '@/ui/forms/TapSwitch';
import styles from './api.module.css';
import { type PartnerApiKey, revokeApiKey, switchApiKey } from './apiKeys';

interface ApiKeyListProps {
  auth: AuthRecord;
  keys: readonly PartnerApiKey[];
  companies: readonly CustomerCompany[];
  /** What is shown may have changed. */
  reloading: boolean;
  onChanged: () => void;
  onRevoked: (key: PartnerApiKey) => void;
}

export function ApiKeyList({ auth, keys, companies, reloading, onChanged, onRevoked }: ApiKeyListProps) {
  const { busyKey, error, run } = useAction();
  // One lock for the whole list: while an action runs or the keys are being reloaded, the switches
  // and buttons of every row are disabled, so no press acts on an outdated state.
  const busy = busyKey !== null || reloading;
  // A company that is not in the list, for instance because it has not loaded, is shown by its
  // INN.
  const nameOf = (inn: string) => stripCompanyForm(companies.find((company) => company.inn === inn)?.name) || inn;
  // The parent is told after the job has succeeded; a rejected request skips onChanged and is left
  // to the action hook. The key's id names the running action.
  const change = (id: string, job: () => Promise<void>) => run(id, () => job().then(onChanged));
  return (
    <>
      <ul className={styles.keys}>
        {keys.map((key) => {
          const { id, label, keyPrefix, scopes, allowedInns, enabled, lastUsedAt } = key;
          return (
            <li key={id} className="q-card" data-one-press>
              <div className={styles.about}>
                <b>{label || 'Без названия'}</b> <code>{keyPrefix}…</code>
                <p>{scopes.map(partnerApiScopeTitle).join(' · ') || 'Без прав'}</p>
                <p>{allowedInns.length > 0 ? allowedInns.map(nameOf).join(', ') : 'Все компании'}</p>
                <p>{lastUsedAt ? `Использован ${formatShortDateTime(lastUsedAt)}` : 'Ещё не использован'}</p>
              </div>
              <TapSwitch
                variant="comfortable"
                label={`Ключ ${label} включён`}
                checked={enabled}
                disabled={busy}
                onToggle={() => void change(id, () => switchApiKey(auth, id, !enabled))}
              />
              <Button
                variant="default"
                disabled={busy}
                onClick={() => {
                  // Saying no ends here, before a request is sent or the list is locked.
                  if (!askUser('Отозвать этот ключ? Запросы с ним перестанут работать.')) return;
                  void change(id, async () => {
                    // The order matters: the parent hears of the revoked key once the server has
                    // accepted it, and onChanged follows last. If the request fails, neither is
                    // called and the key stays listed.
                    await revokeApiKey(auth, id);
                    onRevoked(key);
                  });
                }}
              >
                Отозвать
              </Button>
            </li>
          );
        })}
      </ul>
      <FormError>{error}</FormError>
    </>
  );
}
