/*
 * Renders the invoice and cargo lists in a browser and checks which click leads where. One invoice
 * row serves both tests, and the callbacks are mocks whose calls are counted.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { WireRecord } from '@/lib/wire/record';
import { renderPart } from '@/testing/render';
import { EdoCargoCardList } from './EdoCargoCard';
import { InvoiceCardList } from './InvoiceCard';

/**
 * The sum is text with a space and a decimal comma, and the cards must show it as "12 500,50 ₽".
 */
const invoice: WireRecord = {
  Number: '0000-045128',
  DateDoc: '2026-03-10T00:00:00',
  Customer: 'ООО «Тис»',
  INN: '3906204178',
  StateBill: 'Не оплачен',
  SumDoc: '12 500,50',
  List: [{ Operation: 'Перевозка 000118361' }],
};

/**
 * The mock is shared by the tests; only the first one counts its calls.
 */
const favorites = { isInvoiceFavorite: () => false, onToggleInvoiceFavorite: vi.fn(), docsMotionEnabled: false };
const inPage = (list: React.ReactNode) => renderPart(<main style={{ height: 700, overflow: 'auto' }}>{list}</main>);

test('invoices of one number each have their card; its buttons do not open it', async () => {
  // Same number, other date and status: the keys clash, yet two cards must appear.
  const later = { ...invoice, DateDoc: '2026-12-10T00:00:00', StateBill: 'Оплачен' };
  const onOpenInvoice = vi.fn();
  await inPage(<InvoiceCardList items={[invoice, later]} onOpenInvoice={onOpenInvoice} showSums {...favorites} />);
  await expect.element(page.getByText('12 500,50 ₽').nth(1)).toBeVisible();
  await page.getByTitle('В избранное').first().click();
  expect(favorites.onToggleInvoiceFavorite).toHaveBeenCalledExactlyOnceWith('0000-045128');
  expect(onOpenInvoice).not.toHaveBeenCalled();
  // The exact match matters, as "не оплачен" on the first card contains the same word.
  await page.getByText('оплачен', { exact: true }).click();
  expect(onOpenInvoice).toHaveBeenCalledExactlyOnceWith(later);
});

test('the number of a cargo card opens the shipment, everything else the invoice; without access there are no sums', async () => {
  const onOpenInvoice = vi.fn();
  const onOpenCargo = vi.fn();
  // Without a shipment record the card has to live on the invoice alone.
  const item = { cargoNumber: '118361', invoice, cargo: null };
  // Equal to the INN of the invoice, so the partner badge appears and can be clicked below.
  const partners = new Set(['3906204178']);
  const opening = { onOpenInvoice, onOpenCargo, edoPartnerInns: partners };
  await inPage(<EdoCargoCardList items={[item]} showSums={false} {...opening} {...favorites} />);
  await page.getByRole('button', { name: '118361' }).click();
  expect(onOpenCargo).toHaveBeenCalledExactlyOnceWith('118361');
  expect(onOpenInvoice).not.toHaveBeenCalled();
  await expect.element(page.getByRole('article')).not.toHaveTextContent('₽');
  // The badge has no action of its own, so the click must open the invoice.
  await page.getByTitle('Работаем с контрагентом по ЭДО').click();
  expect(onOpenInvoice).toHaveBeenCalledExactlyOnceWith(invoice);
});
