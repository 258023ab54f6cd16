import type { TariffSet } from './tariffModel';
import { formatTariffDate } from './tariffSummary';

/** From when a version that is saved now would hold, and what that means for those that are there. */
export function inForceNote(versionDate: string, set: TariffSet | undefined, today: string): string {
  if (!versionDate) return 'Выберите дату, с которой начнёт действовать версия.';
  const active = set?.active_version?.effective_from ?? '';
  if (versionDate < active) {
    return `Сегодняшние цены не изменятся: их версия от ${formatTariffDate(active)} новее.`;
  }
  const begins =
    versionDate > today
      ? `Вступит в силу ${formatTariffDate(versionDate)}, до этого цены прежние.`
      : 'Вступит в силу сразу после сохранения.';
  const next = set?.planned.find(({ effective_from }) => effective_from > versionDate);
  return next ? `${begins} С ${formatTariffDate(next.effective_from)} её сменит уже сохранённая версия.` : begins;
}

/** The versions of a set in a few words, beside the date chosen for the next one. */
export function versionsNote({ active_version, planned }: TariffSet, versionDate: string, today: string): string {
  const active = active_version?.effective_from ?? '';
  const next = planned.find(({ effective_from }) => effective_from > today);
  return [
    active && `с ${formatTariffDate(active)}${versionDate < active ? ' (новее выбранной даты)' : ''}`,
    next && `новая версия с ${formatTariffDate(next.effective_from)}`,
  ]
    .filter(Boolean)
    .join(', ');
}
