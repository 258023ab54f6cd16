/*
 * Runs AddressSearchField in a browser with a small owner around it that keeps the city, the text
 * and the picked address in state. Typed text goes to the mocked `fetchSuggestions`; a chosen
 * suggestion without coordinates, or a press on the map, goes on to the mocked `geocode`. The
 * outcome is read from the output element below the field. Both mocks are shared by the tests, so
 * a test resets the ones it prepares before it renders. Answers made with `later` stay pending
 * until `arrive`, which lets a test change the city, the text or the map before an answer lands.
 */
import { type FormEvent, useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { AddressSuggestion, GeocodeAnswer, PickedAddress } from '@/lib/calculator/records';
import type { CityKey } from '@/lib/calculator/transportModes';
import { createStreetMap, loadMapLibrary } from '@/lib/maps/mapLibrary';
import { later } from '@/testing/later';
import { renderPart } from '@/testing/render';
import { AddressSearchField } from './AddressSearchField';
import type { FetchSuggestions, GeocodeAddress } from './resolveSuggestion';

// With `spy` the real map functions keep working, and a test can still make a single call of them
// fail.
vi.mock('@/lib/maps/mapLibrary', { spy: true });

const fetchSuggestions = vi.fn<FetchSuggestions>();
const geocode = vi.fn<GeocodeAddress>();

/**
 * Plays the owner that the field expects. The first button changes nothing but the city, the
 * second puts another text in without an address, so each sets off a different effect of the
 * field.
 */
function Field() {
  const [city, setCity] = useState<CityKey>('moscow');
  const [query, setQuery] = useState('');
  const [addr, setAddr] = useState<PickedAddress | null>(null);
  return (
    <>
      <button type="button" style={{ marginBottom: 32 }} onClick={() => setCity('kaliningrad')}>
        Повернуть маршрут
      </button>
      <button
        type="button"
        onClick={() => {
          // While an address is being located `addr` is null already, so it is the changed text
          // that makes the field drop the look-up.
          setQuery('Лесная, 5');
          setAddr(null);
        }}
      >
        Прежний адрес
      </button>
      <AddressSearchField
        side="from"
        city={city}
        query={query}
        setQuery={setQuery}
        addr={addr}
        setAddr={setAddr}
        onQuickCity={(chosen) => {
          // The field leaves emptying the address and the text to its owner, so all three values
          // change here together.
          setCity(chosen);
          setAddr(null);
          setQuery('');
        }}
        fetchSuggestions={fetchSuggestions}
        geocode={geocode}
      />
      <output>{addr ? `${addr.fullAddress} ${addr.point.lat}` : 'нет адреса'}</output>
    </>
  );
}

/**
 * Without `lat` the suggestion has no point, and choosing it has to go through `geocode`. The
 * empty label makes the picked address fall back to another text for its label.
 */
const suggestion = (fullAddress: string, lat?: number): AddressSuggestion => ({
  id: fullAddress,
  uri: '',
  label: '',
  fullAddress,
  ...(lat && { point: { lat, lon: 37 } }),
});
/**
 * The search on the map is named "Город, адрес", which a loose match for "Адрес" would find as
 * well.
 */
const input = () => page.getByRole('combobox', { name: 'Адрес', exact: true });
const option = (name: string) => page.getByRole('option', { name });
/**
 * The hint about coordinates being looked up has the status role too. The output stands after the
 * field, hence the last one.
 */
const chosen = () => page.getByRole('status').last();

// The first request stays pending while the second is answered at once, so the answers come in the
// wrong order. "Лес" is asked first, "Лесн" second, and the late answer to "Лес" must not replace
// the list.
test('asks once the typing pauses, and shows only the newest answer', async () => {
  fetchSuggestions.mockReset();
  const slow = later<AddressSuggestion[]>();
  fetchSuggestions.mockReturnValueOnce(slow.answer).mockResolvedValueOnce([suggestion('Лесная, 5', 55)]);
  await renderPart(<Field />);
  // Holding back timeouts alone freezes the typing pause, while promises and animation frames go
  // on. One letter is below the shortest query, so no list opens; three letters open it with the
  // searching note, but nothing is asked yet.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await userEvent.type(input(), 'Л');
  await expect.element(page.getByRole('listbox')).not.toBeInTheDocument();
  await userEvent.type(input(), 'ес');
  expect(fetchSuggestions).not.toHaveBeenCalled();
  expect(page.getByText('Поиск адреса…').elements()).toHaveLength(1);
  vi.runAllTimers();
  // Real timers have to be back before the next letter, whose own pause must run out by itself.
  vi.useRealTimers();
  await expect.poll(() => fetchSuggestions.mock.calls).toEqual([['Лес', 'moscow']]);
  await userEvent.type(input(), 'н');
  await expect.element(option('Лесная, 5')).toBeVisible();
  slow.arrive([suggestion('Лесопарковая, 1', 54)]);
  await expect.element(option('Лесная, 5')).toBeVisible();

  await userEvent.keyboard('{ArrowDown}{Enter}');
  await expect.element(chosen()).toHaveTextContent('Лесная, 5 55');
  await expect.element(input()).toHaveValue('Лесная, 5');
  // Choosing puts "Лесная, 5" into the field, a text that was not asked for before. No third
  // request follows, because a picked address switches the suggestions off.
  expect(fetchSuggestions).toHaveBeenCalledTimes(2);
});

// The failed look-up leaves the address null and the list open, where the error takes the place of
// the note. The city button then clears the error and the text, and focus returns to the input on
// the next animation frame.
test('a suggestion that cannot be located says so, and the city link starts anew', async () => {
  fetchSuggestions.mockReset().mockResolvedValue([suggestion('Полевая улица')]);
  geocode.mockReset().mockRejectedValueOnce(new Error('Адрес не найден'));
  await renderPart(<Field />);
  await userEvent.type(input(), 'Пол');
  await option('Полевая улица').click();
  await expect.element(page.getByText('Адрес не найден')).toBeVisible();
  await expect.element(chosen()).toHaveTextContent('нет адреса');
  await page.getByRole('button', { name: 'Калининград' }).click();
  await expect.element(input()).toHaveValue('');
  await expect.element(input()).toHaveFocus();
});

// Both presses make the pending look-up outdated, one through the effect on the city, the other
// through the effect on the text and the address.
test.each([
  ['the route was turned round', 'Повернуть маршрут'],
  ['the form has put another one there', 'Прежний адрес'],
])('an address that is located after %s is dropped', async (_, press) => {
  fetchSuggestions.mockReset().mockResolvedValue([suggestion('Полевая улица')]);
  const late = later<GeocodeAnswer>();
  geocode.mockReset().mockReturnValueOnce(late.answer);
  await renderPart(<Field />);
  await userEvent.type(input(), 'Пол');
  await option('Полевая улица').click();
  await expect.element(page.getByText('Уточняем координаты…')).toBeVisible();
  await page.getByRole('button', { name: press }).click();
  await expect.element(page.getByText('Уточняем координаты…')).not.toBeInTheDocument();
  late.arrive({ label: '', fullAddress: 'Москва, Полевая улица', point: { lat: 55, lon: 37 } });
  // The output read the same before the answer arrived. Awaiting a click first gives a wrongly
  // accepted address time to show up.
  await input().click();
  await expect.element(chosen()).toHaveTextContent('нет адреса');
});

// Opening the map does not cancel a look-up, and typing there changes the shared text without
// cancelling it either. The located address becomes the chosen one at once, but its text waits
// until the map closes.
test('an address that is located after the map was opened leaves the search there as it is', async () => {
  fetchSuggestions.mockReset().mockResolvedValue([suggestion('Полевая улица')]);
  const late = later<GeocodeAnswer>();
  geocode.mockReset().mockReturnValueOnce(late.answer);
  await renderPart(<Field />);
  await userEvent.type(input(), 'Пол');
  await option('Полевая улица').click();
  await page.getByRole('button', { name: 'Указать на карте' }).click();
  const search = page.getByRole('combobox', { name: 'Город, адрес' });
  await userEvent.fill(search, 'Лес');
  late.arrive({ label: '', fullAddress: 'Москва, Полевая улица', point: { lat: 55, lon: 37 } });
  await expect.element(page.getByText('Москва, Полевая улица 55')).toBeInTheDocument();
  await expect.element(search).toHaveValue('Лес');
  await page.getByRole('button', { name: 'Назад' }).click();
  // Closing replaces "Лес" with the full address of the choice that landed while the map was open.
  await expect.element(input()).toHaveValue('Москва, Полевая улица');
});

// The first press waits for its address while the second gets one right away. The first answer
// then comes too late and must change neither the search text nor the address to be confirmed.
test('the map takes the address of the spot that was pressed last', async () => {
  const first = later<GeocodeAnswer>();
  geocode.mockReset().mockReturnValueOnce(first.answer);
  geocode.mockResolvedValueOnce({ label: '', fullAddress: 'Вторая улица', point: { lat: 56, lon: 38 } });
  await renderPart(<Field />);
  await page.getByRole('button', { name: 'Указать на карте' }).click();
  const confirm = page.getByRole('button', { name: 'Отправить отсюда' });
  await expect.element(confirm).toBeDisabled();

  // The body stands in until Leaflet has built its container, so that the poll below can wait for
  // a real element to press.
  const area = () => document.querySelector('.leaflet-container') ?? document.body;
  await expect.poll(area).not.toBe(document.body);
  const map = page.elementLocator(area());
  await map.click({ position: { x: 300, y: 300 } });
  await expect.element(page.getByText('Определяем адрес…')).toBeVisible();
  // The library takes a second press within a quarter of a second for a double click.
  await new Promise((resolve) => setTimeout(resolve, 300));
  await map.click({ position: { x: 400, y: 200 } });
  const search = page.getByRole('combobox', { name: 'Город, адрес' });
  await expect.element(search).toHaveValue('Вторая улица');
  first.arrive({ label: '', fullAddress: 'Первая улица', point: { lat: 55, lon: 37 } });
  await expect.element(search).toHaveValue('Вторая улица');

  await confirm.click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  await expect.element(chosen()).toHaveTextContent('Вторая улица 56');
});

// A suggestion chosen on the map is a mere candidate until it is confirmed. Going back therefore
// keeps the address with latitude 55 and restores its text, although the search on the map had
// changed the shared text to "Полевая, 7".
test('a map closed without a choice gives the field the text of its address back', async () => {
  fetchSuggestions.mockReset().mockResolvedValue([suggestion('Лесная, 5', 55)]);
  await renderPart(<Field />);
  await userEvent.type(input(), 'Лес');
  await option('Лесная, 5').click();
  await page.getByRole('button', { name: 'Указать на карте' }).click();
  fetchSuggestions.mockResolvedValue([suggestion('Полевая, 7', 56)]);
  await userEvent.fill(page.getByRole('combobox', { name: 'Город, адрес' }), 'Пол');
  await option('Полевая, 7').click();
  await page.getByRole('button', { name: 'Назад' }).click();
  await expect.element(input()).toHaveValue('Лесная, 5');
  await expect.element(chosen()).toHaveTextContent('Лесная, 5 55');
});

// Here no earlier address exists to restore, so the candidate's text stays in the field. Closing
// the map moves focus to the input, which opens the list, and the same address can be chosen
// there.
test('an address found on the map but not confirmed is offered by the field', async () => {
  fetchSuggestions.mockReset().mockResolvedValue([suggestion('Полевая, 7', 56)]);
  await renderPart(<Field />);
  await page.getByRole('button', { name: 'Указать на карте' }).click();
  await userEvent.fill(page.getByRole('combobox', { name: 'Город, адрес' }), 'Пол');
  await option('Полевая, 7').click();
  await page.getByRole('button', { name: 'Назад' }).click();
  await expect.element(chosen()).toHaveTextContent('нет адреса');
  await option('Полевая, 7').click();
  await expect.element(chosen()).toHaveTextContent('Полевая, 7 56');
});

// Enter is pressed right after the typing and again with the suggestions on show. Neither press
// may reach the form. The handler prevents the default so that a submit would fail the check
// instead of reloading the page.
test('Enter in the field does not send the form around it', async () => {
  fetchSuggestions.mockReset().mockResolvedValue([suggestion('Лесная, 5', 55)]);
  const onSubmit = vi.fn((event: FormEvent) => event.preventDefault());
  await renderPart(
    <form onSubmit={onSubmit}>
      <Field />
      <button type="submit">Отправить</button>
    </form>,
  );
  await userEvent.type(input(), 'Лес{Enter}');
  await expect.element(option('Лесная, 5')).toBeVisible();
  await userEvent.keyboard('{Enter}');
  expect(onSubmit).not.toHaveBeenCalled();
});

// The map can fail while its library loads or while it is created. The second error has no
// message, so the text expected for it has to come from the interface itself.
test.each([
  [
    'Не удалось загрузить карту',
    () => vi.mocked(loadMapLibrary).mockRejectedValueOnce(new Error('Не удалось загрузить карту')),
  ],
  [
    'Карта недоступна',
    () =>
      vi.mocked(createStreetMap).mockImplementationOnce(() => {
        throw new Error();
      }),
  ],
])('without a map (%s) the picker still finds addresses', async (reason, breakMap) => {
  // The failure is set for one call, so it must be in place before the map is opened.
  breakMap();
  fetchSuggestions.mockReset().mockResolvedValue([suggestion('Лесная, 5', 55)]);
  await renderPart(<Field />);
  await page.getByRole('button', { name: 'Указать на карте' }).click();
  await expect.element(page.getByText(reason)).toBeVisible();
  await expect.element(page.getByText('Загрузка карты…')).not.toBeInTheDocument();
  await userEvent.type(page.getByRole('combobox', { name: 'Город, адрес' }), 'Лес');
  await option('Лесная, 5').click();
  await page.getByRole('button', { name: 'Отправить отсюда' }).click();
  await expect.element(chosen()).toHaveTextContent('Лесная, 5 55');
});
