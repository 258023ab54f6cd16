/*
 * Runs the customs panel in a browser on a small prepared workbook of two packing lists, 12 with
 * the parcels A and B and 15 with C. Host stands in for the page: it keeps the workbook in state
 * and writes each changed draft back, so an edit in one paper can be seen in another. The tests
 * cover the shared dates and marks, typing without a jumping cursor, downloads that are refused or
 * blocked, and the instructions for the carriers. The backend is replaced through useBackend where
 * an answer matters.
 */
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { isUlSheet } from '@/lib/returns/columns';
import { deleteItogRows, deleteUlRow } from '@/lib/returns/editRows';
import { buildFixSheet } from '@/lib/returns/recompute';
import { findSheet } from '@/lib/returns/sheets';
import type { ReturnsWorkbook } from '@/lib/returns/types';
import { useBackend } from '@/testing/backend';
import { catchDownloads } from '@/testing/downloads';
import { renderPart, sampleAuth } from '@/testing/render';
import { packingList, shipment, workbookOf } from '@/testing/returnsWorkbook';
import { queueSave } from '../saveQueue';
import { CustomsDocumentsPanel } from './CustomsDocumentsPanel';
import { EMPTY_CARRIER_FORM } from './carriers';
import { prepareCustomsData } from './prepareCustoms';

/**
 * Builds the state after a preparation. The argument maps sheet ids such as 'ul-12' to carrier
 * ids; a list that is left out has no carrier.
 */
function preparedWorkbook(carrierOf: Record<string, string> = {}): ReturnsWorkbook {
  const built = workbookOf({
    otpravka: shipment('A', 'B', 'C'),
    ulPrio1: [packingList('12', [{ parcel: 'A' }, { parcel: 'B' }]), packingList('15', [{ parcel: 'C' }])],
  });
  const itog = findSheet(built, 'itog');
  const sheets = built.sheets.map((sheet) =>
    isUlSheet(sheet) ? { ...sheet, tdNumber: '10012020', carrierId: carrierOf[sheet.id] } : sheet,
  );
  // The panel renders nothing without a 'fix' sheet, so one is built from itog.
  const workbook = { ...built, sheets: itog ? [...sheets, buildFixSheet(itog)] : sheets };
  // Prepared last, from the workbook that already has its numbers, carriers and fix sheet. A test
  // that changes rows afterwards gets a preparation that no longer matches them.
  return { ...workbook, tdPrepared: prepareCustomsData(workbook) };
}

/**
 * The id equals the name, so a test can assign a carrier by writing its name.
 */
const CARRIERS = ['ООО «Кварн»', 'ООО «Борт»', 'ООО «Вектор»'].map((name) => ({
  ...EMPTY_CARRIER_FORM,
  id: name,
  name,
}));

function Host({ carriersLoading = false, start = preparedWorkbook }) {
  // The start function runs at mounting only. A rerender with other props keeps the workbook and
  // its draft.
  const [workbook, setWorkbook] = useState(() => start());
  return (
    <CustomsDocumentsPanel
      auth={sampleAuth('returns')}
      jobId="1"
      workbook={workbook}
      carriers={carriersLoading ? [] : CARRIERS}
      carriersLoading={carriersLoading}
      carriersError={null}
      onReloadCarriers={() => {}}
      open
      onDraftChange={(tdDraft) => setWorkbook({ ...workbook, tdDraft })}
      onError={() => {}}
    />
  );
}

/**
 * Takes the first row, '12-0', out of list 12 and leaves tdPrepared as it was, which is what makes
 * the papers outdated.
 */
function withoutFirstParcel(workbook: ReturnsWorkbook): ReturnsWorkbook {
  const sheets = workbook.sheets.map((sheet) => (sheet.id === 'ul-12' ? deleteUlRow(sheet, '12-0') : sheet));
  return { ...workbook, sheets };
}

const openPaper = (name: string) => page.getByRole('button', { name }).click();

