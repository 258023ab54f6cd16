/*
 * Sums up the electronic exchange status of the invoices as a percentage ring, a verdict in words
 * and a small bar for each type of document. `EdoHealthMonitor` deals with failure and leaves the
 * rest to `EdoHealth`, which picks one of three views: loading, no percentage, or the full
 * picture. `Frame` wraps each of them and becomes a button when there is somewhere to go. Counting
 * is left to `summarizeEdo`; here its numbers are only turned into words, colours and lengths.
 */
import { IconChevronRight } from '@tabler/icons-react';
import { type CSSProperties, memo, type ReactNode, useMemo } from 'react';
import {
  EDO_DOC_TYPES,
  edoDocLabel,
  edoHealthLabel,
  edoPercentColor,
  formatSignedRatio,
  summarizeEdo,
} from '@/lib/documents/edoStatus';
import type { WireRecord } from '@/lib/wire/record';
import { Spinner } from '@/ui/Spinner';
import text from '../dashboardText.module.css';
import { FailedLoad } from '../FailedLoad';
import styles from './EdoHealthMonitor.module.css';

interface EdoHealthMonitorProps {
  invoices: readonly WireRecord[];
  loading: boolean;
  error: string | null;
  onRetry: () => Promise<void>;
  /** Leads to the documents' own monitor. */
  onOpen?: () => void;
}

/**
 * In units of the 36 by 36 view box: around the centre at 18 it leaves 4 on each side for the
 * width of the stroke.
 */
const EDO_RING_RADIUS = 14;

/** How many papers of the period are signed in electronic exchange. */
export const EdoHealthMonitor = memo(function EdoHealthMonitor(props: EdoHealthMonitorProps) {
  const { invoices, error, onRetry } = props;
  if (!error) return <EdoHealth {...props} />;
  // Invoices may still be there beside an error. Then they are shown under the message; otherwise
  // the title is added here, since the verdict that normally carries it is not drawn.
  const hasFigures = invoices.length > 0;
  return (
    <section className={styles.failed}>
      {!hasFigures && <h2 className={text.panelTitle}>ЭДО</h2>}
      <FailedLoad error={error} hasFigures={hasFigures} onRetry={onRetry} />
      {hasFigures && <EdoHealth {...props} />}
    </section>
  );
});

function EdoHealth({ invoices, loading, onOpen }: EdoHealthMonitorProps) {
  // Stands before the return for loading, because hooks have to run in the same order on every
  // render.
  const summary = useMemo(() => summarizeEdo(invoices), [invoices]);
  if (loading) {
    return (
      <Frame>
        <Spinner height="small" label="ЭДО…" />
      </Frame>
    );
  }
  const { percent, issues, pending, invoiceCount, byDoc } = summary;
  // Any issue raises the alert, and so does a share below 50: 49 does, 50 without issues does not.
  // A null percentage counts as unknown, not as low, so there issues alone decide.
  const isAlert = invoices.length > 0 && (issues > 0 || (percent !== null && percent < 50));
  // No percentage has two causes, and the words keep them apart: there are no invoices, or there
  // are some but none gives a status to count.
  if (percent === null) {
    const isEmpty = invoices.length === 0;
    return (
      <Frame alert={isAlert} onOpen={onOpen}>
        <Verdict
          label={isEmpty ? 'Нет счетов' : edoHealthLabel(percent, issues)}
          hint={isEmpty ? 'Статус появится при наличии счетов' : `${invoiceCount} сч. без статуса ЭДО`}
        />
      </Frame>
    );
  }
  const color = edoPercentColor(percent);
  // The hint has room for one thing: issues come before pending papers, and with neither it stays
  // empty.
  return (
    <Frame alert={isAlert} onOpen={onOpen}>
      <EdoHealthRing percent={percent} color={color} pulsing={isAlert} />
      <Verdict
        label={edoHealthLabel(percent, issues)}
        color={color}
        hint={issues > 0 ? `${issues} проблем` : pending > 0 ? `${pending} ожид.` : ''}
      />
      <span className={styles.types}>
        {EDO_DOC_TYPES.map((type) => {
          const { signed, total } = byDoc[type];
          // A type without papers gets 0 instead of a division by zero; 3 signed of 4 give 75. The
          // same rounded number sets the width and the colour.
          const share = total > 0 ? Math.round((signed / total) * 100) : 0;
          return (
            <span key={type} title={`${edoDocLabel(type)}: ${formatSignedRatio(signed, total)}`}>
              {edoDocLabel(type)}
              <span className={`${text.track} ${styles.micro}`}>
                <span style={{ width: `${share}%`, background: edoPercentColor(share) }} />
              </span>
            </span>
          );
        })}
      </span>
    </Frame>
  );
}

interface FrameProps {
  alert?: boolean;
  onOpen?: () => void;
  children: ReactNode;
}

/**
 * Without `onOpen` this is a plain section, so nothing looks or acts clickable. With it the whole
 * monitor is one button, and its children must not hold buttons or links of their own.
 */
function Frame({ alert = false, onOpen, children }: FrameProps) {
  if (!onOpen) {
    return (
      <section className={styles.monitor} data-alert={alert}>
        {children}
      </section>
    );
  }
  return (
    <button
      type="button"
      className={styles.monitor}
      data-alert={alert}
      title="Открыть монитор ЭДО в документах"
      onClick={onOpen}
    >
      {children}
      <IconChevronRight size={16} stroke={2} className={styles.chevron} aria-hidden="true" />
    </button>
  );
}

/**
 * Built from `span` and `b` alone, since it may stand inside a button, where headings and
 * paragraphs are not allowed. Without a `color` the `--mark` property is not set and the
 * stylesheet decides.
 */
function Verdict({ label, color, hint }: { label: string; color?: string; hint: string }) {
  return (
    <span className={styles.verdict}>
      <b className={text.panelTitle}>ЭДО</b>
      <span className={styles.words}>
        <b className={styles.label} style={{ '--mark': color } as CSSProperties}>
          {label}
        </b>{' '}
        <span className={text.meta}>{hint}</span>
      </span>
    </span>
  );
}

/** Filled clockwise from the top. */
function EdoHealthRing({ percent, color, pulsing }: { percent: number; color: string; pulsing: boolean }) {
  // The circumference, about 87.96. At 25% the dash is about 21.99 long, and the gap after it is a
  // whole circumference, so the pattern cannot start again within the ring.
  const length = 2 * Math.PI * EDO_RING_RADIUS;
  return (
    <span className={styles.ring} style={{ '--mark': color } as CSSProperties} data-pulsing={pulsing}>
      <svg viewBox="0 0 36 36" aria-hidden="true">
        <circle cx="18" cy="18" r={EDO_RING_RADIUS} />
        <circle cx="18" cy="18" r={EDO_RING_RADIUS} strokeDasharray={`${(length * percent) / 100} ${length}`} />
      </svg>
      {percent}%
    </span>
  );
}
