/*
 * Runs the reconciliation tab in a browser against the test back end, from the catalog hook down
 * to the lists and the dialog. Tab keeps the company's inn in its own state and feeds it to
 * useSverkiCatalog, whose result goes to the order button and to the section, so a press on the
 * one opens the dialog drawn by the other. The tests look at roles, labels and texts on the
 * screen, and at the names of saved downloads. Checks that depend on a load poll until it has
 * arrived.
 */
import { useState } from 'react';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { getCalendarQuarter, getDateRange, getQuarterRange } from '@/lib/dates/periods';
import { holdAnswers, useBackend } from '@/testing/backend';
import { catchDownloads } from '@/testing/downloads';
import { renderPart, sampleAuth } from '@/testing/render';
import { useDocFavorites } from '../useDocFavorites';
import { SverkaOrderButton } from './SverkaOrderButton';
import { SverkiSection } from './SverkiSection';
import { useSverkiCatalog } from './useSverkiCatalog';

const customer = sampleAuth('twoCompanies');
/**
 * The period and the empty set are made once, outside Tab, because the catalog memoizes its
 * filtered acts by their identity; new objects on each render would defeat that.
 */
const YEAR = getDateRange('год');
const ANY_STATE = new Set<string>();

/** Staff have chosen a company before they switched the service mode on. */
const staff = { ...sampleAuth('staff'), inn: '3907128530' };

function Tab({ serviceMode = false }) {
  const auth = serviceMode ? staff : customer;
  // The inn is state so that a press can switch the company while the hooks stay mounted. A fresh
  // mount would have no old rows to get rid of, and the third test would show nothing.
  const [inn, setInn] = useState(auth.inn ?? '');
  const catalog = useSverkiCatalog({
    active: true,
    auth,
    effectiveActiveInn: inn,
    effectiveServiceMode: serviceMode,
    activeCustomerName: 'Балтийская мебель',
    apiDateRange: YEAR,
    edoStatusFilterSet: ANY_STATE,
  });
  return (
    <>
      <button type="button" onClick={() => setInn('3907128530')}>
        Другая компания
      </button>
      <SverkaOrderButton disabled={false} onOpen={catalog.openSverkiOrderModal} />
      <SverkiSection
        {...catalog}
        {...useDocFavorites()}
        effectiveServiceMode={serviceMode}
        tableModeEffective
        docsMotionEnabled={false}
      />
    </>
  );
}

/**
 * The heading counts as a row too: three rows mean two orders, and nth(1) is the first order.
 */
const requests = () => page.getByRole('table', { name: 'Заявки на акт сверки' }).getByRole('row');

test('an act is ordered for the current quarter, and its request leads the list', async () => {
  await renderPart(<Tab />);
  // The loaded orders have to be there before the new one is placed, or its place above them would
  // prove nothing.
  await expect.poll(() => requests().all().length).toBe(3);
  await page.getByRole('button', { name: 'Заказать Акт сверки' }).click();
  const today = new Date();
  const quarter = getQuarterRange(today.getFullYear(), getCalendarQuarter(today));
  await expect.element(page.getByLabelText('Период с')).toHaveValue(quarter.dateFrom);
  await expect.element(page.getByLabelText('Период по')).toHaveValue(quarter.dateTo);
  await page.getByLabelText('Договор').selectOptions('ДХ-30 - Договор складского хранения');
  // The last day of the previous year lies before the start of every quarter of this year, so the
  // check fails on whatever day the test runs.
  await page.getByLabelText('Период по').fill(`${today.getFullYear() - 1}-12-31`);
  await page.getByRole('button', { name: 'Заказать', exact: true }).click();
  await expect.element(page.getByText('Период заканчивается раньше, чем начинается')).toBeVisible();
  await page.getByLabelText('Период по').fill(quarter.dateTo);
  await page.getByRole('button', { name: 'Заказать', exact: true }).click();
  await expect.element(requests().nth(1)).toHaveTextContent('ДХ-30');
  await expect.element(requests().nth(1)).toHaveTextContent('Ожидает формирования');
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test('without contracts or an answer nothing is ordered, and every failure can be seen and tried again', async () => {
  useBackend({ failing: ['/api/sverki-requests', '/api/dogovors'] });
  await renderPart(<Tab />);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Не удалось загрузить заявки');
  // Looked up once, without waiting, because the alert is already there. A failed load must not
  // read as an empty list.
  expect(page.getByText('Заявок пока нет').query()).toBeNull();
  await page.getByRole('button', { name: 'Заказать Акт сверки' }).click();
  const dialog = page.getByRole('dialog');
  await expect.element(dialog.getByText('Не удалось загрузить договоры')).toBeVisible();
  await dialog.getByRole('button', { name: 'Заказать', exact: true }).click();
  await expect.element(dialog.getByText('Заполните период и выберите договор')).toBeVisible();

  // Contracts can be loaded now while the orders' address still fails, so the retry in the dialog
  // succeeds and the order itself is what goes wrong next.
  useBackend({ failing: ['/api/sverki-requests'] });
  await dialog.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(dialog.getByLabelText('Договор')).toBeEnabled();
  await dialog.getByRole('button', { name: 'Заказать', exact: true }).click();
  await expect.element(dialog.getByText('Не удалось создать заявку')).toBeVisible();
});

test('the acts of one company go before those of another one come', async () => {
  await renderPart(<Tab />);
  await expect.element(page.getByText('АС-501')).toBeVisible();
  // Answers are held back so that the moment between the switch and the new rows can be observed.
  // Otherwise the new acts could come before the check and hide that the old ones had lingered.
  const arrive = holdAnswers();
  await page.getByRole('button', { name: 'Другая компания' }).click();
  await expect.element(page.getByText('АС-501')).not.toBeInTheDocument();
  arrive();
  await expect.element(page.getByText('АС-511')).toBeVisible();
});

test('in service mode any act can be fetched, and what is ordered names its company', async () => {
  // Catching starts before the press on the download button, so that the file it saves is
  // recorded.
  const saved = catchDownloads();
  // Wherever the act stands by its date: only rows near the window are drawn.
  await page.viewport(1280, 6000);
  await renderPart(<Tab serviceMode />);
  await page.getByRole('row', { name: 'АС-501' }).getByRole('button', { name: 'Скачать' }).click();
  await expect.poll(() => saved).toEqual(['Akt sverki AS-501.html']);

  // Within this test the name means the text of the customer line and hides the account declared
  // above. The same text is expected first above the orders and then in the dialog.
  const customer = 'Заказчик: Балтийская мебель';
  await expect.element(page.getByText(customer)).toBeVisible();
  await page.getByRole('button', { name: 'Заказать Акт сверки' }).click();
  await expect.element(page.getByRole('dialog')).toHaveTextContent(customer);
});
