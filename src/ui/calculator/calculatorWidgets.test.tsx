/*
 * Checks in a browser the calculator's places editor, its route tabs, a phone field and the hook
 * that places the summary. The fields get their values from outside, so small components here hold
 * the state and feed each change back, as a form would. The tests type, press and resize, then
 * read what the page shows or what a callback was given.
 */
import { useRef, useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { type ActivePresets, boxPreset, type CalcPlace, placeFromBoxPreset } from '@/lib/calculator/boxes';
import { renderPart } from '@/testing/render';
import { RuPhoneInput } from '../forms/RuPhoneInput';
import { CalcPlacesEditor } from './CalcPlacesEditor';
import { CalcRouteCard } from './CalcRouteCard';
import { useQuarnCalcSummaryLayoutSync } from './useQuarnCalcSummaryLayoutSync';

function Places() {
  const [places, setPlaces] = useState<CalcPlace[]>([placeFromBoxPreset(boxPreset('XL'))]);
  const [presets, setPresets] = useState<ActivePresets>({ 0: 'XL' });
  return (
    <>
      <CalcPlacesEditor places={places} onChange={setPlaces} activePresetIdx={presets} onPresetIdxChange={setPresets} />
      <output>{JSON.stringify(places[0])}</output>
    </>
  );
}

const place = (number: number) => page.getByRole('group', { name: `Место ${number}` });
const field = (name: string) => page.getByRole('textbox', { name });

test('dimensions give the volume, and half-typed numbers stay as they are typed', async () => {
  await renderPart(<Places />);
  // Emptying one side does not empty the volume, which is expected to read 0,5 until the length is
  // typed again.
  await userEvent.fill(field('Длина, см'), '');
  await expect.element(field('Объём, м³')).toHaveValue('0,5');
  // Width and height multiply to 0,624 m², so a length of 1 m gives 0,624 m³, and the 60 cm
  // further down give 0,3744.
  await userEvent.type(field('Длина, см'), '100');
  await expect.element(field('Объём, м³')).toHaveValue('0,624');

  await userEvent.clear(field('Вес, кг'));
  // Typed key by key, the value passes through "0" and "0,". A field that rewrote its text from
  // the parsed number would lose the comma.
  await userEvent.type(field('Вес, кг'), '0,5');
  await expect.element(field('Вес, кг')).toHaveValue('0,5');
  await page.getByRole('switch', { name: 'Требуется коробка' }).click();
  await expect.element(page.getByText(/^Не поместится ни в одну коробку/)).toBeVisible();
  await userEvent.fill(field('Длина, см'), '60');
  await expect.element(page.getByText('Размер XL')).toBeVisible();
  // An `output` element has the role of a status. It holds the first place as JSON, so the stored
  // numbers are read here, with a point where the fields show a comma.
  await expect.element(page.getByRole('status')).toHaveTextContent('"weightKg":0.5,"volumeM3":0.3744');

  // Once all three sides are gone the volume goes too, unlike after the length alone.
  for (const side of ['Длина', 'Ширина', 'Высота']) await userEvent.clear(field(`${side}, см`));
  await expect.element(field('Объём, м³')).toHaveValue('');
});

test('the places behind a removed one keep their sizes marked', async () => {
  await renderPart(<Places />);
  await expect.element(page.getByRole('button', { name: 'Удалить' })).not.toBeInTheDocument();
  await page.getByRole('button', { name: 'Добавить место' }).click();
  await place(2).getByRole('button', { name: 'S', exact: true }).click();
  // Sizes are marked by index, so the S of the second place has to move from 1 to 0. Left where it
  // was, the remaining place would show the XL of the removed one.
  await place(1).getByRole('button', { name: 'Удалить' }).click();
  await expect.element(place(2)).not.toBeInTheDocument();
  await expect
    .element(place(1).getByRole('button', { name: 'S', exact: true }))
    .toHaveAttribute('aria-pressed', 'true');
});

test("an arrow key turns the route round, the browser's way back does not", async () => {
  const onDirectionChange = vi.fn();
  await renderPart(<CalcRouteCard direction="mow_kgd" onDirectionChange={onDirectionChange} />);
  // Dispatched by hand for the sake of the result: `dispatchEvent` returns false once a handler
  // has called `preventDefault` on a cancelable event.
  const press = (held: KeyboardEventInit) =>
    page
      .getByRole('tab', { selected: true })
      .element()
      .dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowLeft', bubbles: true, cancelable: true, ...held }));
  // True means that the event was not cancelled, so the browser can still act on it.
  expect(press({ altKey: true })).toBe(true);
  expect(onDirectionChange).not.toHaveBeenCalled();
  press({});
  expect(onDirectionChange).toHaveBeenCalledWith('kgd_mow');
});

function Phone() {
  const [phone, setPhone] = useState('');
  return <RuPhoneInput label="Телефон" value={phone} onChange={setPhone} />;
}

test('a phone number is corrected where the cursor stands', async () => {
  await renderPart(<Phone />);
  const phone = field('Телефон');
  // The leading 8 gives way to +7, and the ten digits behind it fill the mask.
  await userEvent.type(phone, '89991234567');
  await expect.element(phone).toHaveValue('+7 (999) 123-45-67');
  // Behind "123-": the dash goes with the 3, and the 9 comes where the 3 was.
  await userEvent.keyboard('{ArrowLeft>5/}{Backspace}9');
  await expect.element(phone).toHaveValue('+7 (999) 129-45-67');
});

/**
 * Gives the hook a column 600 px wide and 500 px high at the left edge. The anchor's top margin
 * collapses with that of the column, so both begin at the same height and the column's full 500 px
 * lie below the anchor's top.
 */
function SummaryPage() {
  const root = useRef<HTMLElement>(null);
  const anchor = useRef<HTMLDivElement>(null);
  const main = useRef<HTMLDivElement>(null);
  useQuarnCalcSummaryLayoutSync(root, anchor, main, { clampBottomToMain: true });
  return (
    <main ref={root} style={{ position: 'absolute', inset: '0 auto auto 0' }}>
      <div ref={main} style={{ width: 600, height: 500 }}>
        <div ref={anchor} style={{ height: 100, marginTop: 150 }} />
      </div>
    </main>
  );
}

test('the summary is held beside the main column on wide screens only', async () => {
  await page.viewport(1280, 800);
  const { unmount } = await renderPart(<SummaryPage />);
  const root = page.getByRole('main').element();
  const properties = () =>
    ['top', 'left', 'max-height'].map((name) =>
      root instanceof HTMLElement ? root.style.getPropertyValue(`--quarn-docs-summary-sync-${name}`) : null,
    );
  const top = Math.round(page.getByRole('main').element().querySelector('div > div')?.getBoundingClientRect().top ?? 0);
  // Left is the column's right edge at 600 plus the gap of 16. The height is cut to the column's
  // end: with a top of 150 and 72 px kept free at the bottom, the window would allow 800 - 72 -
  // 150 = 578, and the column leaves 500.
  expect(properties()).toEqual([`${top}px`, '616px', '500px']);
  // One pixel below the hook's limit of 769, where it removes its properties, so each of them
  // reads as an empty string.
  await page.viewport(768, 800);
  await expect.poll(properties).toEqual(['', '', '']);
  await page.viewport(1280, 800);
  await expect.poll(() => properties()[1]).toBe('616px');
  unmount();
});
