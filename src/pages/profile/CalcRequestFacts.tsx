/*
 * Shows the route, the load, the pickup date and the contacts of a calculator request. Route data
 * comes from the order if there is one, otherwise from the direction chosen in the form; all the
 * rest comes from the form alone. The form is loosely typed wire data, so each value passes
 * through a reader, and what is missing is left out.
 */
import { cityLabel, directionCities } from '@/lib/calculator/transportModes';
import { joinRouteLabel } from '@/lib/cargo/places';
import { ruNumber } from '@/lib/format/numbers';
import { pluralForm } from '@/lib/format/plurals';
import { sumOf } from '@/lib/lists/sumOf';
import { journalRouteLabel, journalRowPoint } from '@/lib/orders/journalRows';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { CallLink } from '@/ui/CallLink';
import { RouteLabelBadge } from '@/ui/cargo/badges';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import styles from './CalcRequestCard.module.css';

interface CalcRequestFactsProps {
  /** The calculator's form as it was left; empty for an order that came another way. */
  form: WireRecord;
  order: WireRecord | null;
}

/** What is to be fetched, when, and whom the driver meets. */
export function CalcRequestFacts({ form, order }: CalcRequestFactsProps) {
  const { from, to } = directionCities(form.direction);
  // Without a direction the label stays empty, whatever cities `directionCities` gave above.
  const enteredRoute = form.direction ? joinRouteLabel(cityLabel(from), cityLabel(to)) : '';
  const route = order
    ? journalRouteLabel(order, journalRowPoint(order, 'from'), journalRowPoint(order, 'to'))
    : enteredRoute;
  // An empty list hides the count and both totals, so that no line of zeros appears.
  const places = rowsOf(form.places);
  // Adds one measure over all places, counting an unreadable value as 0, and rounds to two digits:
  // weights of 30 and 12.5 give '42,5'.
  const total = (measure: string) =>
    ruNumber(
      sumOf(places, (place) => readNumber(place[measure]) ?? 0),
      2,
    );
  return (
    <>
      <p className={styles.facts}>
        <RouteLabelBadge route={route} />
        {places.length > 0 && (
          <>
            <span>
              {places.length} {pluralForm(places.length, 'место', 'места', 'мест')}
            </span>
            <span>{total('weightKg')} кг</span>
            <span>{total('volumeM3')} м³</span>
          </>
        )}
        {asText(form.dataZabora) && (
          <span>
            забор <DateWithWeekday value={asText(form.dataZabora)} />
          </span>
        )}
      </p>
      <Contact at="Забор" side={form.from} />
      <Contact at="Доставка" side={form.to} />
    </>
  );
}

/** At a warehouse the driver meets nobody. */
function Contact({ at, side }: { at: string; side: unknown }) {
  // The side may be missing or of another shape; the fields are then undefined and the check below
  // ends in nothing shown.
  const { mode, phone, fullName } = isRecord(side) ? side : {};
  // A courier with only a phone or only a name is still shown; with neither there is nobody to
  // name.
  if (mode !== 'courier' || !(asText(phone) || asText(fullName))) return null;
  return (
    <p className={styles.facts}>
      <span>
        {at}: {asText(fullName)}
      </span>
      <CallLink phone={asText(phone)} />
    </p>
  );
}
