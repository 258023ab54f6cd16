/*
 * Loads one blog article by its slug and shows one of four things: a spinner, a failure with a way
 * back to the list, the article, or the page for a missing address. The load's result decides
 * between them. The article's Markdown is turned into HTML before it is inserted, and an
 * invitation to the calculator closes the text.
 */
import { IconCalculator } from '@tabler/icons-react';
import { Suspense, useMemo } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';
import { renderSafeMarkdown } from '@/lib/markdown/renderSafeMarkdown';
import { Spinner } from '@/ui/Spinner';
import { CalculatorInvitation } from './CalculatorInvitation';
import styles from './GuestBlogArticle.module.css';
import { GuestSubpageFrame } from './GuestSubpageFrame';
import button from './guestButton.module.css';
import { fetchBlogArticle } from './publicBlogApi';
import { tie } from './typography';

/**
 * Its code is fetched when it is first rendered, which is why it needs a Suspense around it.
 */
const NotFoundPage = lazyWithChunkReload(async () => (await import('./NotFoundPage')).NotFoundPage);

interface GuestBlogArticleProps {
  slug: string;
  onBack: () => void;
  onCalculator: () => void;
}

/** One article for as long as it is shown: another slug wants another `key`. */
export function GuestBlogArticle({ slug, onBack, onCalculator }: GuestBlogArticleProps) {
  const { data: article, loading, error } = useLatestLoad(() => fetchBlogArticle(slug), [slug]);
  // Runs before the article has arrived too, with undefined, because hooks must be called on every
  // render and so stand above the early return. The text is rendered again only when it changes.
  const body = useMemo(() => renderSafeMarkdown(article?.body_markdown), [article?.body_markdown]);
  // A load that has ended without an error and without an article means that the slug is unknown.
  // Both flags are needed: without the first, the missing page would flash up during loading, and
  // without the second a failed request would pass for a missing article.
  if (!article && !loading && !error) {
    return (
      <Suspense fallback={<Spinner height="full" />}>
        <NotFoundPage />
      </Suspense>
    );
  }
  return (
    <main>
      <GuestSubpageFrame title="Блог" onBack={onBack} backLabel="К блогу" backAsLink={false}>
        {loading && <Spinner label="Загрузка…" />}
        {error && (
          <div className={`q-card ${styles.failure}`} role="alert">
            <p>{error}</p>
            <button type="button" className={button.button} onClick={onBack}>
              К списку статей
            </button>
          </div>
        )}
        {article && (
          <article className={styles.article}>
            <p className={styles.eyebrow}>QUARN · Блог</p>
            <h1>{tie(article.title)}</h1>
            {article.meta_description && <p className={styles.lead}>{tie(article.meta_description)}</p>}
            {/* biome-ignore lint/security/noDangerouslySetInnerHtml: the renderer escapes everything but its own tags */}
            <div className={styles.body} dangerouslySetInnerHTML={{ __html: body }} />
            <CalculatorInvitation
              title="Рассчитайте перевозку Москва ↔ Калининград"
              text="Ориентир по цене и сроку — в калькуляторе QUARN."
              onCalculator={onCalculator}
            >
              <IconCalculator size={20} stroke={1.75} aria-hidden="true" />
              Калькулятор
            </CalculatorInvitation>
          </article>
        )}
      </GuestSubpageFrame>
    </main>
  );
}
