import { IconArrowRight, IconCalculator, IconNews } from '@tabler/icons-react';
import { useState } from 'react';
import { useAsyncEffect } from '@/lib/async/latest';
import { failureText } from '@/lib/http/errorTexts';
import { CalculatorInvitation } from './CalculatorInvitation';
import styles from './GuestBlogList.module.css';
import { GuestSubpageFrame, GuestSubpageHero } from './GuestSubpageFrame';
import { GUEST_IMAGES } from './guestTables';
import { type BlogArticleCard, fetchBlogArticles } from './publicBlogApi';
import { tie } from './typography';

interface GuestBlogListProps {
  onBack: () => void;
  onCalculator: () => void;
}

export function GuestBlogList({ onBack, onCalculator }: GuestBlogListProps) {
  const { articles, loading, error } = useBlogArticles();
  return (
    <GuestSubpageFrame
      title="Блог QUARN"
      onBack={onBack}
      backAsLink={false}
      hero={
        <GuestSubpageHero
          title="Логистика Москва ↔ Калининград"
          lead="Статьи о перевозках, тарифах, таможне и B2B-логистике. Считайте доставку в калькуляторе — цены и сроки без сюрпризов."
          imageSrc={GUEST_IMAGES.aboutVisual}
          imageAlt="Блог QUARN"
        />
      }
    >
      <div className={styles.list} aria-live="polite">
        {loading && <p>Загрузка статей…</p>}
        {error && (
          <p className={styles.error} role="alert">
            {error}
          </p>
        )}
        {!loading && !error && articles.length === 0 && (
          <p className={styles.empty}>
            {tie('Пока нет опубликованных материалов. Скоро появятся статьи из медиаплана QUARN.')}
          </p>
        )}
        {articles.map(({ slug, title, meta_description }) => (
          <a key={slug} href={`/blog/${slug}`} className={styles.card}>
            <IconNews size={24} stroke={1.75} aria-hidden="true" />
            <h2>{tie(title)}</h2>
            {meta_description && <p>{tie(meta_description)}</p>}
            <span>
              Читать
              <IconArrowRight size={16} aria-hidden="true" />
            </span>
          </a>
        ))}
      </div>
      <a className={styles.all} href="/blog">
        Все опубликованные материалы →
      </a>
      <CalculatorInvitation
        title="Нужен расчёт перевозки?"
        text="Калькулятор Москва ↔ Калининград — без регистрации."
        onCalculator={onCalculator}
      >
        <IconCalculator size={20} stroke={1.75} aria-hidden="true" />
        Открыть калькулятор
      </CalculatorInvitation>
    </GuestSubpageFrame>
  );
}

function useBlogArticles() {
  const [articles, setArticles] = useState<BlogArticleCard[]>([]);
  const [loading, setLoading] = useState(true);
  const [error, setError] = useState('');
  useAsyncEffect(async (isCurrent) => {
    try {
      const published = await fetchBlogArticles();
      if (isCurrent()) setArticles(published);
    } catch (failure) {
      if (isCurrent()) setError(failureText(failure, 'Ошибка загрузки'));
    }
    if (isCurrent()) setLoading(false);
  }, []);
  return { articles, loading, error };
}
