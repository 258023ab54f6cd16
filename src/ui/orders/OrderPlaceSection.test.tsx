/*
 * Drives the place section in a real browser through a small host component and reads the outcome
 * back as text. The host owns the place, applies every change with changedPlace, loads the sample
 * customer's points and prints six fields of the place joined by bars. The tests pick points by
 * label, press buttons and compare that printed string, so they see what a parent form would
 * receive. The order of steps matters where answers are held back or the backend is switched
 * between failing and working.
 */
import { COMPANIES } from '@backend/sample/companies';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { geocodeOrderAddress } from '@/lib/orders/orderApi';
import { filterPickupPointsForCity } from '@/lib/orders/pickupPoints';
import { changedPlace, emptyCourierPlace, type OrderPlaceState, placeAtWarehouse } from '@/lib/orders/placeState';
import { usePickupPointsList } from '@/lib/orders/usePickupPointsList';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart, sampleAccount } from '@/testing/render';
import { OrderPlaceSection } from './OrderPlaceSection';

// With spy: true the module keeps its real behaviour; its exports are only wrapped so that calls
// can be observed.
vi.mock('@/lib/maps/mapLibrary', { spy: true });

const { login, password } = sampleAccount('twoCompanies');
/**
 * Built once outside the component, so renders of Block hand on the same object.
 */
const SCOPE = { login, password, inn: COMPANIES.yantar.inn, customerName: '' };

interface BlockProps {
  start?: OrderPlaceState;
  courierOnly?: boolean;
  confirmPvzOnMap?: boolean;
}

/**
 * Takes the part of the parent form. `start` is read on mount only, and an option left out stays
 * undefined, so the section's own default applies.
 */
function Block({ start = emptyCourierPlace('moscow'), ...options }: BlockProps) {
  const [state, setState] = useState(start);
  const { pvzList, pvzLoading, pvzError, reloadPvz } = usePickupPointsList(SCOPE, true);
  // The fields that are printed. join() turns null and undefined into nothing, so six fields give
  // five bars: a point without coordinates and phone reads "courier|pvz|ПВЗ|||".
  const { deliveryMode, addressKind, pvzRef, addr, phone } = state;
  return (
    <>
      <OrderPlaceSection
        title="Отправить"
        side="from"
        authScope={SCOPE}
        pvzList={filterPickupPointsForCity(pvzList, 'moscow', SCOPE.inn)}
        pvzLoading={pvzLoading}
        pvzError={pvzError}
        onPvzRetry={reloadPvz}
        pvzTotalCount={pvzList.length}
        state={state}
        onChange={(change) => setState((old) => changedPlace(old, change))}
        defaultCity="moscow"
        {...options}
      />
      <output data-testid="place">
        {[deliveryMode, addressKind, pvzRef && 'ПВЗ', addr?.fullAddress, addr?.point.lat, phone].join('|')}
      </output>
    </>
  );
}

const place = () => page.getByTestId('place');
const points = () => page.getByLabelText('Пункт из справочника');
/**
 * The select is disabled while the list loads or an address is looked up, so this waits for both.
 * Option names match by part of the label, which is why "Фулфилмент" is enough.
 */
const choose = async (name: string) => {
  await expect.element(points()).toBeEnabled();
  await userEvent.selectOptions(points(), page.getByRole('option', { name }));
};

test('a confirmed point is taken at once, and any other one when it has been found', async () => {
  await renderPart(<Block />);
  await choose('Шоурум на Пятницкой, 41');
  await expect.element(place()).toHaveTextContent('courier|pvz|ПВЗ|Шоурум на Пятницкой, 41|55.7391|');
  await choose('Фулфилмент');
  await expect.element(place()).toHaveTextContent(/ПВЗ\|.*Рябиновая улица, 55\|55/);
  // No map knows it: it stays chosen, without a point.
  await choose('Павильон 14-Б');
  await expect.element(page.getByRole('alert')).toHaveTextContent('Адрес не найден');
  await expect.element(place()).toHaveTextContent('courier|pvz|ПВЗ|||');
});

