/*
 * Shows the current period on a button and, in a dropdown, lets the person replace it; the choice
 * is written into the `DateFilter` state passed in. The dropdown has two views, told apart by
 * `picker`: null lists the presets, a picker key lists concrete weeks, months, quarters or years.
 * An arrow, ArrowRight or a long press leads from a preset to its picker, and "Назад" or ArrowLeft
 * leads back. A choice changes the state first and then closes the dropdown through `onDone`,
 * while the caller holds whether it is open.
 */
import { type KeyboardEvent, type MouseEvent, useEffect, useRef, useState } from 'react';
import { useLongPress } from '@/lib/browser/events';
import { MONTH_NAMES } from '@/lib/dates/calendar';
import type { DateFilterKey } from '@/lib/dates/dateFilterState';
import { type DateRange, getMonthsList, getQuartersList, getWeeksList, getYearsList } from '@/lib/dates/periods';
import { type DateFilter, formatDateFilterLabel } from '@/lib/filters/dateFilter';
import { upperFirst } from '@/lib/format/names';
import { FilterButton } from './FilterButton';
import { FilterDropdownPortal, focusDropdownStart } from './FilterDropdownPortal';
import { FilterMenu, FilterMenuItem, FilterMenuPair } from './FilterMenu';

/**
 * In the order of the menu. `as const` keeps the literal words, so `Preset` is a union of these
 * seven, and `satisfies` still checks that each is a `DateFilterKey`.
 */
const PRESETS = ['сегодня', 'вчера', 'неделя', 'месяц', 'квартал', 'год', 'период'] as const satisfies DateFilterKey[];
type Preset = (typeof PRESETS)[number];

/** Presets of which a certain one can be picked. */
type Picker = 'неделя' | 'месяц' | 'квартал' | 'год';

const PICKER_NAMES: Record<Picker, string> = {
  неделя: 'Выбрать неделю',
  месяц: 'Выбрать месяц',
  квартал: 'Выбрать квартал',
  год: 'Выбрать год',
};

const PRESET_HINTS: Record<Picker, string> = {
  неделя: 'Клик — последние 7 дней; удерживайте — выбор недели (пн–вс)',
  месяц: 'Клик — последний месяц; удерживайте — выбор месяца',
  квартал: 'Клик — текущий квартал; удерживайте — выбор квартала',
  год: 'Клик — 365 дней; удерживайте — выбор года',
};

/**
 * Lengths of the week and year pickers; those of months and quarters, 12 and 4, stand in
 * `pickerEntries`.
 */
const WEEKS_OFFERED = 16;
const YEARS_OFFERED = 6;
const LONG_PRESS_MS = 500;

interface PeriodChoicesProps {
  state: DateFilter;
  /** The days that `state` stands for. */
  range: DateRange;
  /** Offers nothing but the latest weeks. */
  weekOnly?: boolean;
  /** "Период" was chosen; the custom dates hold the period shown so far, and the person wants to change them. */
  onCustom?: () => void;
}

interface PeriodMenuProps extends PeriodChoicesProps {
  open: boolean;
  onOpenChange: (open: boolean) => void;
}

/** The "Дата:" filter: presets, with a picker of weeks, months, quarters and years behind an arrow or a long press. */
export function PeriodMenu({ open, onOpenChange, ...choices }: PeriodMenuProps) {
  const triggerRef = useRef<HTMLButtonElement>(null);
  return (
    <>
      <FilterButton
        ref={triggerRef}
        label="Дата"
        value={formatDateFilterLabel({ ...choices.state, apiDateRange: choices.range })}
        active="always"
        open={open}
        onPress={() => onOpenChange(!open)}
      />
      <FilterDropdownPortal triggerRef={triggerRef} isOpen={open} onClose={() => onOpenChange(false)}>
        <PeriodChoices {...choices} onDone={() => onOpenChange(false)} />
      </FilterDropdownPortal>
    </>
  );
}

