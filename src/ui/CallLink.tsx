import type { ComponentProps } from 'react';

/** Dials a number, however it is written. */
export function CallLink({ phone, children = phone, ...link }: ComponentProps<'a'> & { phone: string }) {
  return (
    <a href={`tel:${phone.replace(/[^\d+]/g, '')}`} {...link}>
      {children}
    </a>
  );
}
