import { useMemo, useState } from 'react';

export interface TariffReport {
  error: (text: string) => void;
  success: (text: string) => void;
}

/** The last failure and the last success of the section. Each stays until the next one of its kind. */
export function useTariffReport() {
  const [error, setError] = useState<string | null>(null);
  const [success, setSuccess] = useState<string | null>(null);
  const [isNews, setIsNews] = useState(false);
  const report = useMemo((): TariffReport => {
    const tell = (set: (text: string) => void) => (text: string) => {
      set(text);
      setIsNews(true);
    };
    return { error: tell(setError), success: tell(setSuccess) };
  }, []);
  return {
    report,
    error,
    success,
    /** Nothing has been pressed since. */
    isNews,
    forgetError: () => setError(null),
    markRead: () => setIsNews(false),
  };
}
