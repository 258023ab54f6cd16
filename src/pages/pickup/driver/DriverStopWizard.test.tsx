/*
 * Works the stop wizard in a real browser page as a driver would, tapping buttons and uploading
 * pictures. `act` and the two callbacks are mocks, while the draft goes through the pickup cache
 * itself. That is why a test can unmount and render again to stand for a restart, and read the
 * cache under `KEY` to see what has stayed on the device. The last two tests leave the wizard out
 * and call the serial cache store and the photo compression directly.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { compressPhotoToDataUrl } from '@/lib/files/compressPhoto';
import {
  allowPickupCacheWrites,
  purgePickupCacheForLogins,
  readPickupCache,
  writePickupCache,
} from '@/lib/pickup/pickupCache';
import type { PickupJob } from '@/lib/pickup/records';
import { later } from '@/testing/later';
import { pickupJob } from '@/testing/pickupJob';
import { renderPart } from '@/testing/render';
import type { PickupAct } from '../pickupContext';
import { DriverStopWizard } from './DriverStopWizard';
import { driverDraftKey } from './driverDraft';
import { createSerialCacheStore } from './driverDraftStore';

const LOGIN = 'driver@x.example';
const KEY = driverDraftKey(LOGIN, '7');
/**
 * Four planned places: entering 4 needs no explanation, entering 3 does.
 */
const PLAN = { places: [{ kind: 'Короб', count: 4, lengthCm: null, widthCm: null, heightCm: null }] };

const act = vi.fn<PickupAct>();
const onDraftChange = vi.fn();
const showError = vi.fn();

// The mocks and the one cache entry are shared by the tests. The reset also drops what `act`
// answers, so its default has to be set after it. Writes are allowed before the entry is emptied,
// because one test leaves the login purged for a while and a failure there would otherwise spoil
// the next test.
beforeEach(async () => {
  vi.resetAllMocks();
  act.mockResolvedValue(true);
  allowPickupCacheWrites(LOGIN);
  await writePickupCache(KEY, undefined);
});

/**
 * Each render is for the same login and stop, so a later one finds the draft that an earlier one
 * has left under `KEY`.
 */
const wizard = (fields: Partial<PickupJob> = {}, isArrivalKept = false) => (
  <DriverStopWizard
    login={LOGIN}
    job={pickupJob(fields, PLAN)}
    isArrivalKept={isArrivalKept}
    index={0}
    total={2}
    busy={false}
    isSending={false}
    act={act}
    showError={showError}
    onDraftChange={onDraftChange}
  />
);

/**
 * Makes a PNG that can really be decoded, because the wizard compresses what is uploaded before it
 * shows it.
 */
async function photo(width: number, height: number, name = 'photo.png'): Promise<File> {
  const canvas = new OffscreenCanvas(width, height);
  canvas.getContext('2d')?.fillRect(0, 0, 1, 1);
  return new File([await canvas.convertToBlob()], name, { type: 'image/png' });
}

const press = (name: string) => userEvent.click(page.getByRole('button', { name }));
const addPhotos = (...files: File[]) => userEvent.upload(page.getByLabelText('Добавить фото'), files);

