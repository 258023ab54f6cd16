/*
 * Sums up the programme in a row of cards counted afresh from its tasks and channels on each
 * render. Completion and active work are plain figures, while the blocked tasks and channel
 * readiness are buttons that call back to the parent. Nothing is stored here.
 */
import styles from './GrowthFigures.module.css';
import { computeProgress, countStatus, type GrowthProgramState } from './growthModel';
import { ProgressBar } from './growthParts';

interface GrowthFiguresProps {
  program: GrowthProgramState;
  onShowBlocked: () => void;
  onShowChannels: () => void;
}

/** How the programme stands, in four figures. */
export function GrowthFigures({ program, onShowBlocked, onShowChannels }: GrowthFiguresProps) {
  const { tasks, channels } = program;
  const { done, total, percent } = computeProgress(tasks);
  // Used three times below: as the number, for the highlight and for the hint. Zero removes the
  // highlight and changes the hint, but the card can still be pressed.
  const blocked = countStatus(tasks, 'blocked');
  return (
    <section className={styles.figures} aria-label="Показатели программы">
      <div className="q-card">
        <span>Завершено</span>
        <Figure count={done} of={total} />
        <ProgressBar percent={percent} />
      </div>
      <div className="q-card">
        <span>В работе и на проверке</span>
        <b>{countStatus(tasks, 'in_progress', 'review')}</b>
        <small>Активные задачи команды</small>
      </div>
      <button type="button" className="q-card" onClick={onShowBlocked}>
        <span>Блокировки</span>
        <b className={blocked > 0 ? styles.attention : undefined}>{blocked}</b>
        <small>{blocked > 0 ? 'Требуют решения' : 'Нет отмеченных блокировок'}</small>
      </button>
      <button type="button" className="q-card" onClick={onShowChannels}>
        <span>Готовность каналов</span>
        <Figure count={countStatus(channels, 'connected')} of={channels.length} />
        <small>По данным ручного реестра</small>
      </button>
    </section>
  );
}

/**
 * Sets a count against its total, so 3 of 8 reads "3 / 8". An empty list gives "0 / 0", as nothing
 * is divided here.
 */
function Figure({ count, of }: { count: number; of: number }) {
  return (
    <b>
      {count} <i>/ {of}</i>
    </b>
  );
}
