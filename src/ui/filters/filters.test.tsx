/*
 * Tests the filters in a real browser page, from a press or key to the text on the button, the
 * resulting dates and what is stored. `Period` joins the period control to its hooks and prints
 * the range, and `Choices` puts two choice filters into one bar. The period tests prepare
 * `localStorage` before rendering, because the state is read from there, and run against a fixed
 * clock. `hold` imitates a finger, whose release is a separate step.
 */
import { useState } from 'react';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { DATE_FILTER_STORAGE_KEY, type DateFilterState } from '@/lib/dates/dateFilterState';
import { DateFilterProvider, useDateFilter } from '@/lib/filters/dateFilter';
import { useDateFilterRanges } from '@/lib/filters/periodRanges';
import { loadSharedListFilters, saveSharedListFilters } from '@/lib/filters/sharedListFilters';
import { ListContextProvider } from '@/lib/shell/listContext';
import { renderPart } from '@/testing/render';
import { ChoiceFilter, useOneOpen } from './ChoiceFilter';
import { FilterBar } from './FilterBar';
import { ListDateFilterControl } from './ListDateFilterControl';
import { PeriodShortcuts } from './PeriodShortcuts';

/**
 * Months count from 0, so this is 20 May 2026 at one in the morning, local time. In zones more
 * than an hour ahead of UTC the UTC date is still 19 May, so days computed in UTC would show up
 * there.
 */
const NOW = new Date(2026, 4, 20, 1);

// Only `Date` is replaced. Timers stay real, so the waiting done by `expect.element` goes on
// working.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: NOW });
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * Writes a partial state, which leaves the fields not named to the code that loads it.
 */
function store(key: string, state: Partial<DateFilterState>) {
  localStorage.setItem(key, JSON.stringify(state));
}

/**
 * Gives an empty object where nothing has been stored, so a test can read a field without a check.
 */
const stored = (key = DATE_FILTER_STORAGE_KEY): DateFilterState => JSON.parse(localStorage.getItem(key) ?? '{}');

/**
 * Without `storageKey` the tests find the period under `DATE_FILTER_STORAGE_KEY`; with one the
 * screen keeps its own.
 */
function Period({ storageKey, onReset }: { storageKey?: string; onReset?: () => void }) {
  const period = useDateFilter({ storageKey });
  const { apiDateRange } = useDateFilterRanges(period);
  return (
    <>
      <ListDateFilterControl {...period} apiDateRange={apiDateRange} onResetFilters={onReset} />
      <output>
        {apiDateRange.dateFrom} {apiDateRange.dateTo}
      </output>
    </>
  );
}

/**
 * Calls `useDateFilter` by itself, so it reaches the period of `Period` only through a common
 * `DateFilterProvider`.
 */
const Shortcuts = () => <PeriodShortcuts onChoose={useDateFilter().setDateFilter} />;

const trigger = () => page.getByRole('button', { name: /^Дата:/ });
const preset = (name: string) => page.getByRole('menuitemradio', { name, exact: true });
/**
 * An `<output>` element has the role "status" by default.
 */
const shownRange = () => page.getByRole('status');

/** A finger on the item for so long. Returns how it leaves: that goes to the element that is then under it. */
function hold(name: string, milliseconds: number) {
  // The place is measured before the press, since the item may be gone by the time the finger
  // leaves.
  const target = preset(name).element();
  const { x, y } = target.getBoundingClientRect();
  // The timeouts are replaced as well, so the next steps can run the long press at once instead of
  // waiting for it.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], now: NOW });
  target.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  vi.advanceTimersByTime(milliseconds);
  return () => {
    // Looked up at the release: after a long press the picker has taken the place of the preset,
    // and its item gets the events.
    const under = document.elementFromPoint(x + 20, y + 10);
    under?.dispatchEvent(new PointerEvent('pointerup', { bubbles: true }));
    // `detail: 1` marks a click made by a pointer. With 0 it would pass for a keyboard click,
    // which the menu does not swallow.
    under?.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }));
    // Hands the timeouts back to the browser and returns the clock to `NOW`, which the advance had
    // moved.
    vi.useFakeTimers({ toFake: ['Date'], now: NOW });
  };
}

