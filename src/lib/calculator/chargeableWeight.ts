import type { CalcPlace } from './boxes';

const DEFAULT_VOLUMETRIC_FACTOR = 200;

/** What a shipment is charged for: its weight, or its volume at so many kilograms a cubic metre. */
export interface ChargeableSummary {
  w: number;
  v: number;
  /** Weight that the volume counts as. */
  volW: number;
  /** The greater of the two. */
  ch: number;
  factor: number;
}

export function chargeableWeight(places: readonly CalcPlace[], volumetricFactor?: number): ChargeableSummary {
  const factor = volumetricFactor || DEFAULT_VOLUMETRIC_FACTOR;
  const sum = (measure: 'weightKg' | 'volumeM3') => places.reduce((total, place) => total + (place[measure] || 0), 0);
  const w = sum('weightKg');
  const v = sum('volumeM3');
  const volW = v * factor;
  return { w, v, volW, ch: Math.max(w, volW), factor };
}
