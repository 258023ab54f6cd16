import { useCallback, useEffect, useRef, useState } from 'react';
import { keepConsoleToken, readConsoleToken } from '@/lib/accounts/consoleToken';
import { useLatest } from '@/lib/async/latest';
import { errorTextFromBody } from '@/lib/http/errorTexts';
import { bearerHeaders, fetchJson, REQUEST_TIMEOUT_MS } from '@/lib/http/request';
import { asText, isRecord } from '@/lib/wire/record';
import {
  ADMIN_SESSION_CHECK_INTERVAL_MS,
  ADMIN_SESSION_WARNING_MS,
  type AdminSessionCredentials,
  clearAdminSessionCredentials,
  readAdminSessionCredentials,
  readAdminTokenExpiry,
  saveAdminSessionCredentials,
} from './adminSession';
import type { EndSession } from './sectionTypes';

interface Session {
  /** Null while nobody is signed in. */
  token: string | null;
  /** It ended by itself, not by signing out. */
  expired: boolean;
}

export interface AdminSession extends Session {
  credentials: AdminSessionCredentials | null;
  /** When the session ends, while people are asked whether it is to go on. */
  warnedExpiry: number | null;
  extending: boolean;
  /** Gives the text of what went wrong. */
  signIn: (login: string, password: string) => Promise<string | null>;
  extend: () => Promise<void>;
  closeWarning: () => void;
  endSession: EndSession;
  forgetExpiry: () => void;
}

/** The administrator's session: from the sign-in, or a token that a reload has left, to its end. */
export function useAdminSession(): AdminSession {
  const [{ token, expired }, setSession] = useState(resumeSession);
  const [warnedExpiry, setWarnedExpiry] = useState<number | null>(null);
  const [extending, setExtending] = useState(false);
  const begin = useLatest();
  /** The token in whose place another one has been asked for. */
  const extended = useRef<string | null>(null);

  const change = useCallback(
    (session: Session) => {
      // An answer that was asked for in the session before must not touch this one.
      begin();
      setSession(session);
      setWarnedExpiry(null);
      setExtending(false);
    },
    [begin],
  );
  const endSession = useCallback<EndSession>(
    (reason) => {
      clearAdminSessionCredentials();
      change({ token: null, expired: reason === 'expired' });
    },
    [change],
  );

  useEffect(() => keepConsoleToken(token), [token]);

  useEffect(() => {
    const expiry = token === null ? null : readAdminTokenExpiry(token);
    if (expiry === null) return;
    const check = () => {
      const left = expiry - Date.now();
      // Who asked in time is answered, however late.
      if (left <= 0 && extended.current !== token) endSession('expired');
      else if (left <= ADMIN_SESSION_WARNING_MS) setWarnedExpiry(expiry);
    };
    check();
    const timer = setInterval(check, ADMIN_SESSION_CHECK_INTERVAL_MS);
    return () => clearInterval(timer);
  }, [token, endSession]);

  const signIn = async (typedLogin: string, password: string) => {
    const login = typedLogin.trim();
    if (!login || !password) return 'Введите логин и пароль';
    try {
      const answer = await askForToken('/api/verify-admin-access', {
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify({ login, password }),
      });
      if (answer.status === 429) return answer.error || 'Слишком много попыток. Подождите минуту.';
      if (!answer.token) return answer.error || 'Доступ запрещён';
      saveAdminSessionCredentials(login, password);
      change({ token: answer.token, expired: false });
      return null;
    } catch {
      return 'Ошибка проверки доступа';
    }
  };

  const extend = async () => {
    if (!token) return;
    const isCurrent = begin();
    extended.current = token;
    setExtending(true);
    try {
      const answer = await askForToken('/api/admin-refresh-token', {
        headers: bearerHeaders(token),
        // Until then no button of the dialog can be pressed, and the session does not end by itself.
        signal: AbortSignal.timeout(REQUEST_TIMEOUT_MS),
      });
      if (!isCurrent()) return;
      if (answer.token) change({ token: answer.token, expired: false });
      else endSession('expired');
    } catch {
      // Nobody has refused: the session goes on, and the next check asks again.
      if (!isCurrent()) return;
      setWarnedExpiry(null);
      setExtending(false);
    } finally {
      extended.current = null;
    }
  };

  return {
    token,
    expired,
    credentials: readAdminSessionCredentials(),
    warnedExpiry,
    extending,
    signIn,
    extend,
    closeWarning: () => setWarnedExpiry(null),
    endSession,
    forgetExpiry: () => setSession((session) => (session.expired ? { ...session, expired: false } : session)),
  };
}

/** No section opens with a token that ran out while the page was closed. */
function resumeSession(): Session {
  const token = readConsoleToken();
  const expiry = token ? readAdminTokenExpiry(token) : null;
  const expired = expiry !== null && expiry <= Date.now();
  return { token: expired ? null : token || null, expired };
}

/** Throws when no readable answer came. A gateway's error page says nothing about the administrator. */
async function askForToken(path: string, request: RequestInit) {
  const { ok, status, data, isJson } = await fetchJson(path, { method: 'POST', ...request });
  if (!isJson) throw new Error('The answer is no JSON');
  const token = ok && isRecord(data) ? asText(data.adminToken) : '';
  return { status, token, error: errorTextFromBody(data, '') };
}
