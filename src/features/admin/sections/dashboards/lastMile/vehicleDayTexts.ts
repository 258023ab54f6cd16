/*
 * Builds the short texts for one vehicle's day: its name, its driver, its working time and its
 * cost per kilogram. An empty part and NO_TEXT both count as unwritten, because the joining and
 * the driver's fallback go through the same check in writtenText.
 */
import { type LastMileVehicleDay, NO_TEXT } from './lastMileReport';

/** The first of the texts that was written at all, else "". */
export function writtenText(...texts: (string | null)[]): string {
  return texts.find((text) => text && text !== NO_TEXT) ?? '';
}

/** "Е421КА · ГАЗель Next" */
export function vehicleText({ autoReg, vehicleKey, autoType }: LastMileVehicleDay): string {
  return joinWritten(writtenText(autoReg, vehicleKey), autoType);
}

export const driverText = (driver: string): string => writtenText(driver) || 'Водитель не указан';

export const joinWritten = (...texts: string[]): string => texts.filter((text) => writtenText(text)).join(' · ');

/** "09:10 – 17:45 (8 ч 35 мин)" */
export function formatWorkInterval(day: Pick<LastMileVehicleDay, 'firstAt' | 'lastAt' | 'workMinutes'>): string {
  const { firstAt, lastAt, workMinutes } = day;
  if (!firstAt || !lastAt) return NO_TEXT;
  const span = `${firstAt} – ${lastAt}`;
  // Without a count of minutes, or with 0, the span stands alone. 515 gives 8 whole hours and 35
  // minutes left; 45 gives "45 мин" with no hours.
  if (!workMinutes) return span;
  const hours = Math.floor(workMinutes / 60);
  return `${span} (${hours > 0 ? `${hours} ч ` : ''}${workMinutes % 60} мин)`;
}

/** 0 unless both are above 0. */
export function safeRatio(amount: number, by: number): number {
  return amount > 0 && by > 0 ? amount / by : 0;
}

/** "2.50 ₽/кг" */
export function formatRubPerKgRatio(roubles: number, kilograms: number): string {
  const ratio = safeRatio(roubles, kilograms);
  return ratio > 0 ? `${ratio.toFixed(2)}\u00a0₽/кг` : NO_TEXT;
}
