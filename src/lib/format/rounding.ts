export const toTenths = (value: number): number => Math.round(value * 10) / 10;

/** Roubles to the kopeck, for example. */
export const toHundredths = (value: number): number => Math.round(value * 100) / 100;
