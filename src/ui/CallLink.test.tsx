/*
 * Checks which digits of a free-form phone text reach the tel: link. In "55-66-77 доб. 12, …" the
 * first letter ends the number, leaving 556677.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { CallLink } from './CallLink';

test.each([
  ['+7 (4012) 55-66-77', '+74012556677'],
  ['55-66-77 доб. 12, 8 911 222-33-44', '556677'],
  ['тел. 8 911 222-33-44; 55-66-77', '89112223344'],
  ['55-66-77/78', '556677'],
])('%s dials %s', async (phone, dialled) => {
  await renderPart(<CallLink phone={phone} />);
  await expect.element(page.getByRole('link', { name: phone })).toHaveAttribute('href', `tel:${dialled}`);
});
