/*
 * Pins how raw shipment records become placeholder values, and how those values and a template
 * become a notification. The first tables check the bill number, sum and planned date through
 * buildPushTemplateValues; the later tests check which wording renderPushMessage chooses and what
 * the preview shows.
 */
import { expect, test } from 'vitest';
import { buildPushTemplateValues, previewPushTemplate, renderPushMessage } from './renderPushMessage';

const values = (shipment: object) => buildPushTemplateValues('delivered', ' 000141572 ', { ...shipment });

// Leading zeros and the 0000- prefix go. Texts such as 'да' are passed over in favour of '77', and
// 0 is no number. Inside Bills the bare '8' and the nested list are skipped, and the record gives
// 10.
test.each([
  [{}, '—'],
  [{ BillNum: '000001529' }, '1529'],
  [{ BillNum: '0000-000123' }, '123'],
  [{ BillNum: 'Выставлен счёт', Счет: 'да', НомерСчета: '77' }, '77'],
  [{ Invoice: true, InvoiceNumber: 0, InvoiceNum: '—' }, '—'],
  // The shipment's own number in a field for bills ends the search in that record, not in the others.
  [{ Number: '000141572', BillNumber: '141572', InvoiceNum: '9', Invoice: { Number: 45 } }, '45'],
  [{ Number: '7', Bills: ['8', [{ Number: 9 }], { N: '10' }] }, '10'],
  [{ data: { Number: 45, BillNum: 46 } }, '46'],
])('the bill of %j is %j', (shipment, number) => {
  expect(values(shipment).bill_number).toBe(number);
});

// The thousands separator is a no-break space, and toBe would reject a plain one. A comma is the
// decimal mark: 12,5 rounds to 13 and 99,4 to 99.
test.each([
  [{ SumDoc: 125_000 }, '125\u00a0000'],
  [{ SumDoc: '125 000,00' }, '125\u00a0000'],
  [{ SumDoc: '12,5' }, '13'],
  [{ SumDoc: ' ', SumBill: '99,4' }, '99'],
  [{ SumDoc: { rub: 5 }, Bill: { Amount: 7 } }, '7'],
  [{ SumDoc: 'по счёту' }, '—'],
])('the sum of %j is %j', (shipment, sum) => {
  expect(values(shipment).bill_sum).toBe(sum);
});

// A filled direct key wins even with the year 0001; only without one does pickPlannedDeliveryDate
// choose, and there DateVrPlan beats ДатаПрибытияПлан.
test.each([
  [{ DateArrivalPlan: '2026-08-28T10:00:00' }, '28.08.2026'],
  [{ PlanDate: '05/03-2026' }, '05.03.2026'],
  [{ DateArrivalPlan: '0001-01-01T00:00:00', DateVrPlan: '2026-03-10' }, '01.01.0001'],
  [{ ДатаПрибытияПлан: '15.03.2026', DateVrPlan: '2026-03-10' }, '10.03.2026'],
  [{ DateVrPlan: '5.3.2026 23:30', ДатаПлан: '0001-01-01' }, '05.03.2026'],
  [{ DatePlan: 'по факту 5' }, '—'],
])('the planned date of %j is %j', (shipment, day) => {
  expect(values(shipment).plan_date).toBe(day);
});

test('values are shown as they are stored, and an empty receiver hides the older field', () => {
  expect(values({ Mest: 3, W: 12.5, Sender: ' ООО «Ткач» ', Receiver: '', Poluchatel: 'ИП Гром' })).toMatchObject({
    cargo_number: '000141572',
    stage_label: 'Доставлена',
    mest: '3',
    w: '12.5',
    pw: '—',
    sender: 'ООО «Ткач»',
    receiver: '—',
  });
});

const BILL = { BillNum: '000001529' };
const template = (bodyTemplate: string, titleTemplate = '', enabled = true) => ({
  bodyTemplate,
  titleTemplate,
  enabled,
});

// A bill text without its number is replaced once the number is known, so 'Спасибо!' survives only
// for the record without BillNum. The unknown weekly_summary takes the legacy text, which skips
// the empty Receiver.
test.each([
  ['delivered', {}, undefined, 'QUARN', 'Доставлена. № 5'],
  [
    'delivered',
    {},
    template(' {number}: {sender} {In_Transit} ', '{stage_label}!'),
    'Доставлена!',
    '5: — {In_Transit}',
  ],
  ['delivered', {}, template('Текст', 'Имя', false), 'QUARN', ''],
  ['delivered', {}, template('  ', 'Имя'), 'QUARN', 'Доставлена. № 5'],
  ['bill_paid', BILL, template('Спасибо!'), 'QUARN', 'Счет № 1529 по перевозке № 5 оплачен.'],
  ['bill_paid', {}, template('Спасибо!'), 'QUARN', 'Спасибо!'],
  ['daily_summary', {}, template('{unpaid_count}'), 'QUARN', '{unpaid_count}'],
  [
    'weekly_summary',
    { Mest: 2, Receiver: '', Poluchatel: 'ИП Гром' },
    undefined,
    'QUARN',
    'Обновление статуса перевозки. № 5 - мест: 2, платный вес: —, вес: —, объём: —, отправитель: —, получатель: ИП Гром.',
  ],
])('%s of %j with %j', (eventId, shipment, own, title, body) => {
  expect(renderPushMessage(eventId, '5', shipment, { [eventId]: own })).toMatchObject({ title, body });
});

// Handed to renderPushMessage as it is, a disabled template would give an empty body; the preview
// leaves it out and renders its title apart.
test('a template that is switched off shows its own title with the standard text', () => {
  const edited = { eventId: 'app_update', ...template('Версия {version_name}', '{version_name}') };
  expect(previewPushTemplate(edited)).toEqual({ title: '1.3.8', body: 'Версия 1.3.8' });
  expect(previewPushTemplate({ ...edited, enabled: false })).toEqual({
    title: '1.3.8',
    body: 'Вышла новая версия — обновите приложение',
  });
});
