/*
 * Turns the administrator's account into a login record and hands it to the section inside.
 * Without usable credentials it shows a note and a way back instead.
 */
import { Button } from '@mantine/core';
import { IconArrowLeft } from '@tabler/icons-react';
import { type ReactNode, useMemo } from 'react';
import { authOfAccount } from '@/lib/accounts/accountRules';
import type { Account, AuthRecord } from '@/lib/accounts/types';
import { hasCredentials } from '@/lib/lists/listRequest';
import { IconButton } from '@/ui/IconButton';
import { CardStack } from './CardStack';
import styles from './SandboxPage.module.css';

interface SandboxPageProps {
  title: string;
  /** The administrator as a portal user. */
  activeAccount: Account;
  onBack: () => void;
  /**
   * A function, so that the section's content is made only after the credentials have passed the
   * check.
   */
  children: (auth: AuthRecord) => ReactNode;
}

/** A section that asks with a login and password, as the portal does, in place of the console's token. */
export function SandboxPage({ title, activeAccount, onBack, children }: SandboxPageProps) {
  // The same record is kept until the account changes, so effects in the section that depend on it
  // don't run again at every render.
  const auth = useMemo(() => authOfAccount(activeAccount), [activeAccount]);
  if (!hasCredentials(auth)) {
    return (
      <CardStack>
        <p>Нет данных для авторизации.</p>
        <div>
          <Button variant="default" onClick={onBack}>
            Назад
          </Button>
        </div>
      </CardStack>
    );
  }
  return (
    <CardStack>
      <div className={styles.head}>
        <IconButton title="Назад" onClick={onBack}>
          <IconArrowLeft size={20} stroke={1.75} />
        </IconButton>
        <h2>{title}</h2>
      </div>
      {children(auth)}
    </CardStack>
  );
}
