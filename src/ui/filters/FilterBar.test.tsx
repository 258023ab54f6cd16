/*
 * Checks the filter bar, its menus and the range dialog in a browser, since focus, scrolling and
 * computed colours need real layout. `Bar` is the common fixture: five choice filters behind a
 * reset button, with the choices kept in its own state. The tests drive it by keyboard and mouse
 * and find its parts by role and accessible name, alone, in a narrow box, or inside a card or
 * dialog.
 */
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { CardLayer } from '../layers/CardLayer';
import { ModalDialog } from '../layers/ModalDialog';
import { ChoiceFilter, useOneOpen } from './ChoiceFilter';
import { DateRangeDialog } from './DateRangeDialog';
import { FilterBar } from './FilterBar';
import { ResetAllFiltersButton } from './ResetAllFiltersButton';

/**
 * Value and label are the same, so the city passed as chosen is also the text to look for. With
 * "Все" in front, each menu has three items.
 */
const CITIES = ['Москва', 'Калининград'].map((value) => ({ value, label: value }));

/** Five filters of some 120 px each: less than half of them fit into a narrow bar. */
function Bar({ chosen = {} }: { chosen?: Record<string, string> }) {
  const { menu } = useOneOpen<string>();
  // `chosen` is only the starting state; later choices live here.
  const [cities, setCities] = useState(chosen);
  return (
    <FilterBar>
      <ResetAllFiltersButton />
      {['Первый', 'Второй', 'Третий', 'Четвёртый', 'Пятый'].map((name) => (
        <ChoiceFilter
          key={name}
          {...menu(name)}
          label={name}
          options={CITIES}
          selected={cities[name] ?? ''}
          onChange={(city) => setCities({ ...cities, [name]: city })}
        />
      ))}
    </FilterBar>
  );
}

/**
 * Matches the start of the name up to the colon, because the rest changes with the choice:
 * 'Первый: Все' becomes 'Первый: Калининград'.
 */
const filter = (name: string) => page.getByRole('button', { name: new RegExp(`^${name}:`) });
/**
 * Leaves the number out of the pattern, and fits the buttons of both edges, which share this text.
 */
const behindEdge = () => page.getByRole('button', { name: /^Показать выбранные фильтры/ });

test('the row is one stop of the Tab key; arrows go through it, and a closed menu gives the focus back', async () => {
  await renderPart(
    <>
      <Bar />
      <button type="button">Список</button>
    </>,
  );
  const reset = page.getByRole('button', { name: 'Сбросить все фильтры' });
  const list = page.getByRole('button', { name: 'Список' });
  await userEvent.keyboard('{Tab}');
  await expect.element(reset).toHaveFocus();
  await userEvent.keyboard('{Tab}');
  await expect.element(list).toHaveFocus();

  // Going back with Shift+Tab enters the bar again, and End moves to its last filter.
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}{End}');
  await expect.element(filter('Пятый')).toHaveFocus();
  // From the fifth filter the first ArrowRight wraps round to the reset button, the next two reach
  // the first and second filters, and ArrowLeft returns to the first, whose menu Enter opens.
  await userEvent.keyboard('{ArrowRight}{ArrowRight}{ArrowRight}{ArrowLeft}{Enter}');
  await expect.element(page.getByRole('menu')).toHaveAccessibleName('Первый');
  // End goes to the last of the three items, 'Калининград'; choosing it closes the menu.
  await userEvent.keyboard('{End}{Enter}');
  await expect.element(filter('Первый')).toHaveTextContent('Первый: Калининград');
  await expect.element(filter('Первый')).toHaveFocus();
  // Menu items are no Tab stops, so Tab closes the menu and goes on from its button to whatever
  // follows the bar.
  await userEvent.keyboard('{Enter}{Tab}');
  await expect.element(list).toHaveFocus();
  // The bar is entered at the filter used last, not at the reset button.
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}');
  await expect.element(filter('Первый')).toHaveFocus();
});

