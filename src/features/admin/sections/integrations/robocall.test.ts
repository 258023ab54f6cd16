/*
 * Checks what is sent for typed call fields and which ids are read from a list.
 */
import { expect, test } from 'vitest';
import { callPayload, readCallIds } from './robocall';

/**
 * The gender is preset, yet without a text it adds nothing to the payload, as the first row shows.
 */
const NOTHING = { phone: '', outgoingPhone: '', recordId: '', recordText: '', recordGender: '0', plannedAt: '' };

test.each([
  [{}, {}],
  [{ recordText: '  ' }, {}],
  [
    { phone: '70000000101', plannedAt: '1798761600' },
    { phone: '70000000101', plannedAt: 1_798_761_600 },
  ],
  [{ recordText: ' Груз прибыл ', recordGender: '1' }, { record: { text: 'Груз прибыл', gender: 1 } }],
  [{ recordId: '17', recordText: 'Груз прибыл' }, { record: { id: 17 } }],
])('of the fields %j is sent %j', (fields, payload) => {
  expect(callPayload({ ...NOTHING, ...fields })).toEqual(payload);
});

// The word becomes NaN and the empty piece becomes 0, so both drop out along with -4 and 0.
test('only numbers above 0 are ids of calls', () => {
  expect(readCallIds(' 12, звонок, -4, 0,, 7 ')).toEqual([12, 7]);
});
