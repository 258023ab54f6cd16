/*
 * Lets its user choose one of the proxied methods and try it in a console. The page shell hands
 * over the credentials, the chosen path is the only state kept here, and the catalogue entry found
 * by that path feeds the console.
 */
import { NativeSelect } from '@mantine/core';
import { useState } from 'react';
import type { Account, AuthRecord } from '@/lib/accounts/types';
import { ApiTryConsole } from '@/ui/partnerApi/ApiTryConsole';
import { Hint } from '../../controls/Hint';
import { SandboxPage } from '../../controls/SandboxPage';
import { findProxySandboxRequest, PROXY_SANDBOX_REQUESTS } from './proxySandboxRequests';
import styles from './sandbox.module.css';

interface ProxySandboxSectionProps {
  activeAccount: Account;
  onBack: () => void;
}

/** Sends requests that the back end passes on to the accounting system, and shows what comes back. */
export function ProxySandboxSection(props: ProxySandboxSectionProps) {
  return (
    <SandboxPage title="Песочница" {...props}>
      {(auth) => <ProxySandbox auth={auth} />}
    </SandboxPage>
  );
}

const METHODS = PROXY_SANDBOX_REQUESTS.map(({ path, navLabel }) => ({ value: path, label: `${navLabel} — ${path}` }));

function ProxySandbox({ auth }: { auth: AuthRecord }) {
  // Typed as string because the catalogue is const: its literal type would refuse the select's
  // value. The path is also the console's key, so another method mounts a new console and a body
  // typed for the previous one is gone.
  const [path, setPath] = useState<string>(PROXY_SANDBOX_REQUESTS[0].path);
  return (
    <>
      <Hint>
        Тестовые запросы к прокси 1С. Логин и пароль подставляются из текущей сессии. Выберите метод, при необходимости
        измените тело во вкладке Body и нажмите Send.
      </Hint>
      <NativeSelect
        className={styles.method}
        label="Метод"
        data={METHODS}
        value={path}
        onChange={(event) => setPath(event.currentTarget.value)}
      />
      <div className={`q-card ${styles.console}`}>
        <ApiTryConsole key={path} item={findProxySandboxRequest(path)} tryAuth={auth} autoTestPrefill />
      </div>
    </>
  );
}
