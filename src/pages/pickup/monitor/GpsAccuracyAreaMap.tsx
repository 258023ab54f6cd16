/*
 * Draws the circle of possible error around a GPS fix and zooms the map to it, or says that the
 * area is unavailable.
 */
import type { DriverLocation } from '@/lib/pickup/records';
import { FramedMap } from '../FramedMap';

/** The circle in which the driver is somewhere. */
export function GpsAccuracyAreaMap({ location }: { location: DriverLocation }) {
  const { latitude, longitude, accuracy } = location;
  // Zero, negative or non-finite values give no circle that could be drawn or fitted.
  if (![latitude, longitude, accuracy].every(Number.isFinite) || accuracy <= 0) {
    return <p>Приблизительная область недоступна</p>;
  }
  // The key holds all three numbers, so a changed fix mounts a new map and `draw` runs again.
  return (
    <FramedMap
      key={`${latitude} ${longitude} ${accuracy}`}
      title="Приблизительная область GPS"
      label="Область погрешности GPS"
      loadingText="Загрузка карты приблизительного положения…"
      failureText={`Карта недоступна. Радиус погрешности: ${accuracy} м.`}
      draw={(library, map) => {
        // The map needs a view before the circle's bounds can be worked out from it; `fitBounds`
        // then replaces this first zoom.
        map.setView([latitude, longitude], 14);
        const circle = library.circle([latitude, longitude], { radius: accuracy }).addTo(map);
        map.fitBounds(circle.getBounds(), { padding: [24, 24], maxZoom: 17 });
      }}
    />
  );
}
