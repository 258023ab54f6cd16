import type { CityTariffTier, DistanceRate } from './tariffModel';

// The rules of a city's grid. Its steps share the bounds of their distance bands: those of the first step that has any.

export type TierField = Exclude<keyof CityTariffTier, 'distance_rates'>;

export function bandTemplate(tiers: readonly CityTariffTier[]): readonly DistanceRate[] {
  return tiers.find(({ distance_rates }) => distance_rates?.length)?.distance_rates ?? [];
}

/** "1–30 км", "31–60 км", "Свыше 60 км" */
export function bandRange(template: readonly DistanceRate[], band: number): string {
  const before = template[band - 1]?.max_km ?? 0;
  const end = template[band]?.max_km;
  return end ? `${before + 1}–${end} км` : `Свыше ${before} км`;
}

/** A step without a rate of its own for the band takes its rate for any distance. */
export function bandRate({ distance_rates, per_km }: CityTariffTier, band: DistanceRate): number | undefined {
  return distance_rates?.find(({ max_km }) => max_km === band.max_km)?.per_km ?? per_km;
}

export function withBandRate(
  tier: CityTariffTier,
  template: readonly DistanceRate[],
  edited: DistanceRate,
  rate: number,
): CityTariffTier {
  const distance_rates = template.map((band) => ({
    max_km: band.max_km,
    per_km: band === edited ? rate : (bandRate(tier, band) ?? 0),
  }));
  return { ...tier, per_km: distance_rates[0]?.per_km, distance_rates };
}
