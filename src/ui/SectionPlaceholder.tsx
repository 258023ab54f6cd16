import { PageBody, PageHead } from './PageHead';
import styles from './SectionPlaceholder.module.css';

/** Stands where a section will be: people learn that it is on its way, and what to do meanwhile. */
export function SectionPlaceholder({ title }: { title: string }) {
  return (
    <>
      <PageHead title={title} />
      <PageBody>
        <div className={styles.note}>
          <h2>Раздел готовится</h2>
          <p>Он появится в одном из ближайших обновлений портала.</p>
        </div>
      </PageBody>
    </>
  );
}
