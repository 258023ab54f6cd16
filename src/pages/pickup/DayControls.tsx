/*
 * Lets the user change the city and day that the pickup page shows. Both are read from the page's
 * context, and a choice goes up through onCity and onDate, so nothing is stored here. Drivers get
 * the two buttons folded under a line that names the current day; everybody else gets them in the
 * open, and dispatchers also get the buttons that open the editor for a new job or route.
 */
import { Button } from '@mantine/core';
import { IconPlus } from '@tabler/icons-react';
import { type CityKey, cityLabel } from '@/lib/calculator/transportModes';
import { resolveDateFilterToRange } from '@/lib/dates/dateFilterState';
import { pickupCityToday } from '@/lib/pickup/cityTime';
import { ListDateFilterControl } from '@/ui/filters/ListDateFilterControl';
import { ResetAllFiltersButton } from '@/ui/filters/ResetAllFiltersButton';
import { CityFilterButton } from './CityFilterButton';
import { DayDateFilterButton } from './DayDateFilterButton';
import styles from './dayControls.module.css';
import { usePickupPage } from './pickupContext';
import { useFocusKeptWithin } from './useFocusKeptWithin';
import { BACK_TO_TODAY } from './vocabulary';

interface DayControlsProps {
  onCity: (city: CityKey) => void;
  onDate: (date: string) => void;
}

/** Which city's day the page is about. Drivers rarely change it: theirs is folded away. */
export function DayControls(props: DayControlsProps) {
  // While hasStopInput is set, the fieldset disables both buttons, so that the day cannot change
  // under that input. The summary stands outside it and can still be unfolded.
  const { isDriverMode, hasStopInput, city, date } = usePickupPage();
  if (!isDriverMode) return <DispatcherDay {...props} />;
  return (
    <details className={styles.folded}>
      <summary>
        {cityLabel(city)} · {date.split('-').reverse().join('.')} <b>Сменить день / город</b>
      </summary>
      <fieldset className={styles.controls} disabled={hasStopInput}>
        <CityFilterButton value={city} onChange={props.onCity} />
        <DayDateFilterButton value={date} onChange={props.onDate} />
      </fieldset>
    </details>
  );
}

function DispatcherDay({ onCity, onDate }: DayControlsProps) {
  const { isDispatcher, tab, city, date, now, billingPeriod, openEditor } = usePickupPage();
  // Taken for the chosen city, as two cities can have different dates at one moment: 23:30 in
  // Kaliningrad is 00:30 of the next day in Moscow. It is compared with date as text, so both need
  // the same form.
  const today = pickupCityToday(city, now);
  // Billing goes by a period: its control replaces the day button, and the way back to today is
  // hidden with it.
  const ofPeriod = isDispatcher && tab === 'billing';
  return (
    <div className={styles.controls} {...useFocusKeptWithin<HTMLDivElement>()}>
      {ofPeriod && <ResetAllFiltersButton onReset={() => billingPeriod.setDateFilter('сегодня')} />}
      <CityFilterButton value={city} onChange={onCity} />
      {ofPeriod ? (
        <ListDateFilterControl
          {...billingPeriod}
          apiDateRange={resolveDateFilterToRange(billingPeriod.dateFilter, billingPeriod)}
          showReset={false}
        />
      ) : (
        <DayDateFilterButton value={date} onChange={onDate} />
      )}
      {!ofPeriod && date !== today && (
        <Button variant="default" onClick={() => onDate(today)}>
          {BACK_TO_TODAY}
        </Button>
      )}
      {isDispatcher && (
        <div className={styles.create}>
          <Button leftSection={<IconPlus size={18} />} onClick={() => openEditor({ kind: 'job' })}>
            Забор
          </Button>
          <Button variant="default" leftSection={<IconPlus size={18} />} onClick={() => openEditor({ kind: 'route' })}>
            Маршрут
          </Button>
        </div>
      )}
    </div>
  );
}
