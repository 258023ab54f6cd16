/*
 * Checks what the small marks of a shipment show: wording and tone of the badges, the lines of the
 * logistics block, the shortened numbers of the links, and dates with their weekday. Related cases
 * are mostly drawn together and their texts compared at once, so the order of the expected values
 * follows the order of the elements.
 */
import { expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { CargoLogisticsBadges, CargoStatusBadge, PaymentStatusBadge, RouteLabelBadge } from './badges';
import { ActLink, CargoNumberLink, InvoiceLink } from './links';

test('badges word and colour a state', async () => {
  const { container } = await render(
    <>
      <CargoStatusBadge status="Поставлена на доставку в месте прибытия" />
      <CargoStatusBadge status="Доставлена" />
      <CargoStatusBadge status={{ Наименование: 'Готова к выдаче' }} />
      <CargoStatusBadge status="Отменена" />
      <CargoStatusBadge status="" />
      <PaymentStatusBadge status="Не оплачен" />
      <PaymentStatusBadge status="Оплачен частично" />
      <PaymentStatusBadge status="Оплачен" />
      <PaymentStatusBadge status="Отменён" />
      <PaymentStatusBadge status=" " />
    </>,
  );
  // Takes every span in the container, so each badge has to be exactly one span; a nested one
  // would add an entry.
  const badges = [...container.querySelectorAll('span')].map((badge) => `${badge.dataset.tone}: ${badge.textContent}`);
  expect(badges).toEqual([
    'info: на доставке',
    'success: доставлена',
    'ready: готова к выдаче',
    'default: отменена',
    'default: -',
    'danger: не оплачен',
    'warning: оплачен частично',
    'success: оплачен',
    'danger: отменён',
    'default: -',
  ]);
});

test('only the paying customer sees the bill; a row that says nothing has one line', async () => {
  const lines = async (item: Perevozka) => {
    const { container, unmount } = await render(<CargoLogisticsBadges item={item} showPayment />);
    // One text for each line of the block. Neighbouring badges have no space between them in the
    // text, hence "не оплаченв пути" below.
    const texts = [...(container.firstElementChild?.children ?? [])].map((line) => line.textContent);
    await unmount();
    return texts;
  };
  const row: Perevozka = { StateBill: 'Не оплачен', State: 'В пути' };
  expect(await lines({ ...row, _roles: ['Sender', 'Customer'] })).toEqual(['пикап→доставка', 'не оплаченв пути']);
  // `_role` names a single role where `_roles` gives a list. The sender gets no bill although the
  // row has one.
  expect(await lines({ ...row, _role: 'Sender' })).toEqual(['пикап→доставка', 'в пути']);
  // With the bill withheld and the state blank, the second line is not drawn at all.
  expect(await lines({ ...row, _role: 'Sender', State: ' ' })).toEqual(['пикап→доставка']);
});

test('links show the short number, open with what is stored and keep the press from the row', async () => {
  const open = vi.fn();
  const openRow = vi.fn();
  const screen = await render(
    // biome-ignore lint/a11y: a stand-in for a pressable row
    <div onClick={openRow}>
      <CargoNumberLink number=" 0000-000123 " onOpen={open} />
      <InvoiceLink number="0045" onOpen={open} />
      <ActLink act={{ number: '0000-77', Sum: 5 }} onOpen={open} />
      <CargoNumberLink number="000" />
      <CargoNumberLink number=" " onOpen={open} />
      <RouteLabelBadge route=" " />
    </div>,
  );
  for (const name of ['123', '45', '77']) await screen.getByRole('button', { name }).click();
  // The buttons read 123, 45 and 77, but the callback gets the stored value: the cargo number with
  // its zeros and without the outer spaces, the invoice number wrapped in a record, and the act
  // whole.
  expect(open.mock.calls).toEqual([['0000-000123'], [{ Number: '0045' }], [{ number: '0000-77', Sum: 5 }]]);
  expect(openRow).not.toHaveBeenCalled();
  // Three of the six marks are plain text: the number without `onOpen`, the blank number and the
  // blank route.
  expect(screen.getByRole('button').all()).toHaveLength(3);
  // Read as 123, 45 and 77 from the buttons, 0 for the number made of zeros, then one dash for the
  // blank number and one for the blank route.
  expect(screen.container.textContent).toBe('12345770——');
});

test('a date has its weekday, and what is no date none', async () => {
  const { container } = await render(
    <>
      <DateWithWeekday value="2026-12-13T10:00:00" omitYear />
      <DateWithWeekday value="уточняется" omitYear />
      <DateWithWeekday value="" />
      <DateWithWeekday value="0001-01-01T00:00:00" />
    </>,
  );
  // 13 December 2026 is a Sunday. Text that is no date is shown as it came, while an empty value
  // and the date in year 1 both give a dash.
  expect([...container.children].map((date) => date.textContent)).toEqual(['вс, 13.12', 'уточняется', '-', '-']);
});