describe('the period', () => {
  test('a short press takes the preset, a long one and the arrow open its picker', async () => {
    store(DATE_FILTER_STORAGE_KEY, { dateFilter: 'сегодня' });
    await renderPart(<Period />);
    await trigger().click();
    // 100 ms is below the 500 ms of a long press, so the release is an ordinary click on the
    // preset.
    hold('Месяц', 100)();
    await expect.element(shownRange()).toHaveTextContent('2026-04-20 2026-05-20');
    await expect.element(preset('Месяц')).not.toBeInTheDocument();

    await trigger().click();
    // 600 ms is past the limit. The finger stays down until the picker is visible, so that the
    // release falls on one of its items.
    const leave = hold('Квартал', 600);
    await expect.element(preset('1 квартал 2026')).toBeVisible();
    leave();
    // Still the preset of the first press: the click that ended the long one has chosen nothing.
    expect(stored().dateFilter).toBe('месяц');
    await preset('1 квартал 2026').click();
    await expect.element(trigger()).toHaveTextContent('Дата: 1 кв. 2026');
    await expect.element(shownRange()).toHaveTextContent('2026-01-01 2026-03-31');

    await trigger().click();
    // The arrow beside a preset has the role "menuitem", while the presets and the picker's
    // periods are "menuitemradio".
    await page.getByRole('menuitem', { name: 'Выбрать год' }).click();
    await preset('2024').click();
    await expect.element(shownRange()).toHaveTextContent('2024-01-01 2024-12-31');
  });

  test('works by keyboard alone', async () => {
    store(DATE_FILTER_STORAGE_KEY, { dateFilter: 'вчера' });
    await renderPart(<Period />);
    await expect.element(shownRange()).toHaveTextContent('2026-05-19 2026-05-19');
    trigger().element().focus();
    await userEvent.keyboard('{Enter}');
    // The focus starts on the chosen preset, not on the first one.
    await expect.element(preset('Вчера')).toHaveFocus();
    // From "Вчера" two steps down lead over "Неделя" to "Месяц", and ArrowRight opens its picker.
    await userEvent.keyboard('{ArrowDown}{ArrowDown}{ArrowRight}');
    await expect.element(page.getByRole('menuitem', { name: 'Назад' })).toHaveFocus();
    // From "Назад" the first step reaches May 2026 and the second April, as the latest month comes
    // first.
    await userEvent.keyboard('{ArrowDown}{ArrowDown}{Enter}');
    await expect.element(shownRange()).toHaveTextContent('2026-04-01 2026-04-30');
    await expect.element(trigger()).toHaveFocus();
  });

  test('in January last December and the fourth quarter can be picked, and nothing that has not begun', async () => {
    // 3 January 2027: the lists have to cross the turn of the year right after their first entry.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2027, 0, 3) });
    await renderPart(<Period />);
    for (const [picker, offered] of [
      ['месяц', ['Январь 2027', 'Декабрь 2026', 'Ноябрь 2026']],
      ['квартал', ['1 квартал 2027', '4 квартал 2026', '3 квартал 2026']],
    ] as const) {
      await trigger().click();
      await page.getByRole('menuitem', { name: `Выбрать ${picker}` }).click();
      await expect.element(preset(offered[0])).toBeVisible();
      const names = page.getByRole('menuitemradio').elements();
      // The current period leads the list, so an entry for a later one would push it from the
      // first place.
      expect(names.slice(0, 3).map(({ textContent }) => textContent)).toEqual(offered);
      await preset(offered[1]).click();
    }
    // The second round has replaced December with the fourth quarter, which ends in the year
    // before.
    await expect.element(shownRange()).toHaveTextContent('2026-10-01 2026-12-31');
  });

  test('"Неделя" is the last seven days of each day, also two weeks after the press', async () => {
    store(DATE_FILTER_STORAGE_KEY, { dateFilter: 'сегодня' });
    const { unmount } = await renderPart(<Period />);
    await trigger().click();
    await preset('Неделя').click();
    // Both ends count: 14 to 20 May is seven days.
    await expect.element(shownRange()).toHaveTextContent('2026-05-14 2026-05-20');
    await unmount();
    // The component is mounted anew with the same storage and a clock two weeks on. Dates fixed at
    // the time of the press would still give 14 to 20 May.
    vi.setSystemTime(new Date(2026, 5, 3));
    await renderPart(<Period />);
    await expect.element(shownRange()).toHaveTextContent('2026-05-28 2026-06-03');
  });

  test('"Период" starts from the days shown so far and refuses a start after the end', async () => {
    // A concrete quarter rather than the preset, so that the expected dates follow from the stored
    // selection.
    store(DATE_FILTER_STORAGE_KEY, { dateFilter: 'квартал', selectedQuarterForFilter: { year: 2026, quarter: 2 } });
    await renderPart(<Period />);
    await trigger().click();
    await preset('Период').click();
    const [from, to] = [page.getByLabelText('Дата начала'), page.getByLabelText('Дата окончания')];
    await expect.element(from).toHaveValue('2026-04-01');
    await expect.element(to).toHaveValue('2026-06-30');

    const apply = page.getByRole('button', { name: 'Применить' });
    // The end is still 30 June, so this start lies after it, and the button stays because the
    // dates are not accepted.
    await from.fill('2026-07-01');
    await apply.click();
    await expect.element(apply).toBeVisible();
    await to.fill('2026-07-02');
    await apply.click();
    await expect.element(shownRange()).toHaveTextContent('2026-07-01 2026-07-02');
    // Closing the dates gives the focus back to the button of the filter.
    await expect.element(trigger()).toHaveFocus();
  });

  // Both rows press the button for the same preset; `useServiceRequest` alone decides how far back
  // it goes. Half a year before 20 May 2026 is 20 November 2025.
  test.each([
    { who: 'a customer', serviceMode: false, shortcut: 'За всё время', label: 'Дата: Все', from: '2000-01-01' },
    // Their lists are asked for anew each minute.
    { who: 'staff', serviceMode: true, shortcut: 'За полгода', label: 'Дата: Полгода', from: '2025-11-20' },
  ])('for $who $shortcut begins on $from, and "Период" goes on from there', async (example) => {
    const { serviceMode, shortcut, label, from } = example;
    const list = { searchText: '', activeInn: '', activeCustomerName: '', showCustomerColumn: serviceMode };
    await renderPart(
      <ListContextProvider value={{ ...list, useServiceRequest: serviceMode }}>
        <DateFilterProvider>
          <Period />
          <Shortcuts />
        </DateFilterProvider>
      </ListContextProvider>,
    );
    await page.getByRole('button', { name: shortcut }).click();
    await expect.element(trigger()).toHaveTextContent(label);
    await expect.element(shownRange()).toHaveTextContent(`${from} 2026-05-20`);
    await trigger().click();
    await preset('Период').click();
    // The custom start takes over the range that was shown, not the dates of an earlier edit.
    await expect.element(page.getByLabelText('Дата начала')).toHaveValue(from);
  });

  test('the reset button resets what is shared, and lets the screen reset its own', async () => {
    // Two states under different keys, so the test can tell which of them the button touches.
    store('own', { dateFilter: 'вчера' });
    store(DATE_FILTER_STORAGE_KEY, { dateFilter: 'год' });
    saveSharedListFilters({ cargoStatusKeys: ['ready'], billStatusKeys: [], typeKeys: [], routeKeys: [] });
    const onReset = vi.fn();
    await renderPart(
      <DateFilterProvider>
        <Period storageKey="own" onReset={onReset} />
      </DateFilterProvider>,
    );
    await page.getByRole('button', { name: 'Сбросить все фильтры' }).click();
    expect(onReset).toHaveBeenCalledOnce();
    // The shared period is today again, including its custom end. The screen's own stays "вчера",
    // because `onReset` is a mock here and resets nothing.
    expect([stored().dateFilter, stored().customDateTo, stored('own').dateFilter]).toEqual([
      'сегодня',
      '2026-05-20',
      'вчера',
    ]);
    expect(loadSharedListFilters().cargoStatusKeys).toEqual([]);
  });

  test('screens under one provider share the period, also with other tabs', async () => {
    await renderPart(
      <DateFilterProvider>
        <Period />
        <Period />
      </DateFilterProvider>,
    );
    await trigger().first().click();
    // Pressed in the first control and expected in the second.
    await preset('Сегодня').click();
    await expect.element(shownRange().last()).toHaveTextContent('2026-05-20 2026-05-20');

    // A write from the same window raises no `storage` event there, so the test dispatches the
    // event another tab would cause.
    store(DATE_FILTER_STORAGE_KEY, { dateFilter: 'год', selectedYearForFilter: 2024 });
    // The new period is already stored, but an event about another key must not make the screens
    // load it.
    window.dispatchEvent(new StorageEvent('storage', { key: 'another key' }));
    await expect.element(shownRange().last()).toHaveTextContent('2026-05-20 2026-05-20');
    window.dispatchEvent(new StorageEvent('storage', { key: DATE_FILTER_STORAGE_KEY }));
    await expect.element(shownRange().last()).toHaveTextContent('2024-01-01 2024-12-31');
  });

  test('a tab that opens or follows leaves the period of the other one as it was chosen there', async () => {
    // Plays the other tab: it stores a state and then reports the change.
    const follow = (state: Partial<DateFilterState>) => {
      store(DATE_FILTER_STORAGE_KEY, state);
      window.dispatchEvent(new StorageEvent('storage', { key: DATE_FILTER_STORAGE_KEY }));
    };
    const ever = { dateFilter: 'все' } as const;
    store(DATE_FILTER_STORAGE_KEY, ever);
    await renderPart(
      <DateFilterProvider>
        <Period />
      </DateFilterProvider>,
    );
    await expect.element(shownRange()).toHaveTextContent('2026-05-14 2026-05-20');
    expect(stored()).toEqual(ever);
    // A different period in between makes the range change, so the wait after the second "все"
    // cannot pass on the old text.
    follow({ dateFilter: 'вчера' });
    await expect.element(shownRange()).toHaveTextContent('2026-05-19 2026-05-19');
    follow(ever);
    await expect.element(shownRange()).toHaveTextContent('2026-05-14 2026-05-20');
    expect(stored()).toEqual(ever);
  });

  test('"Сегодня" moves on at midnight, and when the page is seen again', async () => {
    store(DATE_FILTER_STORAGE_KEY, { dateFilter: 'сегодня' });
    // 200 ms before midnight. Timeouts are real here, so a wait until midnight ends soon after the
    // render.
    vi.setSystemTime(new Date(2026, 4, 20, 23, 59, 59, 800));
    await renderPart(<Period />);
    await expect.element(shownRange()).toHaveTextContent('2026-05-20 2026-05-20');
    // The clock is moved over midnight by hand, so the date is already the next day when that wait
    // ends.
    vi.setSystemTime(new Date(2026, 4, 21, 0, 0, 1));
    await expect.element(shownRange()).toHaveTextContent('2026-05-21 2026-05-21');
    vi.setSystemTime(new Date(2026, 4, 22, 9));
    // The clock has jumped more than a day without a midnight wait running out, so the event has
    // to bring the new date.
    document.dispatchEvent(new Event('visibilitychange'));
    await expect.element(shownRange()).toHaveTextContent('2026-05-22 2026-05-22');
  });
});

