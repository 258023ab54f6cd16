import { useMemo } from 'react';
import type { AuthRecord } from './types';

interface ScreenInputs {
  auth: AuthRecord | null | undefined;
  /** The company chosen on the screen; when left out, that of the credentials. */
  effectiveActiveInn?: string;
  /** The papers of all customers: the header hides the company that was chosen before. */
  effectiveServiceMode: boolean;
}

/** The account's credentials, which name the company on the screen or none; null without login or password. */
export function useAuthOnScreen(inputs: ScreenInputs): AuthRecord | null {
  const { auth, effectiveActiveInn = '', effectiveServiceMode } = inputs;
  const { login = '', password = '', isRegisteredUser } = auth ?? {};
  const company = effectiveActiveInn.trim() || auth?.inn?.trim();
  const inn = (!effectiveServiceMode && company) || undefined;
  return useMemo(
    () => (login && password ? { login, password, inn, isRegisteredUser } : null),
    [login, password, inn, isRegisteredUser],
  );
}
