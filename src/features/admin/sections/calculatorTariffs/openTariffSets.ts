/*
 * Loads the tariff sets and, where some are missing, has the structure created and loads them
 * again. Missing air sets are handled first and reported; the packaging and box sets come after,
 * without a message.
 */
import { moscowToday } from '@/lib/dates/periods';
import { fetchTariffSets, initTariffStructure } from './tariffApi';
import { isMainline } from './tariffEdits';
import { currentTariffPayload, type TariffSet } from './tariffModel';
import type { TariffReport } from './useTariffReport';

const isAir = (set: TariffSet): boolean =>
  isMainline(set) && (set.code.toLowerCase().includes('_air') || currentTariffPayload(set)?.mode === 'air');

/** The sets, completed where an older structure lacks some: whatever the console can edit has to be there. */
export async function openTariffSets(token: string, report: TariffReport): Promise<TariffSet[]> {
  // The structure has to be finished before the sets are fetched, or the new ones would be
  // missing.
  const complete = async () => {
    await initTariffStructure(token, moscowToday());
    return fetchTariffSets(token);
  };
  let sets = await fetchTariffSets(token);
  if (sets.some(isMainline) && !sets.some(isAir)) {
    sets = await complete();
    if (sets.some(isAir)) report.success('Добавлены наборы магистрали «Авиа» (можно задать ₽/кг и срок).');
    else report.error('Не удалось добавить «Авиа». Нажмите «Создать структуру тарифов».');
  }
  // Reads sets when called, so it sees what the step above may have added.
  const has = (code: string) => sets.some((set) => set.code === code);
  return has('calc_rigid_packaging') && has('calc_boxes') ? sets : complete();
}
