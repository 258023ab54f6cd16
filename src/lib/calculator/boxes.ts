export const BOX_SIZE_KEYS = ['XS', 'S', 'M', 'L', 'XL'] as const;

export type BoxSizeKey = (typeof BOX_SIZE_KEYS)[number];

interface PlaceSize {
  weightKg: number;
  volumeM3: number;
  lengthCm: number;
  widthCm: number;
  heightCm: number;
}

/** What keeps a shipment from being priced and ordered while one of its fields says so. */
export const FAULTY_FIGURES = 'Исправьте отмеченные поля груза';

/** One cargo place of a calculation. */
export interface CalcPlace extends PlaceSize {
  /** The customer orders a box for this place. */
  boxRequired: boolean;
  boxSize?: BoxSizeKey;
}

export interface BoxPreset extends PlaceSize {
  label: BoxSizeKey;
}

/** Which preset each place was last set to, by the place's position. */
export type ActivePresets = Readonly<Record<number, BoxSizeKey>>;

/** The volumes are the tariff's rounded figures, not the exact products of the dimensions. */
const BOX_SIZES: Record<BoxSizeKey, PlaceSize> = {
  XS: { weightKg: 1, volumeM3: 0.005, lengthCm: 20, widthCm: 15, heightCm: 17 },
  S: { weightKg: 3, volumeM3: 0.02, lengthCm: 25, widthCm: 20, heightCm: 40 },
  M: { weightKg: 10, volumeM3: 0.08, lengthCm: 40, widthCm: 40, heightCm: 50 },
  L: { weightKg: 25, volumeM3: 0.2, lengthCm: 50, widthCm: 50, heightCm: 80 },
  XL: { weightKg: 50, volumeM3: 0.5, lengthCm: 80, widthCm: 80, heightCm: 78 },
};

export function boxPreset(label: BoxSizeKey): BoxPreset {
  return { label, ...BOX_SIZES[label] };
}

export const BOX_PRESETS: readonly BoxPreset[] = BOX_SIZE_KEYS.map(boxPreset);

/** The preset's measures; an ordered box of the current place stays ordered and takes the new size. */
export function placeFromBoxPreset({ label, ...size }: BoxPreset, current?: CalcPlace): CalcPlace {
  const boxRequired = current?.boxRequired === true;
  const boxSize = boxRequired ? label : current?.boxSize;
  return { ...size, boxRequired, ...(boxSize && { boxSize }) };
}

/** 0 while a dimension is missing. */
export function volumeM3FromDims(lengthCm: number, widthCm: number, heightCm: number): number {
  const known = lengthCm > 0 && widthCm > 0 && heightCm > 0;
  return known ? (lengthCm * widthCm * heightCm) / 1_000_000 : 0;
}
