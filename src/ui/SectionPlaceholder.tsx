/*
 * Puts the usual page head above a fixed note that the section is being prepared; the back arrow
 * appears only when `onBack` is given.
 */
import { EmptyNote } from './EmptyNote';
import { PageBody, PageHead } from './PageHead';

interface SectionPlaceholderProps {
  title: string;
  onBack?: () => void;
}

/** Stands where a section will be. */
export function SectionPlaceholder({ title, onBack }: SectionPlaceholderProps) {
  return (
    <>
      <PageHead title={title} onBack={onBack} />
      <PageBody>
        <EmptyNote title="Раздел готовится" hint="Он появится в одном из ближайших обновлений портала." />
      </PageBody>
    </>
  );
}
