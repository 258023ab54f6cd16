import { useCallback, useEffect, useRef, useState } from 'react';
import {
  forgetConsoleToken,
  keepConsoleToken,
  readConsoleEnd,
  readConsoleLogin,
  readConsoleToken,
} from '@/lib/accounts/consoleToken';
import { loginKey } from '@/lib/accounts/loginKey';
import { useLatest } from '@/lib/async/latest';
import { useWindowEvent } from '@/lib/browser/events';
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
  /** Null when there is nothing to go on with. */
  token: string | null;
  /** It ended by itself, not by signing out: with a token, whoever signs in again goes on where they were. */
  expired: boolean;
  /** Another administrator starts afresh, with another number. */
  visit: number;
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
}

/** The administrator's session: from the sign-in, or a token that a reload has left, to its end. */
export function useAdminSession(): AdminSession {
  const [{ token, expired, visit }, setSession] = useState(resumeSession);
  const [warnedExpiry, setWarnedExpiry] = useState<number | null>(null);
  const [extending, setExtending] = useState(false);
  const begin = useLatest();
  /** The token in whose place another one has been asked for. */
  const extended = useRef<string | null>(null);

  const change = useCallback(
    (next: (session: Session) => Session) => {
      // An answer that was asked for in the session before must not touch this one.
      begin();
      setSession(next);
      setWarnedExpiry(null);
      setExtending(false);
    },
    [begin],
  );
  const endSession = useCallback<EndSession>(
    (reason) => {
      if (reason === 'expired') return change((session) => ({ ...session, expired: true }));
      clearAdminSessionCredentials();
      forgetConsoleToken();
      change((session) => ({ ...session, token: null, expired: false }));
    },
    [change],
  );

  const lastEnd = useRef<string | null>(null);
  useEffect(() => {
    keepConsoleToken(expired ? null : token);
    lastEnd.current = readConsoleEnd();
  }, [token, expired]);

  // The browser's "Back" brings the page as it was left, whoever has used this tab since.
  useWindowEvent('pageshow', (event) => {
    const isRestored = event instanceof PageTransitionEvent && event.persisted;
    if (isRestored && readConsoleEnd() !== lastEnd.current) endSession();
  });

  useEffect(() => {
    const expiry = token === null || expired ? null : readAdminTokenExpiry(token);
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
  }, [token, expired, endSession]);

  const signIn = async (typedLogin: string, password: string) => {
    const login = typedLogin.trim();
    if (!login || !password) return 'Введите логин и пароль';
    try {
      const answer = await askForToken('/api/verify-admin-access', {
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify({ login, password }),
      });
      if (answer.status === 429) return answer.error || 'Слишком много попыток. Подождите минуту.';
      const { token: given } = answer;
      if (!given) return answer.error || 'Доступ запрещён';
      const isSame = loginKey(login) === loginKey(readConsoleLogin());
      saveAdminSessionCredentials(login, password);
      change((session) => ({ token: given, expired: false, visit: session.visit + (isSame ? 0 : 1) }));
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
      const { token: given } = answer;
      if (given) change((session) => ({ ...session, token: given, expired: false }));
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
    visit,
    credentials: readAdminSessionCredentials(),
    warnedExpiry,
    extending,
    signIn,
    extend,
    closeWarning: () => setWarnedExpiry(null),
    endSession,
  };
}

/** No section opens with a token that ran out while the page was closed. */
function resumeSession(): Session {
  const token = readConsoleToken();
  const expiry = token ? readAdminTokenExpiry(token) : null;
  const expired = expiry !== null && expiry <= Date.now();
  return { token: expired ? null : token || null, expired, visit: 0 };
}

/** Throws when no readable answer came. A gateway's error page says nothing about the administrator. */
async function askForToken(path: string, request: RequestInit) {
  const { ok, status, data, isJson } = await fetchJson(path, { method: 'POST', ...request });
  if (!isJson) throw new Error('The answer is no JSON');
  const token = ok && isRecord(data) ? asText(data.adminToken) : '';
  return { status, token, error: errorTextFromBody(data, '') };
}
