import { useCallback, useEffect, useRef } from 'react';
import type { ReportError } from '../sectionTypes';

/**
 * For failures that a section shows itself. One that comes after the section was left goes to the console's own line, with
 * the `subject` that it is about.
 */
export function useSectionReport(show: (text: string) => void, onError: ReportError) {
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);
  return useCallback(
    (subject: string, text: string) => (isOpen.current ? show(text) : onError(`${subject}: ${text}`)),
    [show, onError],
  );
}
