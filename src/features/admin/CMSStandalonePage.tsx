import { SectionPlaceholder } from '@/ui/SectionPlaceholder';

/** The administration console: its own sign-in, its own session, its own sections. */
export function CMSStandalonePage() {
  return (
    <main>
      <SectionPlaceholder title="Консоль администратора" />
    </main>
  );
}