test('the proforma and the list of goods share their marks and their date, whichever is changed', async () => {
  await renderPart(<Host />);
  const goods = page.getByRole('textbox', { name: 'ТОВАР ЕАЭС' });
  const title = page.getByRole('textbox', { name: 'Заголовок документа' });
  await goods.fill('ТОВАР ЕАЭС, возврат ');
  // The blank at the end is not taken from under the cursor.
  await expect.element(goods).toHaveValue('ТОВАР ЕАЭС, возврат ');
  // A date field takes the ISO form, while the titles print 05.03.2026. The specification's title
  // holds the date twice, and both places must follow.
  await page.getByLabelText('ВЫВОЗ: дата').fill('2026-03-05');
  await expect.element(title).toHaveValue('Спецификация №1 от 05.03.2026 к CMR б/н от 05.03.2026');

  await openPaper('Проформа');
  await expect.element(goods).toHaveValue('ТОВАР ЕАЭС, возврат ');
  await expect.element(title).toHaveValue('Счет-проформа №1 от 05.03.2026');
  // A number typed by hand has to survive the next change of date: №7 stays and only the date
  // moves to 07.04.2026.
  await title.fill('Счет №7 от 05.03.2026');
  await page.getByLabelText('02 ФТС №: дата').fill('2026-04-07');
  await expect.element(title).toHaveValue('Счет №7 от 07.04.2026');

  await openPaper('Спецификация');
  await expect.element(page.getByLabelText('ВЫВОЗ: дата')).toHaveValue('2026-04-07');
  // The date came over from the proforma, but the №7 did not: each paper keeps its own number.
  await expect.element(title).toHaveValue('Спецификация №1 от 07.04.2026 к CMR б/н от 07.04.2026');
});

test('the number of the consignment note is typed letter by letter where it had none', async () => {
  await renderPart(<Host />);
  const title = page.getByRole('textbox', { name: 'Заголовок документа' });
  await title.fill('Спецификация №1 от 05.03.2026 к CMR');
  // Typed key by key at the end of the title, because filling it in one go would not show whether
  // the text is rewritten between two letters.
  await userEvent.keyboard(' 4511');
  await expect.element(title).toHaveValue('Спецификация №1 от 05.03.2026 к CMR 4511');
  await userEvent.tab();
  const date = page.getByLabelText('02 ФТС №: дата');
  await date.fill('2026-04-07');
  await expect.element(title).toHaveValue('Спецификация №1 от 07.04.2026 к CMR 4511');
});

test('a digit corrected in the middle of the declaration stays where it was typed', async () => {
  await renderPart(<Host />);
  const number = page.getByRole('textbox', { name: 'ТД в шапке' });
  await number.fill('10012020/211226/0001234');
  const field = number.element();
  // Puts the cursor after "10012". Backspace removes the 2 and the 3 takes its place, giving
  // 10013020. Had the cursor jumped to the end after the first key, the 3 would land there.
  if (field instanceof HTMLInputElement) field.setSelectionRange(5, 5);
  await userEvent.keyboard('{Backspace}3');
  await expect.element(number).toHaveValue('10013020/211226/0001234');
});

test('no paper is drawn from a workbook that the server would not replace, and the reason stands beside the button', async () => {
  await renderPart(<Host />);
  useBackend({ failing: ['/api/quarn-returns/job-workbook'] });
  const auth = sampleAuth('returns');
  // Queued while the workbook address fails, so the download finds a save that did not get through
  // and stops before any file is requested.
  queueSave(auth, '1', preparedWorkbook());
  const saved = catchDownloads();
  await page.getByRole('button', { name: 'Скачать', exact: true }).click();
  const reason = page.getByRole('region', { name: 'Таможенное оформление' }).getByRole('alert');
  await expect.element(reason).toHaveTextContent('Файл не создан: последние правки не сохранены.');

  // The next edit gets through, and there is nothing left to tell.
  useBackend({});
  queueSave(auth, '1', preparedWorkbook());
  await expect.element(reason).not.toBeInTheDocument();
  await page.getByRole('button', { name: 'Скачать', exact: true }).click();
  await expect.poll(() => saved).toHaveLength(1);
});

