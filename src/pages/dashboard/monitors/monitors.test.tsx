/*
 * Renders the two monitors in a browser with hand-made rows and spies for callbacks, and checks
 * what a user can read and press. The debt monitor gets raw invoices and shipments, so its tests
 * also run through the matching of the two. The remaining tests cover empty lists, where a failed
 * load must not read as an absence of debts or invoices.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { UnpaidPlanMonitor } from './debt/UnpaidPlanMonitor';
import { EdoHealthMonitor } from './EdoHealthMonitor';

const INVOICE = {
  Number: '0000-052101',
  SumDoc: 7392,
  StateBill: 'Не оплачен',
  List: [{ Operation: 'Перевозка 118101' }],
};
/**
 * The invoice writes this number without its prefix, and the two still have to meet.
 */
const CARGO = { Number: '0000-118101', State: 'В пути', DateArrival: '2026-03-08' };

test('an unpaid invoice leads to its card and to the shipment that it bills', async () => {
  const [onOpen, onOpenInvoice, onOpenCargo, onRetry] = [vi.fn(), vi.fn(), vi.fn(), vi.fn()];
  await renderPart(
    <UnpaidPlanMonitor
      invoices={[INVOICE]}
      cargoItems={[CARGO]}
      loading={false}
      cargoLoading={false}
      error={null}
      showSums
      sort={{ column: null, order: 'asc', press: () => undefined }}
      openKey="0000-052101-118101"
      setOpenKey={() => undefined}
      {...{ onOpen, onOpenInvoice, onOpenCargo, onRetry }}
    />,
  );
  await page.getByRole('button', { name: '118101' }).click();
  // The callback gets the number as the shipment spells it, not the short form on the button.
  expect(onOpenCargo).toHaveBeenCalledWith('0000-118101');
  // Has to stand before the next click, which does call this spy.
  expect(onOpenInvoice).not.toHaveBeenCalled();
  await page.getByRole('button', { name: 'Открыть счёт' }).click();
  expect(onOpenInvoice).toHaveBeenCalledWith(INVOICE);
});

// An empty list has three causes: everything is paid, no payment status can be found, or loading
// failed. For the second, the invoice has a blank status and names 118999, which is not among the
// shipments given, so they can't supply one.
test.each([
  { debt: 'none', invoice: { StateBill: 'Оплачен' }, said: /задолженностей не найдено/ },
  {
    debt: 'unknown',
    invoice: { StateBill: '', List: [{ Operation: 'Перевозка 118999' }] },
    said: /ничего не известно/,
  },
  { debt: 'not loaded', invoice: null, said: /Не удалось проверить/ },
])('without a row to show the monitor says why: debt $debt', async ({ invoice, said }) => {
  const nothing = () => undefined;
  await renderPart(
    <UnpaidPlanMonitor
      invoices={invoice ? [{ ...INVOICE, ...invoice }] : []}
      cargoItems={[CARGO]}
      loading={false}
      cargoLoading={false}
      error={invoice ? null : 'Нет связи'}
      showSums
      sort={{ column: null, order: 'asc', press: nothing }}
      openKey={null}
      {...{ setOpenKey: nothing, onOpenInvoice: nothing, onOpenCargo: nothing, onRetry: nothing }}
    />,
  );
  // Matches any of the three messages, so a wrong one fails with its text shown.
  const summary = page.getByText(/задолженностей не найдено|ничего не известно|Не удалось проверить/).first();
  await expect.element(summary).toHaveTextContent(said);
});

test('invoices that could not be loaded are not called none', async () => {
  const [onOpen, onRetry] = [vi.fn(), vi.fn()];
  await renderPart(<EdoHealthMonitor invoices={[]} loading={false} error="Нет связи" {...{ onOpen, onRetry }} />);
  await expect.element(page.getByText('Нет счетов')).not.toBeInTheDocument();
  await page.getByRole('button', { name: 'Повторить загрузку' }).click();
  expect(onRetry).toHaveBeenCalledOnce();
  expect(onOpen).not.toHaveBeenCalled();
});
