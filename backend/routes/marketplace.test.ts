/*
 * Checks the marketplace pages through their HTTP routes: paging and filters, the summary and its
 * refresh, imports, boxes entered by hand and the rights of the roles. Each test calls open for a
 * backend of its own, so imports and deletions do not reach the others and the sample counts hold
 * at the start. The helpers it returns sign in as the administrator unless send is told otherwise.
 */
import { expect, test } from 'vitest';
import { isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { createBackend } from '../app';
import { SAMPLE_LOGINS } from '../sample/logins';

const { marketplace: seller, marketplaceAdmin: admin, driver } = SAMPLE_LOGINS;
const headersOf = ({ login, password }: { login: string; password: string }) => ({
  'x-login': login,
  'x-password': password,
});

function open() {
  const backend = createBackend();
  const send = async (
    path: string,
    init: RequestInit = {},
    who: typeof seller | typeof admin | typeof driver = admin,
  ) => {
    // The spread comes last, so headers given in init would replace the sign-in, not add to it.
    const response = await backend.request(`/api/wb/${path}`, { headers: headersOf(who), ...init });
    const text = await response.text();
    // Not every answer has to be a JSON object; anything else is wrapped as text, so that callers
    // can read fields without checking.
    const answer: unknown = text.startsWith('{') ? JSON.parse(text) : text;
    return { status: response.status, answer: isRecord(answer) ? answer : { text } };
  };
  const list = async (path: string) => {
    const { answer } = await send(path);
    return { rows: rowsOf(answer), total: answer.total };
  };
  const post = (path: string, body: WireRecord = {}) => send(path, { method: 'POST', body: JSON.stringify(body) });
  // The content is zeros: what counts for the sample is the file name and the size in bytes.
  const upload = (path: string, name: string, size = 10, mode = 'append') => {
    const form = new FormData();
    form.append('file', new File([new Uint8Array(size)], name));
    form.append('mode', mode);
    return send(path, { method: 'POST', body: form });
  };
  return { send, list, post, upload };
}

test('pages go through what the filters leave, in the asked order', async () => {
  const { list } = open();
  const page = (number: number) => list(`inbound?view=summary&limit=50&page=${number}&sortBy=boxCount&sortDir=desc`);
  const pages = await Promise.all([1, 2, 3, 4].map(page));
  // 130 inventories make pages of 50, 50 and 30. The page past the end is empty but still tells
  // the full total.
  expect(pages.map(({ rows, total }) => [rows.length, total])).toEqual([50, 50, 30, 0].map((rows) => [rows, 130]));
  const counts = pages.flatMap(({ rows }) => rows.map((row) => Number(row.boxCount)));
  // Joined over the pages, so the order is also checked where one page ends and the next begins.
  // toSorted copies; sorting in place would compare the list with itself.
  expect(counts).toEqual(counts.toSorted((one, other) => other - one));

  // A row of the summary supplies a box and an inventory that surely belong together.
  const [claimed] = (await list('summary?limit=1')).rows;
  const found = await list(`inbound?view=summary&boxId=${claimed?.boxId}`);
  expect(found.rows.map((row) => row.inventoryNumber)).toEqual([claimed?.inventoryNumber]);
  const lines = await list(`inbound?inventoryNumber=${claimed?.inventoryNumber}&limit=15000&page=1`);
  // The limit is met in full, so large pages are not cut to a smaller maximum.
  expect(lines.rows).toHaveLength(15_000);
  const late = await list('inbound?view=summary&dateFrom=2999-01-01');
  expect(late).toEqual({ rows: [], total: 0 });
});

test('each status of the summary finds as many rows as its group counts', async () => {
  const { send, list } = open();
  const { answer } = await send('summary');
  const header = isRecord(answer.summaryHeader) ? answer.summaryHeader : {};
  const groups = rowsOf(header, ['inboundByTrimoStatus']);
  const count = (statuses: unknown[]) =>
    groups
      .filter(({ status }) => statuses.includes(isRecord(status) ? status.Name : status))
      .reduce((sum, group) => sum + Number(group.rowCount), 0);
  const found = async (status: string) =>
    (await list(`summary?filterLogisticsStatus=${encodeURIComponent(status)}`)).total;
  expect(await found('Доставлена')).toBe(count(['Доставлена']));
  // This filter value stands for two groups at once: rows without a status and those with nothing
  // but the first information.
  expect(await found('__trimo_not_sent__')).toBe(count(['', 'Получена информация']));
  expect((await list('summary?onlyNotInInbound=true')).total).toBe(header.rowCountNotInInbound);
});

test('the summary follows the claims only when it is put together anew', async () => {
  const { list, post, upload } = open();
  expect((await list('summary')).total).toBe(1200);
  await upload('claims/import', 'претензии.csv');
  // Still the old count: the import alone does not touch the summary.
  expect((await list('summary')).total).toBe(1200);
  await post('summary/refresh');
  const claims = await list('claims?view=summary');
  // The new claims come first and are the active ones; the three earlier imports have stepped
  // back.
  expect(claims.rows.map((row) => row.isActive)).toEqual([true, false, false, false]);
  expect((await list('summary')).total).toBe(claims.rows[0]?.itemCount);
  await post('summary/clear');
  expect((await list('summary')).total).toBe(0);
});

test('an import adds an inventory or, when told so, replaces it; a deleted one is gone', async () => {
  const { list, post, upload } = open();
  const lines = async () => (await list('inbound?inventoryNumber=77')).rows.length;
  await upload('inbound/import', 'опись 77.xlsx', 10);
  const first = await lines();
  expect(first).toBeGreaterThan(0);
  await upload('inbound/import', 'опись 77.xlsx', 15);
  // The inventory number is taken from the file name. A second import in append mode leaves the
  // known inventory alone, although the file is larger.
  expect(await lines()).toBe(first);
  await upload('inbound/import', 'опись 77.xlsx', 15, 'upsert');
  // Five more bytes make five more lines, counted from the first import: the old lines were
  // replaced, not added to.
  expect(await lines()).toBe(first + 5);
  await post('inbound/delete-inventory', { inventoryNumber: '77' });
  expect(await lines()).toBe(0);
  // Deleting what is no longer there is an error, not a silent success.
  expect((await post('inbound/delete-inventory', { inventoryNumber: '77' })).status).toBe(404);

  expect(await upload('inbound/import', 'Ошибка.xlsx')).toMatchObject({
    status: 422,
    answer: { error: expect.any(String), request_id: expect.any(String) },
  });
  expect(await upload('inbound/import', 'опись 78.xlsx', 5_000_000)).toMatchObject({ status: 413 });
});

test('boxes entered by hand come together under their document, also under none', async () => {
  const { list, post } = open();
  const box = (boxId: string, documentNumber: string) =>
    post('returned/manual', { boxId, documentNumber, amountRub: 12.5, hasShk: false });
  // A box number of blanks counts as missing.
  expect((await box(' ', 'ВГ-1')).status).toBe(400);
  await box('A1', 'ВГ-1');
  await box('A2', 'ВГ-1');
  const [group] = (await list('returned?view=summary')).rows;
  // Two boxes of 12.5 make 25. Boxes entered by hand belong to no batch, hence the null.
  expect(group).toMatchObject({ documentNumber: 'ВГ-1', batchId: null, boxCount: 2, totalAmountRub: 25 });
  await box('A3', '');
  // Both parameters are sent empty on purpose: they ask for the group without document and batch,
  // which the deletion below names with '' and null.
  const nameless = 'returned?view=detail&gDoc=&gBatch=';
  expect((await list(nameless)).rows).toContainEqual({ boxId: 'A3' });
  await post('returned/delete-group', { documentNumber: '', batchId: null });
  expect((await list(nameless)).rows).toEqual([]);
});

test('sellers read and refresh, administrators change, nobody else gets in', async () => {
  const { send } = open();
  const statuses = async (who: typeof seller | typeof driver) => {
    // Sent together; Promise.all keeps the order, so the expected statuses follow these four
    // lines.
    const asked = [
      send('summary', {}, who),
      send('summary/refresh', { method: 'POST' }, who),
      send('summary/clear', { method: 'POST' }, who),
      send('inbound/import', { method: 'POST' }, who),
    ];
    return (await Promise.all(asked)).map(({ status }) => status);
  };
  // The import carries no file, so its 403 shows that the right is checked before the upload is
  // looked at.
  expect(await statuses(seller)).toEqual([200, 200, 403, 403]);
  expect(await statuses(driver)).toEqual([403, 403, 403, 403]);
});
