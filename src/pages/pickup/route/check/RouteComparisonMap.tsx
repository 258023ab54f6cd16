/*
 * Draws the current and the proposed order on one map, with a layer control that switches each on
 * and off and serves as the legend. Lines that cannot be drawn are dropped first, and if none is
 * left, a hint takes the place of the map. All drawing happens in the callback that FramedMap
 * gets, with the map library passed in as an argument.
 */
import type { MapLibrary } from '@/lib/maps/mapLibrary';
import { FieldHint } from '../../editor/fields';
import { FramedMap } from '../../FramedMap';
import { comparedPoints, drawableLines, type LatLon, type RouteCheckResult } from './routeCheck';

// The two orders are told apart by their colours, the same in both themes: the map is always light.
const CURRENT = { color: 'blue', weight: 6, opacity: 0.65 };
/**
 * Thinner, dashed and added after the current lines, so that both can be seen where they share a
 * road.
 */
const PROPOSED = { color: 'purple', weight: 4, dashArray: '8 5' };
const POINT = { radius: 6, color: 'black', weight: 2, fillColor: 'white', fillOpacity: 1 };

/** Both orders on the roads. */
export function RouteComparisonMap({ result }: { result: RouteCheckResult }) {
  const current = drawableLines(result.currentGeometry);
  const proposed = drawableLines(result.proposedGeometry);
  // The first point of the first line left, taken from the proposed order if the current one has
  // none. Lines with fewer than two points are already gone, so it is missing only when both lists
  // are empty.
  const start = (current[0] ?? proposed[0])?.[0];
  if (!start) return <FieldHint>Дорожная геометрия недоступна. Сравните порядок в списках.</FieldHint>;

  const lines = (library: MapLibrary, group: LatLon[][], style: typeof CURRENT | typeof PROPOSED) =>
    library.featureGroup(group.map((line) => library.polyline(line, style)));
  return (
    <FramedMap
      title="Сравнение текущего и предложенного маршрутов"
      label="Сравнение маршрутов"
      loadingText="Загрузка карты…"
      failureText="Карта недоступна. Сравните порядок в списках."
      draw={(library, map) => {
        map.setView(start, 12);
        const currentLines = lines(library, current, CURRENT).addTo(map);
        const proposedLines = lines(library, proposed, PROPOSED).addTo(map);
        const names = { 'Текущий — синий': currentLines, 'Предложенный — фиолетовый': proposedLines };
        library.control.layers(undefined, names, { collapsed: false }).addTo(map);
        for (const { at, label } of comparedPoints(result)) {
          library.circleMarker(at, POINT).bindTooltip(label, { permanent: true, direction: 'top' }).addTo(map);
        }
        map.fitBounds(library.featureGroup([currentLines, proposedLines]).getBounds(), { padding: [25, 25] });
      }}
    />
  );
}
