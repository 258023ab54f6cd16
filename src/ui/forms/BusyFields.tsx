import type { ReactNode } from 'react';

interface BusyFieldsProps {
  busy: boolean;
  className?: string;
  children: ReactNode;
}

/** The fields of a form, closed while it is being sent: what is typed then would be lost with its success. */
export function BusyFields({ busy, className, children }: BusyFieldsProps) {
  return (
    <fieldset className={className} disabled={busy}>
      {children}
    </fieldset>
  );
}
