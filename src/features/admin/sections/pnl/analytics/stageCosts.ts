import { ruNumber } from '@/lib/format/numbers';
import { formatRubPerKg } from '../../../pnl/pnlFormat';
import { LOGISTICS_STAGE_LABELS, LOGISTICS_STAGE_ORDER, type UnitEconomics } from '../../../pnl/pnlModel';

/** What each stage of the way costs per kilogram, along the way; 0 for those that cost nothing. */
export function stageCosts({ cogsByStagePerKg }: UnitEconomics) {
  return LOGISTICS_STAGE_ORDER.map((stage) => ({
    name: LOGISTICS_STAGE_LABELS[stage] ?? stage,
    value: cogsByStagePerKg[stage] ?? 0,
  }));
}

export const isCost = ({ value }: { value: number }): boolean => value > 0;

/** Of a chart over roubles per kilogram. */
export const PER_KG = {
  tick: (value: number) => `${ruNumber(value, 2)}\u00a0₽`,
  format: formatRubPerKg,
};
