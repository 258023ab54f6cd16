/*
 * Turns entries of the journal of changes into readable texts, for the table and the CSV file
 * alike. auditRowTexts joins the label, object and details of an entry, and auditCsv writes the
 * same four texts as a line. The choice lists serve the filters, and the actions among them also
 * supply the labels.
 */
import { formatShortDateTime } from '@/lib/dates/format';
import { csvText } from '@/lib/format/csv';
import type { AuditLogEntry } from '../../auditLog';

/** What the journal can be narrowed to. */
export const ACTION_CHOICES = [
  ['admin_login', 'Вход в админку'],
  ['user_register', 'Регистрация'],
  ['user_update', 'Изменение'],
  ['email_settings_saved', 'Настройки почты'],
  ['preset_created', 'Пресет создан'],
  ['preset_updated', 'Пресет обновлён'],
  ['preset_deleted', 'Пресет удалён'],
  ['user_archived', 'Профиль в архиве'],
] as const;

export const TARGET_CHOICES = [
  ['user', 'Пользователь'],
  ['session', 'Сессия'],
  ['settings', 'Настройки'],
  ['preset', 'Пресет'],
] as const;

/**
 * Push-рассылка has a label but is not offered as a filter. A Map finds only what was put in, so a
 * code like "constructor" gives nothing inherited.
 */
const ACTION_LABELS = new Map<string, string>([...ACTION_CHOICES, ['admin_push_send', 'Push-рассылка']]);

/**
 * An unknown code is shown as it is.
 */
export function auditActionLabel(code: string): string {
  return ACTION_LABELS.get(code) ?? code;
}

/** Users are known by their login, also where they sign in; everything else by its id. */
export function auditTargetLabel({ target_type, target_id, details }: AuditLogEntry): string {
  const { login } = details;
  // Details are untyped, so a login counts only as a non-empty string; otherwise the id is shown.
  if ((target_type === 'user' || target_type === 'session') && typeof login === 'string' && login) return login;
  return target_id || '—';
}

/** All facts but the login, which stands among the objects. */
export function auditDetailsText(details: AuditLogEntry['details']): string {
  const facts = Object.entries(details).filter(([name]) => name !== 'login');
  // A true flag is named alone: { permissions: true, active: false } reads "permissions, active:
  // false". With no facts left there is a dash.
  return facts.map(([name, value]) => (value === true ? name : `${name}: ${valueText(value)}`)).join(', ') || '—';
}

function valueText(value: unknown): string {
  // Lists, objects and null are written as JSON; strings stay without quotes.
  return typeof value === 'object' ? JSON.stringify(value) : String(value);
}

/** What a row shows, in the order of the columns. */
export function auditRowTexts(entry: AuditLogEntry) {
  return {
    time: formatShortDateTime(entry.created_at),
    action: auditActionLabel(entry.action),
    target: auditTargetLabel(entry),
    details: auditDetailsText(entry.details),
  };
}

export function auditCsv(entries: readonly AuditLogEntry[]): string {
  // Relies on the order of fields in auditRowTexts, which must match the heading below.
  const lines = entries.map((entry) => Object.values(auditRowTexts(entry)).map(csvField).join(';'));
  return ['Время;Действие;Объект;Детали', ...lines].join('\n');
}

function csvField(value: string): string {
  const text = csvText(value);
  // Quotes only where needed, doubling inner ones: a"b becomes "a""b".
  return /[;"\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}
