/*
 * Builds one stored template for each known push event by laying a small table of changes over
 * common defaults. The age of a change decides whether the row carries an editor and a time.
 */
import { PUSH_EVENT_IDS, pushTemplateEventLabel } from '@/lib/push/pushEvents';
import { shiftDay } from './calendar';
import { SAMPLE_LOGINS } from './logins';

/** The wording of one event's notifications. */
export interface StoredPushTemplate {
  /** That of the event. */
  id: string;
  label: string;
  titleTemplate: string;
  bodyTemplate: string;
  enabled: boolean;
  updatedAt: string | null;
  updatedBy: string | null;
}

/**
 * The age is required, since its presence is what marks a template as changed.
 */
type Change = Partial<Pick<StoredPushTemplate, 'titleTemplate' | 'bodyTemplate' | 'enabled'>> & { daysAgo: number };

/**
 * Looked up by event id; a key that is not among PUSH_EVENT_IDS has no effect.
 */
const CHANGES: Readonly<Record<string, Change>> = {
  measured: { enabled: false, daysAgo: 40 },
  delivered: {
    titleTemplate: 'QUARN: груз доставлен',
    bodyTemplate: 'Перевозка № {cargo_number} доставлена. Мест: {mest}, получатель: {receiver}.',
    daysAgo: 12,
  },
  delivery_scheduled: {
    titleTemplate: 'Доставка {plan_date}',
    bodyTemplate: 'Груз № {cargo_number} привезёт {driver}, {auto_type} {auto_reg}. Телефон: {driver_tel}',
    daysAgo: 3,
  },
  // Names no bill, so that the standard text is sent whenever the bill is known.
  bill_paid: { bodyTemplate: 'Спасибо за оплату перевозки № {cargo_number}!', daysAgo: 90 },
};

export function buildPushTemplates(now: Date): StoredPushTemplate[] {
  return PUSH_EVENT_IDS.map((id) => {
    // Takes the age out, so that it does not end up in the stored row.
    const { daysAgo, ...change } = CHANGES[id] ?? {};
    const isChanged = daysAgo !== undefined;
    // The change must come after the defaults to win: "measured" becomes disabled but keeps the
    // default texts.
    return {
      id,
      label: pushTemplateEventLabel(id),
      titleTemplate: '',
      bodyTemplate: '',
      enabled: true,
      ...change,
      updatedAt: isChanged ? shiftDay(now, -daysAgo, 11, 20).toISOString() : null,
      updatedBy: isChanged ? SAMPLE_LOGINS.admin.login : null,
    };
  });
}
