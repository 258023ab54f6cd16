/*
 * Checks how loosely shaped answers become claim data: the form read back from the history, the
 * labels for keys, and the detail answer. Most cases feed in something incomplete or oddly typed
 * and expect a usable value instead of an exception.
 */
import { describe, expect, it } from 'vitest';
import {
  CLAIM_MANIPULATION_LABELS,
  claimStatusLook,
  mapIdsToLabels,
  readClaimDetail,
  readClaimPrefillFromEvents,
} from './claimModel';

const NOTHING = { contactName: '', selectedPlaces: [], manipulationSigns: [], packagingTypes: [] };

describe('what the customer stated is read back from the history', () => {
  const created = { eventType: 'claim_created', payload: { customerContactName: 'Анна' } };

  // The search runs from the end and ignores case and outer spaces in the event type. The entry it
  // finds is final: with "{oops" as the last form the contact is empty, and the earlier "Анна" is
  // not brought back.
  it.each([
    [
      'the last saved form counts',
      [created, { eventType: ' CLAIM_DRAFT_SAVED ', payload: { customerContactName: ' Пётр ' } }],
      'Пётр',
    ],
    [
      'other entries say nothing of it',
      [created, { eventType: 'status_changed', payload: { customerContactName: 'Нет' } }],
      'Анна',
    ],
    ['as JSON text', [{ eventType: 'claim_created', payload: '{"customerContactName":"Анна"}' }], 'Анна'],
    ['a text that is no JSON', [created, { eventType: 'claim_created', payload: '{oops' }], ''],
    ['no list', { created }, ''],
  ])('%s', (_, events, contactName) => {
    expect(readClaimPrefillFromEvents(events)).toEqual({ ...NOTHING, contactName });
  });

  it('keeps texts only, and names places that stand there as objects', () => {
    // A null number gives way to the name, an empty entry is dropped, and a bare text in place of
    // a list counts as no list.
    const payload = {
      selectedPlaces: [' 4601 ', '', { placeNumber: null, name: 'Стул' }, { placeNumber: '4602' }],
      manipulationSigns: ['fragile', null],
      packagingTypes: 'box',
    };
    expect(readClaimPrefillFromEvents([{ eventType: 'claim_created', payload }])).toEqual({
      ...NOTHING,
      selectedPlaces: ['4601', 'Стул', '4602'],
      manipulationSigns: ['fragile'],
    });
  });
});

it('keys that are in no table show themselves', () => {
  // The lookup trims, yet an unknown id returns untouched, hence the space after "glass".
  // "toString" would find an inherited function if the table were not asked for its own keys.
  expect(mapIdsToLabels([' fragile', 'glass ', 'toString'], CLAIM_MANIPULATION_LABELS)).toEqual([
    'Хрупкое',
    'glass ',
    'toString',
  ]);
  expect(claimStatusLook('on_hold')).toEqual({ label: 'on_hold', tone: claimStatusLook('new').tone });
  expect(claimStatusLook('').label).toBe('Новая');
});

it('an answer may leave out lists, the status and the types of files', () => {
  const detail = readClaimDetail({
    claim: { id: '7', requestedAmount: '1 200,50' },
    photos: [{ id: 3, base64: 'data:image/jpeg;base64,QQ==' }],
  });
  expect(detail).toMatchObject({
    claim: { id: 7, status: 'new', requestedAmount: 1200.5, claimNumber: '' },
    photos: [{ id: 3, mimeType: 'image/jpeg', base64: 'QQ==' }],
    documents: [],
    events: [],
  });
  // Without a claim the result is null, not a claim filled with defaults.
  expect(readClaimDetail({}).claim).toBeNull();
});
