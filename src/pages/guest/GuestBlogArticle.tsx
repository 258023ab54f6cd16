import { IconCalculator } from '@tabler/icons-react';
import { useMemo, useState } from 'react';
import { useAsyncEffect } from '@/lib/async/latest';
import { failureText } from '@/lib/http/errorTexts';
import { renderSafeMarkdown } from '@/lib/markdown/renderSafeMarkdown';
import { CalculatorInvitation } from './CalculatorInvitation';
import styles from './GuestBlogArticle.module.css';
import { GuestSubpageFrame } from './GuestSubpageFrame';
import button from './guestButton.module.css';
import { NotFoundPage } from './NotFoundPage';
import { type BlogArticle, fetchBlogArticle } from './publicBlogApi';
import { tie } from './typography';

interface GuestBlogArticleProps {
  slug: string;
  onBack: () => void;
  onCalculator: () => void;
}

export function GuestBlogArticle({ slug, onBack, onCalculator }: GuestBlogArticleProps) {
  const { article, notFound, loading, error } = useBlogArticle(slug);
  const body = useMemo(() => renderSafeMarkdown(article?.body_markdown), [article?.body_markdown]);
  if (notFound) return <NotFoundPage />;
  return (
    <main>
      <GuestSubpageFrame title="Блог" onBack={onBack} backLabel="К блогу" backAsLink={false}>
        {loading && <p role="status">Загрузка…</p>}
        {error && (
          <div className={styles.failure} role="alert">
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

interface ArticleState {
  article: BlogArticle | null;
  notFound: boolean;
  loading: boolean;
  error: string;
}

const LOADING: ArticleState = { article: null, notFound: false, loading: true, error: '' };

function useBlogArticle(slug: string): ArticleState {
  const [state, setState] = useState(LOADING);
  useAsyncEffect(
    async (isCurrent) => {
      setState(LOADING);
      try {
        const answer = await fetchBlogArticle(slug);
        if (isCurrent()) setState({ ...answer, loading: false, error: '' });
      } catch (failure) {
        if (isCurrent()) setState({ ...LOADING, loading: false, error: failureText(failure, 'Ошибка') });
      }
    },
    [slug],
  );
  return state;
}
