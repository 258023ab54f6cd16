/*
 * Shows the public list of blog articles below a hero, with a way on to the calculator at the end.
 * On mount the load hook starts the fetch and hands back data, a loading flag, an error text and a
 * reload function, and each of these drives its own block in the list. The blocks are tested
 * separately and not as one either-or choice, so what appears together depends on what the hook
 * reports together. Article cards and the link to the whole blog are plain anchors and leave by a
 * page load, while going back and opening the calculator call the parent's handlers.
 */
import { IconArrowRight, IconCalculator, IconNews } from '@tabler/icons-react';
import { useLatestLoad } from '@/lib/async/latest';
import { Spinner } from '@/ui/Spinner';
import { CalculatorInvitation } from './CalculatorInvitation';
import styles from './GuestBlogList.module.css';
import { GuestSubpageFrame, GuestSubpageHero } from './GuestSubpageFrame';
import button from './guestButton.module.css';
import { GUEST_IMAGES } from './guestTables';
import { fetchBlogArticles } from './publicBlogApi';
import { tie } from './typography';

interface GuestBlogListProps {
  onBack: () => void;
  onCalculator: () => void;
}

/**
 * The way back is a button here, not a link, since `backAsLink` is false: it has no address and
 * just calls `onBack`.
 */
export function GuestBlogList({ onBack, onCalculator }: GuestBlogListProps) {
  // `articles` may be absent, hence the `?.` in the list: absent data shows neither cards nor
  // notice, while a loaded `[]` has length 0 and shows the notice that nothing is published yet.
  // The empty dependency list ties the load to no prop.
  const { data: articles, loading, error, reload } = useLatestLoad(fetchBlogArticles, []);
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
      <div className={styles.list}>
        {loading && (
          <>
            <Spinner height="small" label="Загрузка статей…" />
            <div className={styles.awaited} />
            <div className={styles.awaited} />
          </>
        )}
        {error && (
          <div className={`q-card ${styles.error}`} role="alert">
            <p>{error}</p>
            <button type="button" className={button.button} onClick={reload}>
              Повторить
            </button>
          </div>
        )}
        {articles?.length === 0 && (
          <p className={`q-card ${styles.empty}`}>
            {tie('Пока нет опубликованных материалов. Скоро появятся статьи из медиаплана QUARN.')}
          </p>
        )}
        {articles?.map(({ slug, title, meta_description }) => (
          <a key={slug} href={`/blog/${slug}`} className={`q-card ${styles.card}`}>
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
