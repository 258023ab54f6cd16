import { EmptyNote } from '@/ui/EmptyNote';
import { ConsoleCard } from './ConsoleCard';

/** Stands where a section of the console will be. */
export function ComingSection({ title }: { title: string }) {
  return (
    <ConsoleCard title={title}>
      <EmptyNote title="Раздел готовится" hint="Он появится в одном из ближайших обновлений консоли." />
    </ConsoleCard>
  );
}