// Both cases change the workbook after its preparation, once in itog and once in the packing list,
// and must block the single download as well as the one for all papers.
test.each([
  ['itog', (workbook: ReturnsWorkbook) => deleteItogRows(workbook, ['itog:121A']).workbook],
  ['its packing list', withoutFirstParcel],
])('no paper is fetched with a parcel that was taken out of %s after the preparation', async (_where, change) => {
  await renderPart(<Host start={() => change(preparedWorkbook())} />);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Нажмите «Подготовить ТД» ещё раз');
  await expect.element(page.getByRole('button', { name: 'Скачать', exact: true })).toBeDisabled();
  await expect.element(page.getByRole('button', { name: 'Скачать все документы' })).toBeDisabled();
});

test('the papers of a session that opens do not draw the page down to them', async () => {
  // Set before rendering, since a scroll would come from an effect that runs right after mounting.
  const scrolled = vi.spyOn(Element.prototype, 'scrollIntoView');
  await renderPart(<Host />);
  await expect.element(page.getByRole('button', { name: 'Проформа' })).toBeVisible();
  expect(scrolled).not.toHaveBeenCalled();
  scrolled.mockRestore();
});

test('no instruction is said to be needless before the carriers are known', async () => {
  // Both lists have the carrier for whom no instruction is needed, which the panel can tell only
  // once the directory is there.
  const start = () => preparedWorkbook({ 'ul-12': 'ООО «Кварн»', 'ul-15': 'ООО «Кварн»' });
  const { rerender } = await renderPart(<Host carriersLoading start={start} />);
  await openPaper('Поручение');
  await expect.element(page.getByText('Загрузка…')).toBeVisible();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  // Only the carriers change here: the workbook in Host's state and the opened tab stay.
  await rerender(<Host start={start} />);
  await expect.element(page.getByText(/^Не требуется/)).toBeVisible();
});

test('each carrier has a contract of its own, which the server gets as it is shown', async () => {
  await renderPart(<Host start={() => preparedWorkbook({ 'ul-12': 'ООО «Борт»', 'ul-15': 'ООО «Вектор»' })} />);
  await openPaper('Поручение');
  await page.getByRole('textbox', { name: 'Номер агентского договора' }).fill('7/27');
  await page.getByLabelText('Дата агентского договора').fill('2027-01-02');
  await page.getByRole('textbox', { name: 'Номер поручения' }).fill('57');
  const head = page.getByRole('region', { name: 'Предпросмотр шапки поручения' });
  await expect.element(head).toHaveTextContent('агентскому договору № 7/27 от 02.01.2027');
  // Shows the instruction for list 15, whose contract must still be the default one after the
  // contract for 12 was changed.
  await page.getByRole('button', { name: '15', exact: true }).click();
  await expect.element(head).toHaveTextContent('агентскому договору № 01/26 от 01.01.2026');

  const requests = vi.spyOn(window, 'fetch');
  await page.getByRole('button', { name: 'Скачать', exact: true }).click();
  // List 15 was never given a number: it follows the 57 typed for 12 and becomes 58. As 15 is the
  // instruction on display, its values are also expected under __merged__.
  const shown = { number: '58', contractNumber: '01/26', contractDate: '01.01.2026' };
  // Polled because the request goes out only after the panel has made sure that the workbook is
  // saved.
  await expect
    .poll(() => JSON.parse(String(requests.mock.lastCall?.[1]?.body)).draft.poruchenie)
    .toMatchObject({
      12: { number: '57', contractNumber: '7/27', contractDate: '02.01.2027' },
      15: shown,
      __merged__: shown,
    });
  requests.mockRestore();
});

// In the last two cases one list has a carrier, with or without need for an instruction, and only
// the other list may be named.
test.each([
  ['all', {}, '12, 15'],
  ['one', { 'ul-12': 'ООО «Кварн»' }, '15'],
  ['one beside an instruction', { 'ul-15': 'ООО «Борт»' }, '12'],
])('packing lists without a carrier are named: %s', async (_which, carrierOf, named) => {
  await renderPart(<Host start={() => preparedWorkbook(carrierOf)} />);
  await openPaper('Поручение');
  await expect.element(page.getByRole('alert')).toHaveTextContent(`Выберите перевозчика для УЛ ${named}.`);
  await expect.element(page.getByText(/^Не требуется/)).not.toBeInTheDocument();
});
