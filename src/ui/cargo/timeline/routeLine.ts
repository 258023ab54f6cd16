/** A place on the route picture, in hundredths of its width and height. */
export type MapPoint = readonly [x: number, y: number];

type Curve = readonly [start: MapPoint, startHandle: MapPoint, endHandle: MapPoint, end: MapPoint];

export const MOSCOW: MapPoint = [83, 42];
export const KALININGRAD: MapPoint = [17, 61];

const CURVES: readonly Curve[] = [
  [MOSCOW, [70, 48], [55, 54], [42, 56]],
  [[42, 56], [29, 58], [25, 58], KALININGRAD],
];
const POINTS_PER_CURVE = 16;

/** The road from Moscow as short straight pieces. */
export const ROUTE_LINE: readonly MapPoint[] = CURVES.flatMap((curve) =>
  Array.from({ length: POINTS_PER_CURVE + 1 }, (_, index) => pointOnCurve(curve, index / POINTS_PER_CURVE)),
);

function pointOnCurve([start, startHandle, endHandle, end]: Curve, t: number): MapPoint {
  const at = (axis: 0 | 1) =>
    (1 - t) ** 3 * start[axis] +
    3 * (1 - t) ** 2 * t * startHandle[axis] +
    3 * (1 - t) * t ** 2 * endHandle[axis] +
    t ** 3 * end[axis];
  return [at(0), at(1)];
}

/** The share of the road behind a shipment after so many of the nine steps; never nothing and never all of it. */
export function routeProgress(stepCount: number): number {
  return stepCount <= 0 ? 0.14 : Math.min(0.98, 0.18 + (stepCount / 9) * 0.8);
}

/** The road up to this share of it. It runs nearly level, so its width stands for its length. */
export function routeLineUpTo(share: number): MapPoint[] {
  const x = MOSCOW[0] + (KALININGRAD[0] - MOSCOW[0]) * share;
  const next = ROUTE_LINE.findIndex((point) => point[0] <= x);
  const [before, after] = [ROUTE_LINE[next - 1], ROUTE_LINE[next]];
  if (!before || !after) return [...ROUTE_LINE];
  const part = (before[0] - x) / (before[0] - after[0]);
  return [...ROUTE_LINE.slice(0, next), [x, before[1] + (after[1] - before[1]) * part]];
}