function PeriodChoices(props: PeriodChoicesProps & { onDone: () => void }) {
  const { state, range, weekOnly = false, onCustom, onDone } = props;
  // Only the first render reads `weekOnly` here. With it the week picker is the starting view, and
  // neither a back item nor ArrowLeft leads out of it.
  const [picker, setPicker] = useState<Picker | null>(weekOnly ? 'неделя' : null);
  const boxRef = useRef<HTMLDivElement>(null);
  /** The finger that opened the picker still lies on the screen. */
  const isHeld = useRef(false);

  // The focused item goes with its view.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs for each view
  useEffect(() => {
    // Runs on mount too, so the focus enters the menu as soon as it opens, and again after each
    // switch of view.
    if (boxRef.current) focusDropdownStart(boxRef.current);
  }, [picker]);

  // Takes a preset in its general meaning, dropping what a picker had set for it before.
  const choosePreset = (preset: Preset) => {
    if (preset === 'период') {
      // `range` is still the period shown before the choice, so the second quarter of 2026 fills
      // in 2026-04-01 and 2026-06-30 as the dates to edit.
      state.setCustomDateFrom(range.dateFrom);
      state.setCustomDateTo(range.dateTo);
    }
    state.setDateFilter(preset);
    // Null forgets a concrete week picked earlier; otherwise it would stay in the state beside the
    // key that now asks for the general preset. The next three lines do the same for their own
    // selection.
    if (preset === 'неделя') state.setSelectedWeekForFilter(null);
    if (preset === 'месяц') state.setSelectedMonthForFilter(null);
    if (preset === 'квартал') state.setSelectedQuarterForFilter(null);
    if (preset === 'год') state.setSelectedYearForFilter(null);
    onDone();
    // Called after `onDone`, so the menu has been told to close before the caller turns to the
    // custom dates.
    if (preset === 'период') onCustom?.();
  };

  // Hears keys bubbling up from the items. In the preset view `picker` is already null, so
  // ArrowLeft changes nothing there.
  const leavePicker = (event: KeyboardEvent) => {
    if (event.key === 'ArrowLeft' && !weekOnly) setPicker(null);
  };

  // The click that ends a long press goes to whatever the picker has put under the finger.
  const swallowEndOfPress = (event: MouseEvent) => {
    // A click made by the keyboard has `detail` 0 and passes. Stopping the event in the capture
    // phase keeps it from the item's own `onClick`.
    if (isHeld.current && event.detail > 0) event.stopPropagation();
    // One long press costs one click at most; the next one counts again.
    isHeld.current = false;
  };

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys belong to the items inside
    <div
      ref={boxRef}
      onKeyDown={leavePicker}
      onClickCapture={swallowEndOfPress}
      onPointerDownCapture={() => {
        // A new press proves that the earlier finger has left. If its release brought no click,
        // the flag would otherwise swallow this press.
        isHeld.current = false;
      }}
    >
      <FilterMenu key={picker} label="Дата">
        {picker === null &&
          PRESETS.map((preset) => (
            <PresetItem
              key={preset}
              preset={preset}
              chosen={state.dateFilter === preset}
              onChoose={() => choosePreset(preset)}
              onPick={setPicker}
              onHold={(held) => {
                // Set before the view changes, so the mark is there when the finger lifts over the
                // new items.
                isHeld.current = true;
                setPicker(held);
              }}
            />
          ))}
        {picker !== null && !weekOnly && <FilterMenuItem onClick={() => setPicker(null)}>← Назад</FilterMenuItem>}
        {picker !== null &&
          pickerEntries(picker, state).map(({ label, chosen, choose }) => (
            <FilterMenuItem
              key={label}
              chosen={chosen && state.dateFilter === picker}
              onClick={() => {
                // The concrete value and the key belong together: the key alone would leave the
                // previous selection of that kind in force.
                choose();
                state.setDateFilter(picker);
                onDone();
              }}
            >
              {label}
            </FilterMenuItem>
          ))}
      </FilterMenu>
    </div>
  );
}

interface PresetItemProps {
  preset: Preset;
  chosen: boolean;
  onChoose: () => void;
  /** Asked for by the arrow or its key. */
  onPick: (picker: Picker) => void;
  /** Asked for by a long press, which is not over yet. */
  onHold: (picker: Picker) => void;
}

/**
 * Draws a plain item for the three presets without a picker, and an item paired with an arrow for
 * the other four.
 */
function PresetItem({ preset, chosen, onChoose, onPick, onHold }: PresetItemProps) {
  const label = upperFirst(preset);
  const picker = preset === 'сегодня' || preset === 'вчера' || preset === 'период' ? null : preset;
  // Hooks must run in the same order on each render, so this stands before the early return;
  // without a picker the callback does nothing.
  const longPress = useLongPress(LONG_PRESS_MS, () => picker && onHold(picker));
  if (!picker) {
    return (
      <FilterMenuItem chosen={chosen} onClick={onChoose}>
        {label}
      </FilterMenuItem>
    );
  }
  return (
    <FilterMenuPair more={PICKER_NAMES[picker]} onMore={() => onPick(picker)}>
      <FilterMenuItem
        chosen={chosen}
        title={PRESET_HINTS[picker]}
        aria-haspopup="menu"
        aria-keyshortcuts="ArrowRight"
        onClick={onChoose}
        onKeyDown={(event) => {
          if (event.key === 'ArrowRight') onPick(picker);
        }}
        // Touch screens open a menu of their own after a long press.
        onContextMenu={(event) => event.preventDefault()}
        {...longPress}
      >
        {label}
      </FilterMenuItem>
    </FilterMenuPair>
  );
}

/**
 * `chosen` compares with the stored selection alone. The menu also requires that the filter key is
 * this picker, since a selection can outlast a change to another preset.
 */
interface PickerEntry {
  label: string;
  chosen: boolean;
  choose: () => void;
}

/**
 * Turns the offered periods into entries with a common shape. The labels serve as React keys, so
 * they must differ within one list, which is why months and quarters carry the year.
 */
function pickerEntries(picker: Picker, state: DateFilter): PickerEntry[] {
  const { selectedMonthForFilter: month, selectedQuarterForFilter: quarter } = state;
  switch (picker) {
    case 'неделя':
      return getWeeksList(WEEKS_OFFERED).map(({ monday, label }) => ({
        label,
        chosen: state.selectedWeekForFilter === monday,
        choose: () => state.setSelectedWeekForFilter(monday),
      }));
    case 'месяц':
      // Months count from 1 and the names from 0: month 5 reads `MONTH_NAMES[4]`. Year and month
      // are compared by value, as the stored object need not be the offered one.
      return getMonthsList(12).map((offered) => ({
        label: `${MONTH_NAMES[offered.month - 1]} ${offered.year}`,
        chosen: month?.year === offered.year && month.month === offered.month,
        choose: () => state.setSelectedMonthForFilter(offered),
      }));
    case 'квартал':
      return getQuartersList(4).map((offered) => ({
        label: `${offered.quarter} квартал ${offered.year}`,
        chosen: quarter?.year === offered.year && quarter.quarter === offered.quarter,
        choose: () => state.setSelectedQuarterForFilter(offered),
      }));
    case 'год':
      return getYearsList(YEARS_OFFERED).map((year) => ({
        label: String(year),
        chosen: state.selectedYearForFilter === year,
        choose: () => state.setSelectedYearForFilter(year),
      }));
  }
}
