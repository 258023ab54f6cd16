/*
 * Renders the heading and short answer above the calculator from the content entry for its path,
 * plus a notice for readers without JavaScript.
 */
import frame from '@/ui/frame.module.css';
import { contentMaterialByPath } from './contentMaterials';
import styles from './GuestCalculatorIntro.module.css';
import { tie } from './typography';

export function GuestCalculatorIntro() {
  // If no entry has this path, heading and paragraph stay in place but empty.
  const material = contentMaterialByPath('/kalkulyator');
  return (
    <header className={`${frame.side} ${styles.intro}`}>
      <div className={frame.frame}>
        <h1>{tie(material?.title ?? '')}</h1>
        <p>{tie(material?.answer ?? '')}</p>
        <noscript>
          <p className={styles.notice}>
            Для интерактивного расчёта включите JavaScript в браузере. Вы также можете{' '}
            <a href="/sklady">связаться со складом QUARN</a> и уточнить условия доставки.
          </p>
        </noscript>
      </div>
    </header>
  );
}
