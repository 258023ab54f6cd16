import { useCallback, useLayoutEffect, useRef } from 'react';
import { isExpired } from './adminRequest';
import type { EndSession } from './sectionTypes';

/**
 * For answers that may come after the session was renewed: says whether a failure means that it is over, and ends it then.
 * The refusal of a token that has been replaced says nothing about the new one.
 */
export function useExpiredToken(adminToken: string, onLogout: EndSession) {
  const session = useRef({ adminToken, onLogout });
  useLayoutEffect(() => {
    session.current = { adminToken, onLogout };
  }, [adminToken, onLogout]);
  return useCallback((failure: unknown, usedToken: string): boolean => {
    const isOver = isExpired(failure) && session.current.adminToken === usedToken;
    if (isOver) session.current.onLogout('expired');
    return isOver;
  }, []);
}
