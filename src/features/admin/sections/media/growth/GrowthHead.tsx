/*
 * Draws the top of the programme page: a banner with overall progress, and a toolbar with the
 * state of the data, export and refresh. The progress arrives already computed and is shown both
 * as text and as a ring. Loading, saving and exporting belong to the parent; the toolbar only
 * reflects their flags and calls back.
 */
import { Button } from '@mantine/core';
import { IconDownload, IconRefresh } from '@tabler/icons-react';
import { AppBadge } from '@/ui/AppBadge';
import { IconButton } from '@/ui/IconButton';
import styles from './GrowthHead.module.css';
import { formatProgramDate, type GrowthProgramState, type Progress } from './growthModel';
import { StatusDot } from './growthParts';

export function GrowthHero({ progress }: { progress: Progress }) {
  const { done, total } = progress;
  return (
    <header className={`q-card ${styles.hero}`}>
      <div>
        <p className={styles.eyebrow}>
          <StatusDot color="var(--q-growth-done)" />
          QUARN · ПРОГРАММА РОСТА
        </p>
        <h2>SEO / AEO / GEO</h2>
        <p>От поисковой видимости к ответам ИИ.</p>
        <p className={styles.quiet}>Единая программа развития и автономного контент-завода.</p>
        <p className={styles.facts}>
          <AppBadge>6 направлений</AppBadge>
          <AppBadge>{total} задач</AppBadge>
          <AppBadge>Встроенная аналитика</AppBadge>
        </p>
      </div>
      <div className={styles.progress}>
        <ProgressRing {...progress} />
        <p className={styles.quiet}>
          {done} из {total} задач закрыто
        </p>
      </div>
    </header>
  );
}

/**
 * Length of the ring's outline, 2π × 51, rounded. It has to change together with the radius `r` of
 * the circles below, or the arc will no longer match the percentage.
 */
const CIRCUMFERENCE = 320.44;

/**
 * The second circle is a single dash over the first one. At 25 percent the dash is 25 × 320.44 /
 * 100 = 80.11 long, and the gap of a full circumference keeps a second dash from appearing. The
 * turn by −90 degrees starts the arc at the top instead of at the right.
 */
function ProgressRing({ done, total, percent }: Progress) {
  return (
    <svg
      className={styles.ring}
      viewBox="0 0 120 120"
      role="img"
      aria-label={`Выполнено ${percent}% программы, ${done} из ${total} задач`}
    >
      <circle cx="60" cy="60" r="51" />
      <circle
        cx="60"
        cy="60"
        r="51"
        transform="rotate(-90 60 60)"
        strokeDasharray={`${(percent * CIRCUMFERENCE) / 100} ${CIRCUMFERENCE}`}
      />
      <text x="60" y="63">
        {percent}%
      </text>
      <text x="60" y="80">
        выполнено
      </text>
    </svg>
  );
}

interface GrowthToolbarProps {
  program: GrowthProgramState;
  loading: boolean;
  saving: boolean;
  onExport: () => void;
  onRefresh: () => void;
}

export function GrowthToolbar({ program, loading, saving, onExport, onRefresh }: GrowthToolbarProps) {
  // Until the storage is ready the line says that the programme is a read-only preview, and no
  // date is shown. Export stays available in both cases; refresh waits for loading and saving to
  // end.
  const isReady = program.storage_ready;
  return (
    <div className={styles.toolbar}>
      <p>
        <StatusDot color={isReady ? 'var(--q-growth-done)' : 'var(--q-growth-attention)'} />
        {isReady ? `Состояние на ${formatProgramDate(program.updated_at)}` : 'Предпросмотр программы · только чтение'}
      </p>
      <Button
        variant="default"
        leftSection={<IconDownload size={16} stroke={2} aria-hidden="true" />}
        onClick={onExport}
      >
        Экспорт состояния
      </Button>
      <IconButton title="Обновить программу" disabled={loading || saving} onClick={onRefresh}>
        <IconRefresh size={20} stroke={1.75} className={loading ? styles.turning : undefined} />
      </IconButton>
    </div>
  );
}
