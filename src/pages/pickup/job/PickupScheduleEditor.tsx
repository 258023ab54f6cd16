/*
 * Lets the dispatcher turn one new pickup into a series, by weekdays up to an end date or by a
 * list of single dates. The state belongs to the caller: the mode switch, the chosen pattern and
 * its inputs send partial changes through patch, which merges them into the latest state. From
 * that state and the day of the pickup, datesOf works out the series at render time, and
 * SeriesPreview says how many pickups will come of it. An unfinished series simply shows no
 * preview.
 */
import { Button } from '@mantine/core';
import { IconX } from '@tabler/icons-react';
import type { SetStateAction } from 'react';
import { formatDisplayDate, getDateInfo } from '@/lib/dates/format';
import { toggled } from '@/lib/lists/toggled';
import { expandScheduleDates, type ScheduleUiState, schedulePayloadFromUi } from '@/lib/pickup/schedule';
import { ModeSwitch } from '@/ui/forms/ModeSwitch';
import { IconButton } from '@/ui/IconButton';
import { FieldHint, LabeledInput } from '../editor/fields';
import styles from './PickupScheduleEditor.module.css';

interface PickupScheduleEditorProps {
  /** The day of the pickup itself. */
  startDate: string;
  state: ScheduleUiState;
  /**
   * Takes an updater function as well as a plain state, as a React state setter does. This editor
   * sends functions, so the caller has to apply them to its current state.
   */
  onChange: (change: SetStateAction<ScheduleUiState>) => void;
  /** The pickup exists already: a series begins only with a new one. */
  disabled?: boolean;
}

/**
 * Both patterns take the same props, so the editor can choose one component and render it in a
 * single place.
 */
interface PatternProps extends Pick<PickupScheduleEditorProps, 'startDate' | 'state'> {
  patch: (fields: Partial<ScheduleUiState>) => void;
}

/**
 * The first entry of a pair is the value kept in the state, the second its label. With "as const"
 * the values keep their literal types, so onChoose can hand them to patch without a cast.
 */
const MODES = [
  ['once', 'Разовая'],
  ['periodic', 'Периодическая'],
] as const;
const PATTERNS = [
  ['weekdays', 'Дни недели'],
  ['dates', 'Конкретные даты'],
] as const;

/** Makes one new pickup a series of them. */
export function PickupScheduleEditor({ startDate, state, onChange, disabled = false }: PickupScheduleEditorProps) {
  // Merges into the state as it is when the change is applied, not as it was at render, so two
  // quick changes do not undo each other.
  const patch = (fields: Partial<ScheduleUiState>) => onChange((old) => ({ ...old, ...fields }));
  // Switching the pattern changes only that one field. Weekdays and single dates both stay in the
  // state, so going back and forth loses nothing.
  const Pattern = state.pattern === 'weekdays' ? WeekdaysPattern : DatesPattern;
  return (
    <div className={styles.schedule}>
      <h3>График забора</h3>
      {disabled && (
        <FieldHint>
          График задаётся только при создании нового забора. Эту запись можно перенести на другую дату в поле «Дата
          пикапа».
        </FieldHint>
      )}
      <ModeSwitch
        label="Тип графика"
        modes={MODES}
        value={state.mode}
        disabled={disabled}
        onChoose={(mode) => patch({ mode })}
      />
      {state.mode === 'periodic' && !disabled && (
        <>
          <ModeSwitch
            label="Периодичность"
            modes={PATTERNS}
            value={state.pattern}
            onChoose={(pattern) => patch({ pattern })}
          />
          <Pattern startDate={startDate} state={state} patch={patch} />
        </>
      )}
      {state.mode === 'periodic' && <SeriesPreview dates={datesOf(state, startDate)} />}
    </div>
  );
}

/**
 * The order is part of the logic: position plus one is the weekday number kept in the state, from
 * 1 for Monday to 7 for Sunday.
 */
const WEEKDAYS = ['Пн', 'Вт', 'Ср', 'Чт', 'Пт', 'Сб', 'Вс'];

