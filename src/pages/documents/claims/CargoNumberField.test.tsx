/*
 * Checks in a real browser when the list of cargo numbers opens and what the keyboard chooses from
 * it. A small wrapper holds the value, since the field only reports what is typed or chosen.
 */
import { useState } from 'react';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { CargoNumberField } from './CargoNumberField';

function Field({ options }: { options: readonly string[] }) {
  const [value, setValue] = useState('');
  return (
    <CargoNumberField value={value} options={options} error={null} autoFocus onType={setValue} onChoose={setValue} />
  );
}

test('the field of a new claim has the focus, and no list covers the next ones until a key or a press asks for it', async () => {
  await renderPart(<Field options={['000117001', '000117002']} />);
  const field = page.getByRole('combobox');
  await expect.element(field).toHaveFocus();
  await expect.element(field).toHaveAttribute('aria-expanded', 'false');
  await userEvent.keyboard('{ArrowDown}');
  // The field is still empty, and an empty text is part of every number, so both are offered.
  await expect.element(page.getByRole('option')).toHaveLength(2);
  await userEvent.keyboard('{Escape}');
  await expect.element(field).toHaveAttribute('aria-expanded', 'false');
  await field.click();
  await expect.element(field).toHaveAttribute('aria-expanded', 'true');
});

test('shipments that are loaded later do not change the number that the arrow keys have reached', async () => {
  const { rerender } = await renderPart(<Field options={['200', '300']} />);
  const field = page.getByLabelText('Номер перевозки');
  await field.click();
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(page.getByRole('option', { selected: true })).toHaveTextContent('200');
  // `100` now stands before the reached `200`. A choice remembered by its place in the list would
  // slip to `100`, and Enter would take the wrong shipment.
  await rerender(<Field options={['100', '200', '300']} />);
  await expect.element(page.getByRole('option', { name: '100' })).toBeVisible();
  await userEvent.keyboard('{Enter}');
  await expect.element(field).toHaveValue('200');
});
