import { useDebouncedValue } from '@/lib/async/useDebouncedValue';
import { IsolatedHtmlFrame } from '@/ui/IsolatedHtmlFrame';
import { articlePreview } from './articlePreview';
import { type ArticleTexts, articleText, CONTENT_EDITOR_FIELDS, type ContentPlan } from './contentEditorApi';
import styles from './editor.module.css';

interface ArticleComparisonProps {
  plan: ContentPlan;
  /** What visitors read now. */
  published: ArticleTexts | undefined;
}

/** The article as it will look, and what a publication would change. */
export function ArticleComparison({ plan, published }: ArticleComparisonProps) {
  // The frame begins anew with each change of its text, which would flicker at every letter.
  const preview = useDebouncedValue(articlePreview(plan), 400);
  return (
    <section className={styles.part}>
      <h3>Предпросмотр рабочего текста</h3>
      <IsolatedHtmlFrame className={styles.preview} title="Предпросмотр статьи" html={preview} height={420} />
      <h3>Опубликованная версия → рабочая версия</h3>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, also by key */}
      <section className={styles.versions} aria-label="Сравнение версий" tabIndex={0}>
        <section>
          <h4>На сайте</h4>
          {published ? <ArticleFields texts={published} /> : <p>Пока нет публикации</p>}
        </section>
        <section>
          <h4>Рабочая версия</h4>
          <ArticleFields texts={plan} />
        </section>
      </section>
    </section>
  );
}

function ArticleFields({ texts }: { texts: ArticleTexts }) {
  return CONTENT_EDITOR_FIELDS.map(({ field, label }) => (
    <p key={field}>
      {label}: {articleText(texts, field)}
    </p>
  ));
}