function WeekdaysPattern({ startDate, state, patch }: PatternProps) {
  const { weekdays, until } = state;
  // The spread makes a new array, so the sort in place never touches the state. A sort without a
  // comparer compares as text, which is right here because the numbers are single digits: adding 3
  // to 1 and 5 gives 1, 3, 5.
  const toggle = (day: number) => patch({ weekdays: [...toggled(weekdays, day)].sort() });
  return (
    <>
      <FieldHint>
        От даты пикапа ({formatDisplayDate(startDate)}) до выбранного окончания — заборы в отмеченные дни недели.
      </FieldHint>
      {/* biome-ignore lint/a11y/useSemanticElements: buttons side by side, not a group of fields */}
      <div className={styles.weekdays} role="group" aria-label="Дни недели">
        {WEEKDAYS.map((name, place) => (
          <button
            key={name}
            type="button"
            aria-pressed={weekdays.includes(place + 1)}
            onClick={() => toggle(place + 1)}
          >
            {name}
          </button>
        ))}
      </div>
      <LabeledInput label="Период по" type="date" required value={until} onChange={(text) => patch({ until: text })} />
    </>
  );
}

function DatesPattern({ startDate, state, patch }: PatternProps) {
  const { dateDraft, extraDates } = state;
  // The day of the pickup can be moved onto one of them.
  const others = extraDates.filter((date) => date !== startDate);
  // Serves both the button and the Enter key. The field is emptied in either case, even when the
  // date was already in the series and nothing is added.
  const add = () => {
    const date = dateDraft.trim();
    const isNew = date !== '' && date !== startDate && !extraDates.includes(date);
    // When isNew is false the spread adds no field, and extraDates stays as it was. Date inputs
    // give year, month and day in that order with leading zeros, so sorting as text is sorting by
    // time.
    patch({ dateDraft: '', ...(isNew && { extraDates: [...extraDates, date].sort() }) });
  };
  // The list appears only when there is a date besides the pickup's own. That one heads the list
  // without a remove button, because it is changed through the date field of the form.
  return (
    <>
      <FieldHint>Дата пикапа выше всегда входит в серию. Добавьте другие даты ниже.</FieldHint>
      <div className={styles.add}>
        <LabeledInput
          label="Добавить дату"
          type="date"
          value={dateDraft}
          onChange={(text) => patch({ dateDraft: text })}
          onKeyDown={(event) => {
            // Other keys must pass untouched, or typing in the field would be blocked.
            if (event.key !== 'Enter') return;
            // The form around the field must not go out half filled in.
            event.preventDefault();
            add();
          }}
        />
        <Button variant="default" disabled={!dateDraft} onClick={add}>
          Добавить
        </Button>
      </div>
      {others.length > 0 && (
        <ul className={styles.dates}>
          <li>{formatDisplayDate(startDate)} (дата пикапа)</li>
          {others.map((date) => (
            <li key={date}>
              {formatDisplayDate(date)}
              <IconButton
                title="Удалить дату"
                aria-label={`Удалить дату ${getDateInfo(date).text}`}
                data-one-press
                onClick={() => patch({ extraDates: extraDates.filter((other) => other !== date) })}
              >
                <IconX size={16} stroke={2} aria-hidden="true" />
              </IconButton>
            </li>
          ))}
        </ul>
      )}
    </>
  );
}

/** None as long as the series is not complete: what is missing is said when the form is saved. */
function datesOf(state: ScheduleUiState, startDate: string): string[] {
  // An incomplete state makes one of these calls throw. Here that is an ordinary stage of filling
  // in the form, so it becomes an empty list and not an error.
  try {
    return expandScheduleDates(schedulePayloadFromUi(state, startDate), startDate);
  } catch {
    return [];
  }
}

/**
 * Up to this many dates are written out one by one; from the ninth on, only the first and the last
 * are named.
 */
const MAX_LISTED = 8;

/**
 * The paragraph stays in the page even when it is empty, because a live region is announced
 * reliably only if it was there before its text changed.
 */
function SeriesPreview({ dates }: { dates: string[] }) {
  const days = dates.map((date) => getDateInfo(date).text);
  // Takes the first and last entries as the ends of the series, so the dates have to arrive in
  // ascending order.
  const listed = days.length > MAX_LISTED ? `с ${days[0]} по ${days.at(-1)}` : days.join(', ');
  return (
    <p role="status">
      {days.length > 0 && (
        <>
          Будет создано заборов: <b>{days.length}</b> — {listed}
        </>
      )}
    </p>
  );
}
