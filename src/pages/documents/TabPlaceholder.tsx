import type { ReactNode } from 'react';
import { EmptyNote } from '@/ui/EmptyNote';

/** Stands where a tab's list will be. */
export function TabPlaceholder({ children }: { children?: ReactNode }) {
  return (
    <EmptyNote title="Раздел готовится" hint="Он появится в одном из ближайших обновлений портала.">
      {children}
    </EmptyNote>
  );
}
