/*
 * Checks the rules of the claim form without drawing it: which fault comes first, which fields are
 * cleared together, how a saved draft turns into a form and a form into the body that is sent. The
 * last cases cover the cargo number used for the lookup, the rows of accepted goods and the list
 * of shipments on offer. Most cases start from one filled form and change only what they are
 * about.
 */
import { describe, expect, it } from 'vitest';
import { CLAIM_MAX_FILE_BYTES, readClaimDetail } from '@/lib/claims/claimModel';
import {
  buildClaimCargoItems,
  changeClaimForm,
  claimDraftBody,
  claimFormFault,
  emptyClaimForm,
  extractCargoNumber,
  formOfDraft,
} from './claimForm';
import { cargoNumbersFor } from './useClaimsCatalog';

/**
 * The spaces around the number and the description are there for the test of the body, which
 * expects them trimmed.
 */
const filled = { ...emptyClaimForm(' 000117001 ', 'anna@client.example'), description: ' Разбито ' };

const file = (bytes = 1, name = 'a.jpg', type = 'image/jpeg') => new File([new Uint8Array(bytes)], name, { type });
const files = (count: number, bytes?: number) => Array.from({ length: count }, () => file(bytes));

const pdf = (bytes: number) => file(bytes, 'a.pdf', 'application/pdf');
const savedPhoto = { id: 1, fileName: 'a.jpg', mimeType: 'image/jpeg', caption: '', base64: 'QQ==' };

describe('what hinders saving', () => {
  const TOO_LARGE = CLAIM_MAX_FILE_BYTES + 1;

  // Some rows hold two faults at once to fix the order of the checks: a blank number is reported
  // before the amount of -1, and that amount before the eleven photos.
  it.each([
    ['nothing', {}, null],
    ['no cargo number', { cargoNumber: ' ', amount: -1 }, 'Заполните номер перевозки и описание'],
    ['no description', { description: ' ' }, 'Заполните номер перевозки и описание'],
    ['a negative amount', { amount: -1, photos: files(11) }, 'Некорректная сумма требования'],
    ['ten photos of both kinds are fine', { photos: files(6), signPhotos: files(4) }, null],
    ['eleven photos', { photos: files(7), signPhotos: files(4) }, 'Можно прикрепить не более 10 фото'],
    [
      'an eleventh photo for the ten of the draft',
      { photos: files(1), saved: { photos: Array(10).fill(savedPhoto), documents: [], places: [] } },
      'Можно прикрепить не более 10 фото',
    ],
    ['a large photo is made smaller on its way', { photos: files(1, TOO_LARGE) }, null],
    ['a PDF of just the largest size is fine', { documents: [pdf(CLAIM_MAX_FILE_BYTES)] }, null],
    ['a large PDF', { documents: [pdf(TOO_LARGE)] }, 'Размер одного PDF не должен превышать 5MB'],
  ])('%s', (_, change, text) => {
    // A form without a fault gives null, which `?.` turns into undefined, so it is made null again
    // to match the table.
    expect(claimFormFault({ ...filled, ...change })?.text ?? null).toBe(text);
  });
});

it('marks, their photos and the packaging go with the damage that they belong to', () => {
  const damaged = { ...filled, manipulationSigns: ['fragile'], signPhotos: files(1), packagingTypes: ['box'] };
  expect(changeClaimForm(damaged, { manipulationSigns: [] })).toMatchObject({
    signPhotos: [],
    packagingTypes: ['box'],
  });
  // Going to another claim type and back brings nothing back: signs, their photos and packaging
  // were dropped on the way, which leaves the form as it was first filled.
  const missing = changeClaimForm(damaged, { claimType: 'quantity_mismatch' });
  expect(changeClaimForm(missing, { claimType: 'cargo_damage' })).toEqual(filled);
});

