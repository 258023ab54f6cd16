import { EmptyNote } from './EmptyNote';
import { PageBody, PageHead } from './PageHead';

/** Stands where a section will be. */
export function SectionPlaceholder({ title }: { title: string }) {
  return (
    <>
      <PageHead title={title} />
      <PageBody>
        <EmptyNote title="Раздел готовится" hint="Он появится в одном из ближайших обновлений портала." />
      </PageBody>
    </>
  );
}
