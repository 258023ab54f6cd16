import { createContext, useCallback, useContext, useId, useLayoutEffect, useState } from 'react';

type Report = (part: string, waitText: string) => void;

/** How the parts of a form tell it that they still work. Outside of a form nobody listens. */
export const FormWorkContext = createContext<Report>(() => undefined);

/**
 * For a part of a form that waits for an answer: sent now, the form would go out without it. `waitText` says beside the
 * form's button what it waits for, and is "" when there is nothing.
 */
export function useWorkInForm(waitText: string): void {
  const report = useContext(FormWorkContext);
  const part = useId();
  useLayoutEffect(() => {
    if (!waitText) return;
    report(part, waitText);
    return () => report(part, '');
  }, [report, part, waitText]);
}

/** For the form: what it has to wait for, or "". Its parts stand in a `FormWorkContext` with `report`. */
export function useFormWork(): { waitText: string; report: Report } {
  const [work, setWork] = useState<ReadonlyMap<string, string>>(new Map());
  const report = useCallback<Report>((part, waitText) => {
    setWork((old) => new Map([...old].filter(([key]) => key !== part).concat(waitText ? [[part, waitText]] : [])));
  }, []);
  const [waitText = ''] = work.values();
  return { waitText, report };
}
