import type { TariffSet } from './tariffModel';
import { formatTariffDate } from './tariffSummary';

/** A planned version may have begun since the set was loaded: a page stays open over midnight. */
export function withBegunVersion(set: TariffSet, today: string): TariffSet {
  const { latest_version: latest } = set;
  return latest && latest.effective_from <= today ? { ...set, active_version: latest } : set;
}

/** From when a version that is saved now would hold, and what that means for those that are there. */
export function inForceNote(versionDate: string, set: TariffSet | undefined, today: string): string {
  if (!versionDate) return 'Выберите дату, с которой начнёт действовать версия.';
  const start = formatTariffDate(versionDate);
  const active = set?.active_version?.effective_from ?? '';
  const latest = set?.latest_version?.effective_from ?? '';
  if (versionDate < active) {
    return `Сегодняшние цены не изменятся: их версия от ${formatTariffDate(active)} новее.`;
  }
  const begins =
    versionDate > today ? `Вступит в силу ${start}, до этого цены прежние.` : 'Вступит в силу сразу после сохранения.';
  if (latest <= today || latest < versionDate) return begins;
  return latest === versionDate
    ? `${begins} Заменит версию, уже сохранённую на этот день${active && ': в полях не её цены, а сегодняшние'}.`
    : `${begins} С ${formatTariffDate(latest)} её сменит уже сохранённая версия.`;
}

/** The versions of a set in a few words, beside the date chosen for the next one. */
export function versionsNote(
  { active_version, latest_version }: TariffSet,
  versionDate: string,
  today: string,
): string {
  const active = active_version?.effective_from ?? '';
  const latest = latest_version?.effective_from ?? '';
  return [
    active && `с ${formatTariffDate(active)}${versionDate < active ? ' (новее выбранной даты)' : ''}`,
    latest > today && `новая версия с ${formatTariffDate(latest)}${latest === versionDate ? ' будет заменена' : ''}`,
  ]
    .filter(Boolean)
    .join(', ');
}
