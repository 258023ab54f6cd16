import { useState } from 'react';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { CargoNumberField } from './CargoNumberField';

function Field({ options }: { options: readonly string[] }) {
  const [value, setValue] = useState('');
  return <CargoNumberField value={value} options={options} error={null} onType={setValue} onChoose={setValue} />;
}

test('shipments that are loaded later do not change the number that the arrow keys have reached', async () => {
  const { rerender } = await renderPart(<Field options={['200', '300']} />);
  const field = page.getByLabelText('Номер перевозки');
  await field.click();
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(page.getByRole('option', { selected: true })).toHaveTextContent('200');
  await rerender(<Field options={['100', '200', '300']} />);
  await expect.element(page.getByRole('option', { name: '100' })).toBeVisible();
  await userEvent.keyboard('{Enter}');
  await expect.element(field).toHaveValue('200');
});