test('the edges say how many chosen filters lie behind them, and show them', async () => {
  await renderPart(
    <div style={{ width: 360, margin: 24 }}>
      <Bar chosen={{ Первый: 'Москва', Четвёртый: 'Москва', Пятый: 'Москва' }} />
    </div>,
  );
  // The fourth and fifth filters are out of sight; the first is chosen too but visible, so it does
  // not count.
  await expect.element(behindEdge()).toHaveTextContent('2');
  await behindEdge().click();
  await expect.element(filter('Четвёртый')).toBeInViewport({ ratio: 1 });
  // After scrolling, both edges may show a count, and `first` keeps the query to a single button.
  await expect.element(behindEdge().first()).toHaveTextContent('1');
});

test('the reset is red only while a filter narrows the list', async () => {
  await renderPart(<Bar />);
  const colour = () => {
    const icon = page.getByRole('button', { name: 'Сбросить все фильтры' }).element().firstElementChild;
    return icon && getComputedStyle(icon).color;
  };
  // The colour before any choice serves as the reference, so no colour value is fixed in the test.
  const quiet = colour();
  await filter('Второй').click();
  await page.getByRole('menuitemradio', { name: 'Москва' }).click();
  // A plain function does not retry as locators do, so the colour is polled until the change has
  // been drawn.
  await expect.poll(colour).not.toBe(quiet);
  await filter('Второй').click();
  await page.getByRole('menuitemradio', { name: 'Все' }).click();
  await expect.poll(colour).toBe(quiet);
});

/**
 * Card and dialog bear the same name, so one query fits both cases.
 */
const inCard = (onClose: () => void) => (
  <CardLayer label="Отчёт" onClose={onClose}>
    <Bar />
  </CardLayer>
);
const inDialog = (onClose: () => void) => (
  <ModalDialog title="Отчёт" onClose={onClose}>
    <Bar />
  </ModalDialog>
);

test.each([
  ['card', inCard],
  ['dialog', inDialog],
])('a menu opened in a %s is a part of it, and Escape closes the menu alone', async (_name, barIn) => {
  const onClose = vi.fn();
  await renderPart(barIn(onClose));
  // Searching inside the dialog proves that the menu is rendered within that layer and not
  // elsewhere on the page.
  const menu = page.getByRole('dialog', { name: 'Отчёт' }).getByRole('menu', { name: 'Первый' });
  await filter('Первый').click();
  await menu.getByRole('menuitemradio', { name: 'Калининград' }).click();
  await expect.element(filter('Первый')).toHaveTextContent('Первый: Калининград');

  await filter('Первый').click();
  await expect.element(menu).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(menu).not.toBeInTheDocument();
  await expect.element(filter('Первый')).toHaveFocus();
  // The first Escape must stop at the menu; only the second may reach the layer around it.
  expect(onClose).not.toHaveBeenCalled();
  await userEvent.keyboard('{Escape}');
  expect(onClose).toHaveBeenCalledOnce();
});

test('a range dialog with labels of its own takes the dates in any order where it may', async () => {
  const onApply = vi.fn();
  await renderPart(
    <DateRangeDialog
      isOpen
      title="Произвольный период"
      labels={['Дата с', 'Дата по']}
      anyOrder
      dateFrom="2026-05-20"
      dateTo=""
      onApply={onApply}
      onClose={() => undefined}
    />,
  );
  const apply = page.getByRole('button', { name: 'Применить' });
  // The end date is still empty, so this press must apply nothing.
  await apply.click();
  expect(onApply).not.toHaveBeenCalled();
  await page.getByLabelText('Дата по').fill('2026-05-01');
  await apply.click();
  // The later date stays first: the dialog hands the dates over as entered, without swapping them.
  expect(onApply).toHaveBeenCalledWith('2026-05-20', '2026-05-01');
});
