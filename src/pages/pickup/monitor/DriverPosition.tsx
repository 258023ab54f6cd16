/*
 * Shows the last accepted GPS position of the selected route's driver, with its age, its accuracy
 * and warnings about how little it may mean. `DriverPosition` looks up the route's location and,
 * separately, the reference point for planning; `LocationOnMap` then draws either a marker or, for
 * an inexact fix, the circle of possible error. The thresholds come from `gps`, so texts, marker
 * and map choice rest on the same limits.
 */
import { buildPositionMapLinks } from '@/lib/maps/yandexMapLinks';
import { formatCityDateTime, pickupCityTimeZone } from '@/lib/pickup/cityTime';
import type { DriverLocation, PickupRoute, PickupSnapshot } from '@/lib/pickup/records';
import { isPickupRouteCompleted } from '@/lib/pickup/statuses';
import { FieldHint } from '../editor/fields';
import { CHOSEN_ROUTE } from '../route/showChosenRoute';
import { GpsAccuracyAreaMap } from './GpsAccuracyAreaMap';
import { accuracyAreaEmbedUrl, describeGpsFixAge, isApproximate, pointOf, routeReferencePoint } from './gps';
import styles from './RouteMonitor.module.css';

interface DriverPositionProps {
  snapshot: PickupSnapshot;
  now: Date;
  stale: boolean;
  route: PickupRoute;
}

/** Where the driver of the selected route was last, and how far that can be trusted. */
export function DriverPosition({ snapshot, now, stale, route }: DriverPositionProps) {
  // Missing until a first position has been received; the section then tells the driver what to
  // switch on instead of showing a map.
  const location = snapshot.locations.find(({ route_id }) => route_id === route.id);
  // Independent of `location`: a position 480 seconds old is still drawn below, but the reference
  // is then the last marked stop, or null if there is none. A reference of kind "gps" needs no
  // text of its own.
  const reference = routeReferencePoint(snapshot, route.id, now);
  // Times are shown in the zone of the route's city, not in that of the dispatcher's device.
  const timeZone = pickupCityTimeZone(route.city);
  return (
    <section id={CHOSEN_ROUTE} className={`q-card ${styles.position}`} aria-label="Позиция выбранного водителя">
      <h3>{route.snapshot.driver?.name ?? 'Водитель не назначен'}</h3>
      <p>Последняя принятая GPS-позиция</p>
      {location?.warning && (
        <p className="q-warning">
          GPS ненадёжен — {location.warning.toLocaleLowerCase('ru')}. Новые подозрительные координаты не используются.
          Последняя принятая позиция могла устареть.
        </p>
      )}
      {reference?.kind === 'stop' && (
        <p>
          Ориентир для расчёта: {reference.address} · отметка водителя {formatCityDateTime(reference.at, timeZone)}. Это
          адрес последней отмеченной остановки, а не текущее положение.
        </p>
      )}
      {!reference && (
        <p>Нет надёжной позиции или отмеченной остановки для расчёта. Начальную точку нужно выбрать вручную.</p>
      )}
      {location ? (
        <LocationOnMap location={location} now={now} stale={stale} route={route} />
      ) : (
        <>
          <b>Координаты ещё не получены</b>
          <p>Водителю нужно начать маршрут и включить «Передавать моё местоположение» на своём устройстве.</p>
        </>
      )}
      <FieldHint>Адрес следующего забора — план. Положение на карте определяется GPS устройства водителя.</FieldHint>
    </section>
  );
}

function LocationOnMap({
  location,
  now,
  stale,
  route,
}: Omit<DriverPositionProps, 'snapshot'> & { location: DriverLocation }) {
  const age = describeGpsFixAge(location, now);
  const isArea = isApproximate(location);
  // Live means that all of it holds: no warning, a point and not an area, a recent fix, an
  // up-to-date snapshot and a started route. A fix of 45 seconds with 50 m on a started route is
  // live; with 350 m it is not.
  const isLive = !location.warning && !isArea && age.fresh && !stale && route.status === 'started';
  const accuracy = Math.round(location.accuracy);
  const measured = formatCityDateTime(location.measured_at, pickupCityTimeZone(route.city));
  // Null up to and including 200 m, which selects the marker map; from there on the area replaces
  // both the map and the link, so no exact point is suggested.
  const areaUrl = accuracyAreaEmbedUrl(location);
  // The marker's style becomes `pm2blm` for a live position and `pm2grm` for any other.
  const { embed, page } = buildPositionMapLinks(pointOf(location), `pm2${isLive ? 'bl' : 'gr'}m`);
  return (
    <>
      <p className={isLive ? undefined : 'q-warning'}>
        {positionState(location, route, age.fresh && !stale)} · {age.text}
      </p>
      {areaUrl ? (
        <>
          <p>
            Приблизительная область: радиус погрешности {accuracy} м. Круг на карте обозначает область погрешности без
            точного маркера. Оценка устройства не гарантирует достоверность GPS.
          </p>
          <GpsAccuracyAreaMap location={location} />
        </>
      ) : (
        <iframe
          className={styles.map}
          title={`Последняя позиция: ${route.snapshot.driver?.name ?? ''}`}
          src={embed}
          referrerPolicy="no-referrer"
          loading="lazy"
        />
      )}
      <a href={areaUrl ?? page} target="_blank" rel="noreferrer">
        {areaUrl ? 'Открыть приблизительную область' : 'Открыть позицию в Яндекс Картах'}
      </a>
      <p>
        Снята {measured} · точность ±{accuracy} м
      </p>
    </>
  );
}

/**
 * The first case that fits wins. A finished route comes first, since the age of its position no
 * longer matters, and an outdated position is called outdated even if it also has a warning.
 */
function positionState(location: DriverLocation, route: PickupRoute, isCurrent: boolean): string {
  if (isPickupRouteCompleted(route.status)) return 'Последняя позиция завершённого рейса';
  if (!isCurrent) return 'Позиция устарела — водитель мог переместиться';
  if (location.warning) return 'Показана прежняя позиция';
  return isApproximate(location) ? 'Приблизительное положение' : 'Недавно получена';
}