test('a stop is worked step by step, also over a restart, and leaves nothing on the device', async () => {
  const first = await renderPart(wizard({ status: 'arrived' }));
  await expect.element(page.getByRole('button', { name: 'Далее — фото груза' })).toBeDisabled();
  // Also while the device was still being asked: whoever taps another trip at once is let go.
  expect(onDraftChange).not.toHaveBeenCalledWith(true);
  await userEvent.fill(page.getByLabelText('Фактически забрано мест'), '3');
  await press('Далее — фото груза');
  await addPhotos(await photo(40, 30), await photo(30, 40));
  await expect.element(page.getByAltText('Фото 2')).toBeVisible();
  // Two photos are held and two more would make 4, over the limit of 3. The batch is refused
  // whole, not cut down to the one that would fit: two photos are sent in the end.
  await addPhotos(await photo(40, 30), await photo(30, 40));
  await expect.element(page.getByText('Можно приложить до 3 фото')).toBeVisible();
  await expect.element(page.getByText('Черновик сохранён на этом устройстве')).toBeVisible();
  expect(onDraftChange).toHaveBeenLastCalledWith(true);
  // On leaving, the wizard takes back its word about unsent input, although the draft itself stays
  // in the cache for the next render.
  await first.unmount();
  expect(onDraftChange).toHaveBeenLastCalledWith(false);

  await renderPart(wizard({ status: 'arrived' }));
  await expect.element(page.getByAltText('Фото 2')).toBeVisible();
  // The photos are there, but 3 places of 4 planned still lack a reason, so the way on stays shut
  // until the note is filled in.
  await expect.element(page.getByRole('button', { name: 'Далее — подтверждение' })).toBeDisabled();
  await userEvent.fill(page.getByLabelText('Причина расхождения с планом — обязательно'), 'Один короб разбит');
  await press('Далее — подтверждение');

  // An `act` that resolves to false means that the mark was not taken. The draft has to outlive
  // that, and the button has to open again for a second try.
  act.mockResolvedValueOnce(false);
  await press('Подтвердить: груз забран');
  await expect.element(page.getByRole('button', { name: 'Подтвердить: груз забран' })).toBeEnabled();
  expect(await readPickupCache(KEY)).toMatchObject({ actual: '3', note: 'Один короб разбит' });

  await press('Подтвердить: груз забран');
  // The draft is cleared after `act` has resolved, some time after the press, so the cache is
  // polled instead of read once.
  await expect.poll(() => readPickupCache(KEY)).toBeUndefined();
  const jpeg = expect.stringMatching(/^data:image\/jpeg;base64,/);
  // The count was typed as the text '3' and goes out as a number; the photos go out as JPEG
  // although PNG files were chosen.
  const done = { id: '7', version: 3, actual_places: 3, note: 'Один короб разбит', photos: [jpeg, jpeg] };
  expect(act).toHaveBeenLastCalledWith(
    { action: 'complete', requestId: expect.any(String), ...done },
    'Выполнил — груз забран',
    true,
  );
});

test('a driver who could not take the cargo hears before that the photos go', async () => {
  await renderPart(wizard({ status: 'arrived' }));
  const notice = page.getByText('Фото (1) с этой отметкой не отправляются и будут удалены.');
  await press('Не удалось забрать');
  await expect.element(page.getByLabelText('Что помешало забрать груз?')).toBeVisible();
  // With no photo in the draft there is nothing to lose, so the notice is missing here and appears
  // further down, once one photo has been added.
  await expect.element(notice).not.toBeInTheDocument();
  await press('Вернуться к забору');
  await press('Забрано по плану: 4');
  await press('Далее — фото груза');
  await addPhotos(await photo(40, 30));
  await expect.element(page.getByAltText('Фото 1')).toBeVisible();
  await press('Назад к местам');
  await press('Не удалось забрать');
  await expect.element(notice).toBeVisible();
});

test('each photo leaves the way on in view, and after the third the camera is off', async () => {
  // On a low, narrow screen the growing photos could push the button out of view, which is what
  // the loop looks for after each one.
  await page.viewport(390, 600);
  await renderPart(wizard({ status: 'arrived' }));
  await press('Забрано по плану: 4');
  await press('Далее — фото груза');
  for (const place of [1, 2, 3]) {
    await addPhotos(await photo(40, 30));
    await expect.element(page.getByAltText(`Фото ${place}`)).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Далее — подтверждение' })).toBeInViewport();
  }
  await expect.element(page.getByLabelText('Добавить фото')).not.toBeInTheDocument();
});

