import { BOX_PRESETS, type BoxSizeKey, type CalcPlace } from '@/lib/calculator/boxes';

type Size = Pick<CalcPlace, 'lengthCm' | 'widthCm' | 'heightCm'>;

const sides = ({ lengthCm, widthCm, heightCm }: Size): number[] => [lengthCm, widthCm, heightCm].sort((a, b) => a - b);

export const hasSize = (place: Size): boolean => sides(place).every((side) => side > 0);

/** The smallest box that holds the place, whichever way round; undefined when there is none. */
export function boxFor(place: Size): BoxSizeKey | undefined {
  const needed = sides(place);
  const holds = (box: Size) => sides(box).every((side, index) => side >= (needed[index] ?? 0));
  return hasSize(place) ? BOX_PRESETS.find(holds)?.label : undefined;
}

/** The place as it is ordered: what fits into no box goes without one. */
export function inItsBox({ boxSize: _size, ...place }: CalcPlace): CalcPlace {
  const boxSize = place.boxRequired ? boxFor(place) : undefined;
  return { ...place, boxRequired: boxSize !== undefined, ...(boxSize && { boxSize }) };
}
