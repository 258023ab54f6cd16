import { DEPARTMENT_LABELS } from '../../../pnl/pnlModel';
import { type CostPlace, normalizeMatchText } from './costRows';

/** Whose cost a request is, from what people write as its department. A text that nobody here knows stays as it is. */
export function mapDepartmentText(value: string): CostPlace {
  const raw = value.trim();
  const code = raw.toUpperCase();
  if (Object.hasOwn(DEPARTMENT_LABELS, code)) return { department: code, logisticsStage: null };

  const text = normalizeMatchText(raw);
  const says = (...words: string[]) => words.some((word) => text.includes(word));
  const inMoscow = says('москва', 'мск');
  const inKaliningrad = says('калининград', 'кгд');
  // The first that holds counts: a pickup from a warehouse is a pickup.
  const rules: [holds: boolean, department: string, stage?: string][] = [
    [says('забор'), 'LOGISTICS_MSK', 'PICKUP'],
    [says('склад') && inMoscow && !inKaliningrad, 'LOGISTICS_MSK', 'DEPARTURE_WAREHOUSE'],
    [says('склад отправления'), 'LOGISTICS_MSK', 'DEPARTURE_WAREHOUSE'],
    [says('магистрал'), 'LOGISTICS_MSK', 'MAINLINE'],
    [says('склад') && inKaliningrad, 'LOGISTICS_KGD', 'ARRIVAL_WAREHOUSE'],
    [says('склад получения'), 'LOGISTICS_KGD', 'ARRIVAL_WAREHOUSE'],
    [says('последняя миля', 'last mile') || (says('миля') && inKaliningrad), 'LOGISTICS_KGD', 'LAST_MILE'],
    [says('администрац', 'управляющ'), 'ADMINISTRATION'],
    [says('дирекц'), 'DIRECTION'],
    [says('продаж'), 'SALES'],
    [says('сервис'), 'SERVICE'],
    [text === 'it' || says(' айти', 'it '), 'IT'],
  ];
  const [, department, stage = null] = rules.find(([holds]) => holds) ?? [true, raw || 'GENERAL'];
  return { department, logisticsStage: stage };
}
