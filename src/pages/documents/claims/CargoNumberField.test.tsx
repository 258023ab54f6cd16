import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { CargoNumberField } from './CargoNumberField';

const doNothing = () => undefined;

test('the field of a new claim has the focus, and no list covers the next ones until a key or a press asks for it', async () => {
  const options = ['000117001', '000117002'];
  await renderPart(
    <CargoNumberField value="" options={options} error={null} autoFocus onType={doNothing} onChoose={doNothing} />,
  );
  const field = page.getByRole('combobox');
  await expect.element(field).toHaveFocus();
  await expect.element(field).toHaveAttribute('aria-expanded', 'false');
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(page.getByRole('option')).toHaveLength(2);
  await userEvent.keyboard('{Escape}');
  await expect.element(field).toHaveAttribute('aria-expanded', 'false');
  await field.click();
  await expect.element(field).toHaveAttribute('aria-expanded', 'true');
});
