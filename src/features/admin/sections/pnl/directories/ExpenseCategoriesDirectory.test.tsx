import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { ExpenseCategoriesDirectory } from './ExpenseCategoriesDirectory';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const form = page.getByRole('region', { name: 'Добавить категорию' });
const salesRow = () =>
  page.getByRole('table', { name: 'Отдел продаж' }).getByRole('row').filter({ hasText: 'Командировка' });

test('a category asked for elsewhere is added to its subdivision, changed and deleted', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  const prefill = { requestId: '7', categoryName: 'командировка', subdivision: 'sales', type: 'OPEX' } as const;
  await renderPart(<ExpenseCategoriesDirectory adminToken={TOKEN} initialPrefill={prefill} />);
  await expect.element(form.getByLabelText('Статья расхода')).toHaveValue('trip');
  await expect.element(form.getByLabelText('Тип')).toHaveValue('OPEX');
  await form.getByRole('button', { name: 'Добавить' }).click();
  await expect.element(salesRow().getByLabelText('Тип: Командировка')).toHaveValue('OPEX');
  await expect.element(form.getByLabelText('Тип')).toHaveValue('COGS');
  await salesRow().getByLabelText('Тип: Командировка').selectOptions('CAPEX');
  await expect.element(salesRow().getByLabelText('Тип: Командировка')).toHaveValue('CAPEX');
  await salesRow().getByRole('button', { name: 'Удалить Командировка' }).click();
  await expect.element(salesRow()).not.toBeInTheDocument();
});

test('lists that could not be loaded say so, and nothing can be added meanwhile', async () => {
  useBackend({ failing: ['/api/expense-request-categories', '/api/pnl-expense-categories'] });
  await renderPart(<ExpenseCategoriesDirectory adminToken={TOKEN} initialPrefill={null} />);
  await expect.element(form.getByRole('alert')).toHaveTextContent('Не удалось загрузить статьи расходов');
  await expect.element(page.getByText('Ошибка 503')).toBeVisible();
  await expect.element(form.getByRole('button', { name: 'Добавить' })).toBeDisabled();
});