it('a draft comes back with all that was saved, also as JSON text', () => {
  // The fields that the claim itself lacks here, such as the contact name and the ticked places,
  // come from the payload of the saving event.
  const payload = JSON.stringify({
    customerContactName: 'Анна',
    manipulationSigns: ['fragile'],
    packagingTypes: ['box'],
    selectedPlaces: ['4601'],
  });
  const draft = readClaimDetail({
    claim: { id: 5, cargoNumber: '117', claimType: 'cargo_damage', requestedAmount: 0, description: 'Разбито' },
    photos: [savedPhoto],
    videoLinks: [{ url: 'https://video.example/1' }],
    events: [{ eventType: 'claim_draft_saved', payload }],
  });
  // The claim has no customer email, so the login takes its place.
  expect(formOfDraft(draft, 'anna@client.example')).toEqual({
    ...emptyClaimForm('117', 'anna@client.example'),
    description: 'Разбито',
    contactName: 'Анна',
    manipulationSigns: ['fragile'],
    packagingTypes: ['box'],
    videoLink: 'https://video.example/1',
    saved: { photos: [savedPhoto], documents: [], places: ['4601'] },
  });
});

it('the body holds trimmed texts and photos of both kinds', async () => {
  const form = {
    ...filled,
    manipulationSigns: ['keep_dry', 'fragile'],
    photos: [file(3, 'front.png', 'image/png')],
    signPhotos: [file(3, 'mark.heic', '')],
    videoLink: ' https://video.example/1 ',
  };
  // Three zero bytes make "AAAA" in base64. The second photo has no type and is sent as JPEG, and
  // its caption lists the signs in the order in which they were switched on.
  const body = await claimDraftBody(form, [], undefined);
  expect(body).toMatchObject({
    cargoNumber: '000117001',
    description: 'Разбито',
    requestedAmount: 0,
    photos: [
      { fileName: 'front.png', mimeType: 'image/png', base64: 'AAAA' },
      { fileName: 'mark.heic', mimeType: 'image/jpeg', caption: 'Манипуляционные знаки: Беречь от влаги, Хрупкое' },
    ],
    videoLinks: [{ url: 'https://video.example/1', title: 'Видео от клиента' }],
  });
  // `toMatchObject` ignores surplus keys, so the absence of these two has to be checked
  // separately.
  expect(body.photos[0]).not.toHaveProperty('caption');
  expect(body).not.toHaveProperty('customerInn');
});

// Spaces go first, then the first run of 5 to 12 digits counts: 14 digits are cut to 12, while the
// four of "АБ-1234" are too few, so the whole text stays.
it.each([
  [' 000 117 001 ', '000117001'],
  ['груз Н123456/2', '123456'],
  ['12345678901234', '123456789012'],
  ['АБ-1234', 'АБ-1234'],
  ['1234', '1234'],
  ['  ', ''],
])('the goods of "%s" are looked up by "%s"', (typed, number) => {
  expect(extractCargoNumber(typed)).toBe(number);
});

describe('the accepted goods', () => {
  it('show each place once, under a key of its position among all rows', () => {
    const twice = { Package: '4601', SKUs: [{ SKU: ' Стул ' }, null, 'Стол'] };
    // The blank first row and the repeated third one drop out, yet the last keeps its position 3
    // in the key. Its empty Package leaves the barcode empty, so the key begins with "row".
    const rows = [{ Package: ' ' }, twice, { ...twice }, { Package: '', Barcode: '4602', Товар: { Name: 'Лампа' } }];
    expect(buildClaimCargoItems(rows)).toEqual([
      { key: '4601:1', barcode: '4601', name: 'Стул\nСтол', declaredCost: '—' },
      { key: 'row:3', barcode: '', name: 'Лампа', declaredCost: '—' },
    ]);
  });

  // Zero is a declared cost and not a missing one, and a text that is no plain number is shown as
  // it came.
  it.each([
    ['12 500,5', '12\u00a0500,5\u00a0₽'],
    [0, '0\u00a0₽'],
    ['по накладной 5', 'по накладной 5'],
  ])('a declared cost of %o reads "%s"', (DeclaredCost, text) => {
    expect(buildClaimCargoItems([{ Package: '1', DeclaredCost }])[0]?.declaredCost).toBe(text);
  });
});

it('a shipment is offered once, as it is written itself', () => {
  const invoices = [{ CargoNumber: '000117013' }, { CargoNumber: '000117001' }];
  // Both spellings of 117013 count as one shipment, and the spelling from the second list is kept.
  expect(cargoNumbersFor(invoices, [{ Number: '0000-117013' }])).toEqual(['0000-117013', '000117001']);
});
