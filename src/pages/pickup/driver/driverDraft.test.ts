/*
 * Checks the rules of the driver's draft without any page: which version of the job it is tied to,
 * when the driver has to look again, at which step the work resumes and what is saved of a damaged
 * draft. Unless a case says otherwise, the draft was made for an arrived job at version 3.
 */
import { expect, test } from 'vitest';
import type { PickupJobStatus } from '@/lib/pickup/records';
import {
  applyDriverDraftChange,
  type DriverStopDraft,
  driverStepNow,
  initialDriverDraft,
  isDriverDraftOutdated,
  needsDriverReview,
  readDriverDraft,
} from './driverDraft';

const job = (status: PickupJobStatus, version: number) => ({ status, version });
const draft = (fields: Partial<DriverStopDraft>): DriverStopDraft => ({
  ...initialDriverDraft(job('arrived', 3)),
  ...fields,
});

test('the draft follows the job until something is entered', () => {
  // A change of step alone is no input, so the draft moves on to version 4 with the job.
  const moved = applyDriverDraftChange(draft({}), { step: 'problem' }, initialDriverDraft(job('arrived', 4)));
  expect(moved.version).toBe(4);
  // The first input ties the draft to version 5. The note that follows leaves it there although
  // the job is at 9; otherwise the changes in between would go unnoticed.
  const typed = applyDriverDraftChange(moved, { actual: '2' }, initialDriverDraft(job('arrived', 5)));
  const later = applyDriverDraftChange(typed, { note: 'x' }, initialDriverDraft(job('arrived', 9)));
  expect(later).toMatchObject({ version: 5, actual: '2', note: 'x', step: 'problem' });
});

// The own arrival explains exactly one step, from 3 to 4, and only if the job now reads as
// arrived. Version 4 on a pending job, or version 5, contains a change by somebody else.
test.each([
  ['nobody changed it', { actual: '2' }, job('arrived', 3), false],
  ['nothing is entered', {}, job('arrived', 8), false],
  ['the dispatcher changed it', { actual: '2' }, job('arrived', 4), true],
  ['only the own kept arrival got through', { actual: '2', beforeArrival: true }, job('arrived', 4), false],
  ['a change came before the arrival', { actual: '2', beforeArrival: true }, job('pending', 4), true],
  ['a change came with the arrival', { actual: '2', beforeArrival: true }, job('arrived', 5), true],
])('the driver has to look at the job again: %s', (_case, fields, now, isOutdated) => {
  expect(isDriverDraftOutdated(draft(fields), now)).toBe(isOutdated);
});

// The stored step is as far as the driver may get, and an unmet demand leads back to its own step.
// With 4 planned, '1,5' and '0' return to the places, while 3 with a blank note returns to the
// photos.
test.each<[string, Partial<DriverStopDraft>, boolean, string]>([
  ['a kept arrival was refused', { step: 'pickup_photos', actual: '4' }, false, 'arrive'],
  ['just arrived', {}, true, 'pickup_places'],
  ['a fraction of a place', { step: 'pickup_photos', actual: '1,5' }, true, 'pickup_places'],
  ['no place at all', { step: 'pickup_photos', actual: '0' }, true, 'pickup_places'],
  ['as planned', { step: 'pickup_confirm', actual: '4', photos: ['x'] }, true, 'pickup_confirm'],
  ['no photo', { step: 'pickup_confirm', actual: '4' }, true, 'pickup_photos'],
  ['the plan has changed', { step: 'pickup_confirm', actual: '3', photos: ['x'], note: ' ' }, true, 'pickup_photos'],
  ['explained', { step: 'pickup_confirm', actual: '3', photos: ['x'], note: 'бой' }, true, 'pickup_confirm'],
  ['a problem', { step: 'problem' }, true, 'problem'],
])('goes on where the driver was, but leaves nothing out: %s', (_case, fields, hasArrived, step) => {
  expect(driverStepNow(draft(fields), { hasArrived, planned: 4 })).toBe(step);
});

test('of a damaged draft everything readable is kept', () => {
  const photo = 'data:image/jpeg;base64,AAAA';
  // Each field is judged by itself: the unknown step becomes 'arrive', the missing note becomes
  // empty, and of three photos only the data URL is kept.
  const stored = { step: 'gone', actual: '2', photos: [photo, 'https://x.example', null], updatedAt: 'x' };
  const read = readDriverDraft(stored);
  expect(read).toMatchObject({ step: 'arrive', actual: '2', note: '', photos: [photo] });
  // A time that cannot be read calls for a look by the driver, a draft of this moment does not.
  expect(read && needsDriverReview(read)).toBe(true);
  expect(needsDriverReview(draft({ actual: '2', updatedAt: Date.now() }))).toBe(false);
  // Nothing stored gives null, unlike a damaged draft, which still gives one to work with.
  expect(readDriverDraft(undefined)).toBeNull();
});
