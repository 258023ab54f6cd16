import { useCallback, useEffect, useRef, useState } from 'react';
import type { ReportError } from '../../sectionTypes';
import type { AdminUser } from '../../users/usersApi';

/** How a password was renewed. */
export interface PasswordReset {
  /** The new one, when it did not go by e-mail. */
  password: string;
  emailSent: boolean;
  emailError: string;
}

type UserId = AdminUser['id'];

/**
 * The new passwords. Nobody can ask for one again, so each waits for its own user until the editor has shown it, also
 * when the administrator has moved on to somebody else before the answer came.
 */
export function usePasswordResets(onError: ReportError) {
  const [resets, setResets] = useState<ReadonlyMap<UserId, PasswordReset>>(new Map());
  /** Whose password nobody has seen, with their logins. */
  const unseen = useRef(new Map<UserId, string>());
  const isClosed = useRef(false);

  useEffect(() => {
    const logins = unseen.current;
    isClosed.current = false;
    return () => {
      isClosed.current = true;
      if (logins.size > 0) onError(lostPasswordText([...logins.values()]));
    };
  }, [onError]);

  const forget = useCallback((id: UserId) => {
    unseen.current.delete(id);
    setResets((all) => new Map([...all].filter(([key]) => key !== id)));
  }, []);

  return {
    resets,
    forget,
    keep: ({ id, login }: AdminUser, reset: PasswordReset) => {
      if (isClosed.current) {
        if (reset.password) onError(lostPasswordText([login]));
        return;
      }
      if (reset.password) unseen.current.set(id, login);
      setResets((all) => new Map(all).set(id, reset));
    },
    markSeen: useCallback((id: UserId) => void unseen.current.delete(id), []),
    /** The editor leaves this user: what it has shown may go. */
    leave: (id: UserId) => {
      if (!unseen.current.has(id)) forget(id);
    },
  };
}

function lostPasswordText(logins: readonly string[]): string {
  return `Новый пароль создан, но не показан: ${logins.join(', ')}. Сбросьте его ещё раз.`;
}