const STATUSES = [
  { value: 'ready', label: 'Готов к выдаче' },
  { value: 'delivered', label: 'Доставлено' },
];
const VEHICLES = ['АВ 123', 'Cab 7', 'XY 1'].map((value) => ({ value, label: value }));

/**
 * One filter keeps a set and allows several values; the other keeps a single string, with "all"
 * standing for no choice. `useOneOpen` gives both their open state, so opening one closes the
 * other.
 */
function Choices() {
  const { menu } = useOneOpen<'status' | 'vehicle'>();
  const [statuses, setStatuses] = useState(new Set<string>());
  const [vehicle, setVehicle] = useState('all');
  return (
    <FilterBar>
      <ChoiceFilter label="Статус" options={STATUSES} selected={statuses} onChange={setStatuses} {...menu('status')} />
      <ChoiceFilter
        label="Машина"
        search="Поиск..."
        options={VEHICLES}
        selected={vehicle}
        none="all"
        onChange={setVehicle}
        {...menu('vehicle')}
      />
    </FilterBar>
  );
}

describe('choices', () => {
  const status = () => page.getByRole('button', { name: /^Статус:/ });
  const vehicle = () => page.getByRole('button', { name: /^Машина:/ });

  test('several may be chosen without closing the list; "Все" chooses none', async () => {
    await renderPart(<Choices />);
    await status().click();
    await page.getByRole('menuitemcheckbox', { name: 'Готов к выдаче' }).click();
    await expect.element(status()).toHaveTextContent('Статус: Готов к выдаче');
    await page.getByRole('menuitemcheckbox', { name: 'Доставлено' }).click();
    // With two values chosen the button shows their number instead of the labels.
    await expect.element(status()).toHaveTextContent('Статус: Выбрано: 2');
    await page.getByRole('menuitemradio', { name: 'Все' }).click();
    await expect.element(status()).toHaveTextContent('Статус: Все');
    // "Все" closes the list, unlike the checkboxes, which left it open for the second choice.
    await expect.element(page.getByRole('menu')).not.toBeInTheDocument();
  });

  test('one press elsewhere closes the list and opens the other', async () => {
    await renderPart(<Choices />);
    await status().click();
    await new Promise((resolve) => setTimeout(resolve, 200));
    await vehicle().click();
    // Exactly one menu may be present: the locator fails if it matches two.
    await expect.element(page.getByRole('menu')).toHaveAccessibleName('Машина');

    // Outer spaces and letter case don't count: "Cab 7" contains "ab" and stays, "XY 1" goes.
    await page.getByPlaceholder('Поиск...').fill(' aB ');
    await expect.element(page.getByRole('menuitemradio', { name: 'XY 1' })).not.toBeInTheDocument();
    await userEvent.keyboard('{ArrowDown}{ArrowDown}{Enter}');
    await expect.element(vehicle()).toHaveTextContent('Машина: Cab 7');
    await vehicle().click();
    // The search text does not outlive the closing of the list.
    await expect.element(page.getByPlaceholder('Поиск...')).toHaveValue('');
    await userEvent.keyboard('{Escape}');
    await expect.element(vehicle()).toHaveFocus();
  });
});
