import type { WireRecord } from '@/lib/wire/record';
import { AppBadge, type BadgeTone } from '@/ui/AppBadge';
import { type SanctionResult, screenSendingSanctions } from './sanctions';
import { sendingId, sendingNumber } from './sendingRows';
import styles from './sendings.module.css';
import type { EorStatus, EorStatusMap } from './sendingsClient';

export interface SendingMark {
  label: string;
  tone: BadgeTone;
  reason?: string;
}

export const EOR_MARKS: Record<EorStatus, SendingMark> = {
  entry_allowed: { label: 'Въезд разрешен', tone: 'success' },
  full_inspection: { label: 'Полный досмотр', tone: 'warning' },
  turnaround: { label: 'Разворот', tone: 'danger' },
};

const VERDICTS: Record<SanctionResult['verdict'], SendingMark> = {
  sanctioned: { label: 'Санкции', tone: 'danger' },
  review: { label: 'Проверить', tone: 'warning' },
  clear: { label: 'Без санкций', tone: 'success' },
};

/** What customs have said of a sending, and what the check for sanctions has found where somebody wanted it. */
export function sendingMarks(sending: WireRecord, eorStatusMap: EorStatusMap, isChecked: boolean): SendingMark[] {
  const statuses = eorStatusMap[sendingId(sending) || sendingNumber(sending)] ?? [];
  const marks = statuses.map((status) => EOR_MARKS[status]);
  if (!isChecked) return marks;
  const { verdict, reason } = screenSendingSanctions(sending);
  return [...marks, { ...VERDICTS[verdict], reason }];
}

export function SendingMarks({ marks }: { marks: readonly SendingMark[] }) {
  if (marks.length === 0) return null;
  return (
    <span className={styles.marks}>
      {marks.map(({ label, tone, reason }) => (
        <span key={label}>
          <AppBadge tone={tone}>{label}</AppBadge> {reason}
        </span>
      ))}
    </span>
  );
}
