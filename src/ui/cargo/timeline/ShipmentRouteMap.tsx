import { type ComponentProps, type CSSProperties, useEffect, useId, useRef } from 'react';
import { usePrefersReducedMotion } from '@/lib/browser/media';
import { KALININGRAD, type MapPoint, MOSCOW, ROUTE_LINE, routeLineUpTo, routeProgress } from './routeLine';
import styles from './ShipmentRouteMap.module.css';

interface ShipmentRouteMapProps {
  fromCity: string;
  toCity: string;
  /** How many steps are done. */
  stepCount: number;
}

const STOPS: readonly { at: MapPoint; color: string; glow: string }[] = [
  { at: [70, 48], color: 'var(--q-route-start)', glow: 'var(--q-route-start)' },
  { at: [58, 52], color: 'var(--q-route-middle)', glow: 'var(--q-route-start)' },
  { at: [48, 55], color: 'var(--q-route-middle)', glow: 'var(--q-route-start)' },
  { at: [36, 58], color: 'var(--q-route-late)', glow: 'var(--q-route-end)' },
  { at: [26, 60], color: 'var(--q-route-end)', glow: 'var(--q-route-end)' },
];

const place = ([x, y]: MapPoint): CSSProperties => ({ left: `${x}%`, top: `${y}%` });
const svgPoints = (points: readonly MapPoint[]): string => points.map((point) => point.join()).join(' ');

/** The road between Moscow and Kaliningrad, always drawn from Moscow at the right, with the part that is done. */
export function ShipmentRouteMap({ fromCity, toCity, stepCount }: ShipmentRouteMapProps) {
  const gradientId = useId();
  const share = routeProgress(stepCount);
  return (
    <RoutePicture role="img" aria-label={`Маршрут ${fromCity} — ${toCity}`}>
      <svg viewBox="0 0 100 100" preserveAspectRatio="none" aria-hidden="true">
        <linearGradient id={gradientId} gradientUnits="userSpaceOnUse" x1={MOSCOW[0]} x2={KALININGRAD[0]}>
          <stop stopColor="var(--q-route-start)" />
          <stop stopColor="var(--q-route-middle)" offset="0.55" />
          <stop stopColor="var(--q-route-end)" offset="1" />
        </linearGradient>
        <polyline className={styles.road} points={svgPoints(ROUTE_LINE)} />
        <polyline points={svgPoints(routeLineUpTo(share))} stroke={`url(#${gradientId})`} />
      </svg>
      {STOPS.map(({ at, color, glow }) => (
        <span key={at[0]} className={styles.stop} style={{ ...place(at), background: color, color: glow }} />
      ))}
      <Runner share={share} />
      <span className={styles.pin} style={place(MOSCOW)}>
        MSK
      </span>
      <span className={styles.pin} data-end="kgd" style={place(KALININGRAD)}>
        KGD
      </span>
    </RoutePicture>
  );
}

/** The map; bare as long as nobody knows how far the shipment is. */
export function RoutePicture({ children, ...frame }: ComponentProps<'div'>) {
  return (
    <div className={styles.frame} {...frame}>
      <div className={styles.map}>{children}</div>
    </div>
  );
}

const TRIP_MS = 2750;

/** A dot that drives along the road to where the shipment is, and back. For people who prefer less motion it rests there. */
function Runner({ share }: { share: number }) {
  const track = useRef<HTMLSpanElement>(null);
  const isStill = usePrefersReducedMotion();
  useEffect(() => {
    if (isStill) return;
    const line = routeLineUpTo(share);
    const length = MOSCOW[0] - (line.at(-1) ?? MOSCOW)[0];
    const trip = track.current?.animate(
      line.map((point) => ({ transform: shift(point), offset: (MOSCOW[0] - point[0]) / length })),
      { duration: TRIP_MS, direction: 'alternate', easing: 'ease-in-out', iterations: Number.POSITIVE_INFINITY },
    );
    return () => trip?.cancel();
  }, [share, isStill]);
  return (
    <span ref={track} className={styles.track} style={{ transform: shift(routeLineUpTo(share).at(-1) ?? MOSCOW) }}>
      <span className={styles.runner} />
    </span>
  );
}

/** The track is as large as the picture, so that its own size is the measure. */
const shift = ([x, y]: MapPoint): string => `translate(${x}%, ${y}%)`;
