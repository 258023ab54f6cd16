/*
 * Checks that the history below an opened shipment stays in sight when the list around it is
 * refreshed. A wrapper replaces the row with an equal copy while answers are held back, so a
 * reload that hid the table would be noticed.
 */
import { useState } from 'react';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { fetchCargoList } from '@/lib/lists/cargoLists';
import { holdAnswers } from '@/testing/backend';
import { renderPart, sampleAuth } from '@/testing/render';
import { OpenedCargoSteps } from './OpenedCargoSteps';

/**
 * The button sets a copy with the same fields but a new identity, as a refetched list would. An
 * effect that depended on the object itself would run again.
 */
function Refreshed({ row: first }: { row: Perevozka }) {
  const [row, setRow] = useState(first);
  return (
    <>
      <button type="button" onClick={() => setRow({ ...row })}>
        Обновить
      </button>
      <OpenedCargoSteps auth={sampleAuth('twoCompanies')} row={row} onOpenCargo={() => undefined} />
    </>
  );
}

test('an open history stays as it is when the list around it is refreshed', async () => {
  const [row] = await fetchCargoList({
    auth: sampleAuth('twoCompanies'),
    dateFrom: '2000-01-01',
    dateTo: '2099-12-31',
  });
  await renderPart(<Refreshed row={row ?? {}} />, { as: 'twoCompanies' });
  await expect.element(page.getByRole('table')).toBeVisible();
  // Held before the press, since a quick answer could take the spinner away before the test looks
  // for it.
  const answer = holdAnswers();
  await page.getByRole('button', { name: 'Обновить' }).click();
  await expect.element(page.getByRole('table')).toBeVisible();
  await expect.element(page.getByText('Загрузка…')).not.toBeInTheDocument();
  answer();
});
