import type { ComponentProps } from 'react';

/** Dials the first number of a text, however it is written. */
export function CallLink({ phone, children = phone, ...link }: ComponentProps<'a'> & { phone: string }) {
  const first = phone.match(/[+\d][^\p{L},;/]*/u)?.[0] ?? '';
  return (
    <a href={`tel:${first.replace(/[^\d+]/g, '')}`} {...link}>
      {children}
    </a>
  );
}