test('what the dispatcher changes stops the driver once; the own arrival does not', async () => {
  const next = page.getByRole('button', { name: 'Далее — фото груза' });
  // The count is entered while the arrival still waits on the device. When the job then comes back
  // as arrived with version 4, that one step is the driver's own mark and nothing has to be looked
  // at again.
  const offline = await renderPart(wizard({ status: 'pending' }, true));
  await press('Забрано по плану: 4');
  await offline.unmount();
  const sent = await renderPart(wizard({ status: 'arrived', version: 4 }));
  await expect.element(next).toBeEnabled();
  await sent.unmount();

  // Version 5 is one step more than the own arrival explains. The way on is shut until the driver
  // confirms, and the entered 4 is still there afterwards.
  await renderPart(wizard({ status: 'arrived', version: 5 }));
  await expect.element(page.getByText(/^Диспетчер обновил точку/)).toBeVisible();
  await expect.element(next).toBeDisabled();
  await press('Проверил изменения — продолжить');
  await expect.element(next).toBeEnabled();
  await expect.element(page.getByLabelText('Фактически забрано мест')).toHaveValue('4');
});

test('says when the device does not keep the draft, and goes on', async () => {
  await renderPart(wizard({ status: 'arrived' }));
  // The plan shows once the draft has been read, so the purge below hits a loaded wizard and not
  // the loading.
  await expect.element(page.getByText(/^План/)).toBeVisible();
  // From now on the device refuses what belongs to this login.
  await purgePickupCacheForLogins([LOGIN], () => true);
  await press('На одно больше');
  await expect.element(page.getByText(/^Черновик не сохранён на устройстве/)).toBeVisible();
  allowPickupCacheWrites(LOGIN);
  await press('На одно больше');
  await expect.element(page.getByText('Черновик сохранён на этом устройстве')).toBeVisible();
  // Two taps make '2', so the tap that could not be saved was still held by the wizard and went
  // along with the next write.
  expect(await readPickupCache(KEY)).toMatchObject({ actual: '2' });
});

test('writes of one key land in their order, and a read waits for them', async () => {
  const stored: unknown[] = [];
  const first = later();
  const store = createSerialCacheStore(
    async () => stored.at(-1),
    async (_key, value) => {
      // The first write hangs until it is released and then fails without storing anything. The
      // write behind it has to run all the same.
      if (value === 'first') await first.answer.then(() => Promise.reject(new Error('full')));
      stored.push(value);
    },
  );
  // The expectation is attached before the write fails, so the rejection does not stand unhandled
  // in the meantime.
  const failed = expect(store.write('a', 'first')).rejects.toThrow('full');
  const second = store.write('a', 'second');
  const read = store.read('a');
  // Another key does not queue behind 'a': 'other' lands while both writes of 'a' are still
  // waiting.
  await store.write('b', 'other');
  expect(stored).toEqual(['other']);
  first.arrive();
  await Promise.all([failed, second]);
  // The read was asked for before 'second' had landed and yet returns it, because it took its
  // place behind that write.
  expect(await read).toBe('second');
});

test('photos are made small enough to send, and refusals are worded', async () => {
  const sizeOf = async (file: File) => {
    const image = new Image();
    image.src = await compressPhotoToDataUrl(file);
    await image.decode();
    return [image.naturalWidth, image.naturalHeight];
  };
  // The longer side comes down from 4000 to 1500 and the other keeps the ratio: 3000 × 1500 / 4000
  // = 1125. The next picture, with 1200 as its longer side, keeps its size.
  expect(await sizeOf(await photo(4000, 3000))).toEqual([1500, 1125]);
  expect(await sizeOf(await photo(800, 1200))).toEqual([800, 1200]);

  const file = (type: string, bytes = 5) => new File([new Uint8Array(bytes)], 'x', { type });
  // This is less than 25 × 1024 × 1024 = 26 214 400, so the size case passes only with a lower
  // limit, such as 25 000 000.
  const big = 26_000_000;
  // This file is of the wrong type and too big as well; the message shows that the type is judged
  // first.
  await expect(compressPhotoToDataUrl(file('text/plain', big))).rejects.toThrow('Выберите фотографию');
  await expect(compressPhotoToDataUrl(file('image/png', big))).rejects.toThrow('меньше 25 МБ');
  await expect(compressPhotoToDataUrl(file('image/png'))).rejects.toThrow('Не удалось обработать фото');
});
