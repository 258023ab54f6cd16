import { useMemo, useState } from 'react';

export interface TariffReport {
  /** `action` is what failed, as in `busyKeys`; left out for the load. */
  error: (text: string, action?: string) => void;
  success: (text: string) => void;
}

const LOAD = 'load';

/** The last failure and the last success of the section. Each stays until the next one of its kind. */
export function useTariffReport() {
  const [failure, setFailure] = useState<{ action: string; text: string } | null>(null);
  const [success, setSuccess] = useState<string | null>(null);
  const [isNews, setIsNews] = useState(false);
  const report = useMemo(
    (): TariffReport => ({
      error: (text, action = LOAD) => {
        setFailure({ action, text });
        if (action === LOAD) setIsNews(true);
      },
      success: (text) => {
        setSuccess(text);
        setIsNews(true);
      },
    }),
    [],
  );
  return {
    report,
    /** Stands beside the button that was pressed; that of the load above everything. */
    errorOf: (action = LOAD) => (failure?.action === action ? failure.text : null),
    success,
    /** Nothing has been pressed since. */
    isNews,
    forgetError: () => setFailure(null),
    markRead: () => setIsNews(false),
  };
}
