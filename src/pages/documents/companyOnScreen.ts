import { useMemo } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';

/** Whose papers a tab shows. */
export interface DocumentsScope {
  inn: string;
  /** The papers of all customers, whichever company is chosen. */
  serviceMode: boolean;
}

/** The tax number of the company on the screen; "" in service mode, where the header hides the one that was chosen before. */
export const companyOnScreen = ({ inn, serviceMode }: DocumentsScope): string => (serviceMode ? '' : inn);

interface ScreenInputs {
  auth: AuthRecord | null;
  effectiveActiveInn: string;
  effectiveServiceMode: boolean;
}

/** The account's credentials, which name the company on the screen or none; null without login or password. */
export function useAuthOnScreen(inputs: ScreenInputs): AuthRecord | null {
  const { auth, effectiveActiveInn, effectiveServiceMode: serviceMode } = inputs;
  const { login = '', password = '', isRegisteredUser } = auth ?? {};
  const inn = companyOnScreen({ inn: effectiveActiveInn.trim() || auth?.inn?.trim() || '', serviceMode }) || undefined;
  return useMemo(
    () => (login && password ? { login, password, inn, isRegisteredUser } : null),
    [login, password, inn, isRegisteredUser],
  );
}
