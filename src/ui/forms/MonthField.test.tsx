/*
 * Walks the month list by choosing from it, with the chosen month held in state as a form would.
 */
import { useState } from 'react';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { getCurrentMonthYm } from '@/lib/dates/periods';
import { renderPart } from '@/testing/render';
import { MonthField } from './MonthField';

function Period() {
  const [month, setMonth] = useState('');
  return <MonthField label="Месяц" value={month} onChange={setMonth} />;
}

test('every month can be reached, however old, and the way back too', async () => {
  await renderPart(<Period />);
  const field = page.getByLabelText('Месяц');
  const [year = '', number] = getCurrentMonthYm().split('-');
  // The list reaches 24 months around the chosen month, so no step is longer than two years: from
  // 2026 it goes 2024, 2022, 2024, 2026, 2028.
  for (const step of [-2, -4, -2, 0, 2]) {
    const month = `${Number(year) + step}-${number}`;
    await field.selectOptions(month);
    await expect.element(field).toHaveValue(month);
  }
});