test('a late answer does not replace what was chosen meanwhile', async () => {
  await renderPart(<Block />);
  await expect.element(points()).toBeEnabled();
  // From here answers wait for arrive(). The list has to be there already, as the select stays
  // disabled until it is loaded.
  const arrive = holdAnswers();
  await choose('Фулфилмент');
  await expect.element(page.getByText('Определяем адрес…')).toBeVisible();
  // Going to the warehouse starts the choice over, which makes the lookup still under way
  // outdated.
  await page.getByRole('button', { name: 'Со Склада' }).click();
  arrive();
  await expect.element(place()).toHaveTextContent('point|pvz||Московская область, Подольск');
  // Asked later than the point, so that has been answered too.
  await geocodeOrderAddress(SCOPE, { address: 'Рябиновая улица, 55', city: 'moscow' });
  // The check before could pass simply because the late answer had not been handled yet. Only this
  // second look proves that it changed nothing.
  await expect.element(place()).toHaveTextContent('point|pvz||Московская область, Подольск');
});

test('an unconfirmed point is taken after its confirmation on the map, and then known', async () => {
  await renderPart(<Block confirmPvzOnMap />);
  await choose('Фулфилмент');
  const dialog = page.getByRole('dialog', { name: 'Подтвердите точку ПВЗ на карте' });
  // Closing the dialog drops the found point. The place itself was not touched while the point
  // waited, so the select is back at its empty value.
  await dialog.getByRole('button', { name: 'Закрыть' }).click();
  await expect.element(place()).toHaveTextContent('courier|pvz||');
  await expect.element(points()).toHaveValue('');

  await choose('Фулфилмент');
  await dialog.getByRole('button', { name: 'Сохранить координаты ПВЗ' }).click();
  await expect.element(place()).toHaveTextContent(/ПВЗ\|.*Рябиновая улица, 55/);
  // Leaving the point and coming back shows that the saved coordinates are kept with the loaded
  // list: the second choice needs no dialog.
  await choose('Шоурум');
  await choose('Фулфилмент');
  await expect.element(place()).toHaveTextContent(/ПВЗ\|.*Рябиновая улица, 55/);
  await expect.element(dialog).not.toBeInTheDocument();
});

test('a new address brings the people met there, and going back forgets them', async () => {
  // The start contradicts courierOnly on purpose: the section has to replace the warehouse by an
  // empty courier place by itself.
  await renderPart(<Block start={placeAtWarehouse(emptyCourierPlace('moscow'), 'moscow')} courierOnly />);
  await expect.element(place()).toHaveTextContent('courier|pvz||');
  await expect.element(page.getByRole('button', { name: 'Со Склада' })).not.toBeInTheDocument();
  await page.getByRole('button', { name: 'Новый адрес' }).click();
  await userEvent.type(page.getByLabelText('Телефон'), '8900');
  // The leading 8 is taken as the country code, so 8900 becomes "+7 (900)".
  await expect.element(place()).toHaveTextContent('courier|custom||||+7 (900)');
  await page.getByRole('button', { name: 'Выбрать из ПВЗ' }).click();
  // The pattern is anchored at the end: nothing but bars may follow, so the phone is gone too.
  await expect.element(place()).toHaveTextContent(/courier\|pvz\|+$/);
});

test('points that cannot be loaded say why, leave the chosen one in sight, and can be asked for again', async () => {
  useBackend({ failing: ['/api/pvz-list'] });
  // Point "a" is in no list and has no item of its own, so its label can only come from the query.
  await renderPart(<Block start={{ ...emptyCourierPlace('moscow'), pvzRef: 'a', query: 'Ангар 3' }} />);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка загрузки ПВЗ (503)');
  await expect.element(points()).toHaveDisplayValue('Ангар 3');
  useBackend({});
  await page.getByRole('button', { name: 'Повторить загрузку' }).click();
  await choose('Шоурум');
  await expect.element(place()).toHaveTextContent('ПВЗ|Шоурум');
});
