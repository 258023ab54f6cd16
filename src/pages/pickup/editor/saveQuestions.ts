import { askUser } from '@/lib/browser/ask';
import type { CityKey } from '@/lib/calculator/transportModes';
import { getDateInfo } from '@/lib/dates/format';
import { pickupCityToday } from '@/lib/pickup/cityTime';

/** What is seldom meant is saved only after a yes. */
export function requireYes(question: string, advice: string): void {
  if (!askUser(`${question} Всё равно сохранить?`)) throw new Error(`Не сохранено: ${advice}`);
}

/** The page may have been open overnight; but what was done can also be written down afterwards. */
export function requireMeantDay(day: string, city: CityKey): void {
  if (day < pickupCityToday(city)) requireYes(`День ${getDateInfo(day).text} уже прошёл.`, 'выберите другой день');
}
