interface Bounds {
  least: number;
  most: number;
  /** Stands in for what is no number. */
  otherwise: number;
}

/** A chosen figure as a whole number that may be sent. */
export function wholeWithin(text: string, { least, most, otherwise }: Bounds): number {
  const whole = Number.parseInt(text, 10);
  return Math.min(most, Math.max(least, Number.isNaN(whole) ? otherwise : whole));
}
