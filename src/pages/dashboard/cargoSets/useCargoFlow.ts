import { useCallback, useMemo } from 'react';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { estimatePlannedArrival, learnRouteTransitDays } from '@/lib/cargo/plannedArrival';
import { useToday } from '@/lib/dates/useToday';
import {
  buildCargoFlow,
  type CargoFlowSelection,
  cargoFlowDetail,
  deliveriesByPlan,
  isAwaited,
  sameCargoFlowSelection,
} from './cargoFlow';

/** The dashboard trusts fewer fields than the cargo list does. */
const PLANNED_KEYS = `DateArrival PlannedDeliveryDate PlanDeliveryDate DateDeliveryPlan ПлановаяДатаДоставки
  ПланДатаДоставки ПлановаяДата PlanDate`.split(/\s+/);

interface CargoFlowOptions {
  /** Of the last months, whatever the period: the usual days on the road are learned from every row. */
  items: readonly Perevozka[];
  /** The filters of the page. */
  narrow: (rows: readonly Perevozka[]) => readonly Perevozka[];
  /** What was delivered in the period. */
  delivered: readonly Perevozka[];
  selection: CargoFlowSelection | null;
  select: (selection: CargoFlowSelection | null) => void;
}

/** Arrivals by plan, and the table of the day or badge that was pressed. */
export function useCargoFlow({ items, narrow, delivered, selection, select }: CargoFlowOptions) {
  // A shipment that was due today is late tomorrow, also on a page that stays open.
  const today = useToday();
  const getEffectivePlannedDate = useMemo(() => {
    const learned = learnRouteTransitDays(items);
    return (row: Perevozka) => estimatePlannedArrival(row, learned, PLANNED_KEYS);
  }, [items]);
  const rows = useMemo(() => narrow(items).filter(isAwaited), [narrow, items]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: counted anew on another day
  const cargoFlowByPlan = useMemo(
    () => buildCargoFlow(rows, getEffectivePlannedDate),
    [rows, getEffectivePlannedDate, today],
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: chosen anew on another day
  const cargoFlowDetailSorted = useMemo(
    () => (selection ? cargoFlowDetail(rows, selection, getEffectivePlannedDate) : []),
    [rows, selection, getEffectivePlannedDate, today],
  );
  /** A second press on the same badge or day closes its table. */
  const onCargoFlowPick = useCallback(
    (picked: CargoFlowSelection) => select(sameCargoFlowSelection(selection, picked) ? null : picked),
    [selection, select],
  );
  const onCollapseCargoFlow = useCallback(() => select(null), [select]);
  return {
    getEffectivePlannedDate,
    cargoFlowByPlan,
    cargoFlowDelivered: useMemo(
      () => deliveriesByPlan(delivered, getEffectivePlannedDate),
      [delivered, getEffectivePlannedDate],
    ),
    cargoFlowDetailSorted,
    onCargoFlowPick,
    onCollapseCargoFlow,
  };
}
