/*
 * Explains how to call the partner API and lets the reader try a request with the key just issued.
 * A list of methods is built once, the pressed one is kept by its path, and its console opens
 * below the list. That console is keyed by path and bearer together, so choosing another method or
 * issuing another key starts it afresh instead of keeping what was typed for the former one.
 */
import { useMemo, useState } from 'react';
import { authOfAccount } from '@/lib/accounts/accountRules';
import type { Account } from '@/lib/accounts/types';
import { getDateRange } from '@/lib/dates/periods';
import type { PartnerApiCatalogItem } from '@/lib/partnerApi/tryRequest';
import { API_ORIGIN } from '@/lib/settings';
import { ApiTryConsole } from '@/ui/partnerApi/ApiTryConsole';
import styles from './api.module.css';

/** What the methods below ask of a key. */
export const GUIDE_SCOPES = ['cargo:read', 'orders:read', 'sendings:read'] as const;

/**
 * Describes one POST list endpoint; 'cargo' becomes /api/partner/v1/cargo. The three lists differ
 * just in path and label, so they share the note and the examples.
 */
function listMethod(path: string, navLabel: string): PartnerApiCatalogItem {
  // Both examples start from this period, and the second adds a company to it.
  const week = { ...getDateRange('неделя') };
  return {
    method: 'POST',
    path: `/api/partner/v1/${path}`,
    navLabel,
    note: 'Список за период. Без ИНН — по всем компаниям ключа.',
    examples: [
      { id: 'week', label: 'Последние семь дней', body: week },
      { id: 'inn', label: 'Одна компания', body: { ...week, inn: '{{INN}}' } },
    ],
  };
}

interface ApiGuideProps {
  account: Account;
  /** The key that was just issued. */
  bearer: string;
}

/** How to ask, with a request to try. */
export function ApiGuide({ account, bearer }: ApiGuideProps) {
  // Built on mount and kept, so the example dates do not shift and the items stay the same objects
  // while the section is on screen.
  const methods = useMemo(
    (): readonly PartnerApiCatalogItem[] => [
      listMethod('cargo', 'Перевозки'),
      listMethod('sendings', 'Отправки'),
      listMethod('orders', 'Заявки'),
      { method: 'GET', path: '/api/partner/v1/health', navLabel: 'Проверка связи', note: 'Ключ не нужен.' },
    ],
    [],
  );
  // The path doubles as React key and as the mark of the open method, so no two methods may share
  // one. Pressing the open method again sets null and closes it.
  const [openPath, setOpenPath] = useState<string | null>(null);
  const open = methods.find(({ path }) => path === openPath);
  return (
    <section aria-labelledby="api-guide">
      <h2 id="api-guide">Как обращаться</h2>
      <p>
        Адрес: <code className="allow-text-select">{API_ORIGIN}</code>. В каждом запросе передавайте заголовок{' '}
        <code>Authorization: Bearer</code> с ключом.
      </p>
      <ul className={styles.methods}>
        {methods.map(({ method, path, navLabel }) => (
          <li key={path}>
            <button
              type="button"
              aria-expanded={path === openPath}
              onClick={() => setOpenPath(path === openPath ? null : path)}
            >
              <b>{method}</b> <code>{path}</code> <span>{navLabel}</span>
            </button>
          </li>
        ))}
      </ul>
      {open && (
        <div className={`q-card ${styles.try}`}>
          <ApiTryConsole
            key={`${open.path} ${bearer}`}
            item={open}
            tryAuth={authOfAccount(account)}
            defaultBearer={bearer}
            onClose={() => setOpenPath(null)}
          />
        </div>
      )}
    </section>
  );
}
