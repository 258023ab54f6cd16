import { type FormEvent, useCallback, useState } from 'react';
import { DASHBOARD_ACCESS_CODE } from '@/lib/settings';
import { useAppShell } from '@/lib/shell/useAppShell';

/** The hidden dashboard layout and the access code that switches it, until the page is reloaded. */
export function useHiddenDashboardPin() {
  const { setActiveTab } = useAppShell();
  const [showDashboard, setShowDashboard] = useState(false);
  const [showPinModal, setShowPinModal] = useState(false);
  const [pinCode, setPinCode] = useState('');
  const [pinError, setPinError] = useState(false);

  const openSecretPinModal = useCallback(() => {
    setPinCode('');
    setPinError(false);
    setShowPinModal(true);
  }, []);

  const handlePinSubmit = (event?: FormEvent) => {
    event?.preventDefault();
    setPinCode('');
    // Without a configured code nothing matches, an empty field least of all.
    if (!DASHBOARD_ACCESS_CODE || pinCode !== DASHBOARD_ACCESS_CODE) {
      setPinError(true);
      return;
    }
    setShowDashboard(!showDashboard);
    setActiveTab(showDashboard ? 'cargo' : 'dashboard');
    setShowPinModal(false);
    setPinError(false);
  };

  return {
    showDashboard,
    showPinModal,
    setShowPinModal,
    pinCode,
    setPinCode,
    pinError,
    setPinError,
    openSecretPinModal,
    handlePinSubmit,
  };
}

export type HiddenDashboardPin = ReturnType<typeof useHiddenDashboardPin>;
