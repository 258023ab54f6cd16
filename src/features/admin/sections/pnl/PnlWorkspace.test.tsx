/*
 * Checks in a browser how the P&L workspace changes views and how a view's frame behaves while its
 * figures load. The first two tests render the whole workspace and work through its menu; the last
 * two render a small view made here from usePnlView and PnlViewFrame. Answers are held back or
 * made to fail through the test backend, so that the states in between can be looked at.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { pnlGet } from '../../pnl/pnlClient';
import { readPnlReport } from '../../pnl/pnlModel';
import type { PnlExpensePrefill } from '../../sectionTypes';
import { PnlViewFrame } from './PnlViewFrame';
import { PnlWorkspace } from './PnlWorkspace';
import { formatRubPnl } from './pnlFormat';
import { usePnlView } from './usePnlView';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const PREFILL: PnlExpensePrefill = { requestId: '1', subdivision: 'sales', type: 'OPEX' };
const entry = (name: string) => page.getByRole('navigation').getByRole('button', { name, exact: true });
const expectOpen = (name: string) => expect.element(entry(name)).toHaveAttribute('aria-current', 'page');

// Takes back the spy on window.confirm, which would otherwise go on answering for later tests.
afterEach(() => vi.restoreAllMocks());

test('a request for a category opens the directory, each new one again', async () => {
  const workspace = (initialView: string, expenseCategoryPrefill: PnlExpensePrefill | null) => (
    <PnlWorkspace adminToken={TOKEN} initialView={initialView} expenseCategoryPrefill={expenseCategoryPrefill} />
  );
  const { rerender } = await renderPart(workspace('dashboard', PREFILL));
  await expectOpen('Справочник расходов');
  await entry('Операции').click();
  await expectOpen('Операции');
  // A copy with the same requestId and contents: the directory opens again because the workspace
  // compares the object, not its fields.
  await rerender(workspace('dashboard', { ...PREFILL }));
  await expectOpen('Справочник расходов');
  // This view can be opened from outside but has no entry in the menu, so no entry at all may be
  // marked as current.
  await rerender(workspace('ref-income', null));
  await expect.element(entry('Справочник расходов')).not.toHaveAttribute('aria-current');
  expect(page.getByRole('navigation').element().querySelector('[aria-current]')).toBeNull();
});

test('costs that are typed and not entered ask before another view takes their place', async () => {
  await renderPart(<PnlWorkspace adminToken={TOKEN} initialView="upload-expenses" />);
  await page.getByRole('button', { name: 'Ввод затрат' }).click();
  await page.getByLabelText('Подразделение').first().selectOptions('Магистраль');
  const amount = page.getByRole('listitem').getByLabelText('Сумма');
  await page.getByLabelText('Статья').selectOptions('Топливо');
  await amount.fill('700');
  // The answer stays false to the end of the test. After saving, the view can therefore change
  // only if no question is asked, which the unchanged call count confirms.
  const question = vi.spyOn(window, 'confirm').mockReturnValue(false);
  await entry('Операции').click();
  expect(question).toHaveBeenCalledTimes(1);
  await expect.element(amount).toHaveValue('700');
  await page.getByRole('button', { name: 'Сохранить' }).click();
  await expect.element(page.getByText('Сохранено', { exact: true })).toBeVisible();
  await entry('Операции').click();
  await expectOpen('Операции');
  expect(question).toHaveBeenCalledTimes(1);
});

function RevenueView({ loadingText }: { loadingText?: string }) {
  // A report without readable revenue becomes -1, so it cannot pass for a load that has brought
  // nothing yet.
  const view = usePnlView(async (query) => readPnlReport(await pnlGet(TOKEN, '/api/pnl', query))?.pnl.revenue ?? -1);
  return (
    <PnlViewFrame title="Выручка" view={view} loadingText={loadingText}>
      <p data-testid="figure">{view.error ?? formatRubPnl(view.data)}</p>
    </PnlViewFrame>
  );
}

test('former figures are dimmed until the new ones come, go after a failure, and need a month', async () => {
  await renderPart(<RevenueView />);
  const figure = page.getByTestId('figure');
  // Waits for the first real figure. The text is read right after this, and a placeholder taken
  // too early would make the comparisons below worthless.
  await expect.element(figure).not.toHaveTextContent(/^0/);
  const shown = figure.element().textContent;
  // Held before the filter changes, because a quick answer could remove the dimming before it is
  // seen. Calling the returned function lets the answers through.
  const answer = holdAnswers('pnl-report');
  await page.getByLabelText('Направление').selectOptions('КГД → МСК');
  // The parent of the figure is the body drawn by PnlFigures, which carries data-former only while
  // a load runs over existing data.
  await expect.element(figure.element().parentElement).toHaveAttribute('data-former');
  expect(figure.element().textContent).toBe(shown);
  answer();
  await expect.element(figure).not.toHaveTextContent(shown ?? '');
  await expect.element(figure.element().parentElement).not.toHaveAttribute('data-former');

  useBackend({ failing: ['/api/pnl-report'] });
  await page.getByLabelText('Тип перевозки').selectOptions('Авто');
  await expect.element(figure).toHaveTextContent('Ошибка 503');
  // Both ends of the period are emptied before the hint is expected.
  await page.getByLabelText('Период с').selectOptions('—');
  await page.getByLabelText('Период по').selectOptions('—');
  await expect.element(page.getByText('Выберите месяц')).toBeVisible();
});

test('a view that gives way to its loading sign keeps the chosen field in focus', async () => {
  await renderPart(<RevenueView loadingText="Загрузка..." />);
  await expect.element(page.getByText('Загрузка...')).not.toBeInTheDocument();
  const answer = holdAnswers('pnl-report');
  const field = page.getByLabelText('Направление');
  // Focused explicitly before the choice, so the later check shows whether the field stayed in the
  // document: an element that is removed loses the focus.
  field.element().focus();
  await field.selectOptions('КГД → МСК');
  await expect.element(page.getByText('Загрузка...')).toBeVisible();
  expect(document.activeElement).toBe(field.element());
  answer();
  await expect.element(page.getByText('Загрузка...')).not.toBeInTheDocument();
});
