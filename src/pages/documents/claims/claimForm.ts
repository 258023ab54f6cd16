import { goodText } from '@/lib/cargo/nomenclature';
import { readDocuments, readPhotos, videoLinkOf } from '@/lib/claims/claimFiles';
import {
  CLAIM_MANIPULATION_LABELS,
  CLAIM_TYPES,
  type ClaimDetail,
  type ClaimDraftBody,
  type ClaimSelectedPlace,
  type ClaimType,
  mapIdsToLabels,
  readClaimPrefillFromEvents,
} from '@/lib/claims/claimModel';
import { ruNumber } from '@/lib/format/numbers';
import { readPlainNumber } from '@/lib/wire/numbers';
import { firstPresent, firstText, type WireRecord } from '@/lib/wire/record';
import { pdfSizeFault, photoCountFault } from './claimFileFaults';

/** What the customer fills in, besides the places ticked among the accepted goods. */
export interface ClaimForm {
  cargoNumber: string;
  claimType: ClaimType;
  /** 0 for an empty field. */
  amount: number;
  /** Ids, in the order in which they were switched on. */
  manipulationSigns: readonly string[];
  signPhotos: readonly File[];
  packagingTypes: readonly string[];
  description: string;
  videoLink: string;
  photos: readonly File[];
  documents: readonly File[];
  contactName: string;
  phone: string;
  email: string;
  /** What the draft holds already. Its places are those of the cargo that it was saved with. */
  saved: Pick<ClaimDetail, 'photos' | 'documents'> & { places: readonly string[] };
}

export function emptyClaimForm(cargoNumber: string, email: string): ClaimForm {
  return {
    cargoNumber,
    claimType: 'cargo_damage',
    amount: 0,
    manipulationSigns: [],
    signPhotos: [],
    packagingTypes: [],
    description: '',
    videoLink: '',
    photos: [],
    documents: [],
    contactName: '',
    phone: '',
    email,
    saved: { photos: [], documents: [], places: [] },
  };
}

export function formOfDraft({ claim, events, photos, documents, videoLinks }: ClaimDetail, login: string): ClaimForm {
  const empty = emptyClaimForm(claim?.cargoNumber ?? '', claim?.customerEmail || login);
  const { selectedPlaces, contactName, manipulationSigns, packagingTypes } = readClaimPrefillFromEvents(events);
  return changeClaimForm(empty, {
    claimType: CLAIM_TYPES.find((type) => type === claim?.claimType) ?? 'cargo_damage',
    amount: claim?.requestedAmount ?? 0,
    description: claim?.description ?? '',
    phone: claim?.customerPhone ?? '',
    contactName,
    manipulationSigns,
    packagingTypes,
    videoLink: videoLinks[0]?.url ?? '',
    saved: { photos, documents, places: selectedPlaces },
  });
}

/** Marks and packaging belong to damage only, photos of marks to marks. */
export function changeClaimForm(form: ClaimForm, change: Partial<ClaimForm>): ClaimForm {
  const next = { ...form, ...change };
  if (next.claimType !== 'cargo_damage') return { ...next, manipulationSigns: [], signPhotos: [], packagingTypes: [] };
  return next.manipulationSigns.length > 0 ? next : { ...next, signPhotos: [] };
}

/** The form begun anew from `start`, with everything that was entered since it had begun from `oldStart`. */
export function restartClaimForm(start: ClaimForm, oldStart: ClaimForm, form: ClaimForm): ClaimForm {
  if (form === oldStart) return start;
  const old = new Map(Object.entries(oldStart));
  const entered = Object.entries(form).filter(([field, value]) => value !== old.get(field));
  return changeClaimForm(start, Object.fromEntries(entered));
}

export interface ClaimFault {
  /** The field to look at. */
  field: keyof ClaimForm;
  text: string;
}

const FILL_IN = 'Заполните номер перевозки и описание';

/** Why the form cannot be saved yet; the first reason counts. */
export function claimFormFault(form: ClaimForm): ClaimFault | null {
  const { amount } = form;
  if (!form.cargoNumber.trim()) return { field: 'cargoNumber', text: FILL_IN };
  if (!form.description.trim()) return { field: 'description', text: FILL_IN };
  if (!Number.isFinite(amount) || amount < 0) return { field: 'amount', text: 'Некорректная сумма требования' };
  return claimFilesFault(form);
}

export function claimFilesFault({ saved, photos, signPhotos, documents }: ClaimForm): ClaimFault | null {
  const tooMany = photoCountFault(saved.photos.length + photos.length + signPhotos.length);
  if (tooMany) return { field: 'photos', text: tooMany };
  const tooLarge = pdfSizeFault(documents);
  return tooLarge ? { field: 'documents', text: tooLarge } : null;
}

/** Reads the files and puts the form into the shape that is sent. */
export async function claimDraftBody(
  form: ClaimForm,
  selectedPlaces: ClaimSelectedPlace[],
  customerInn: string | undefined,
): Promise<ClaimDraftBody> {
  const signs = mapIdsToLabels(form.manipulationSigns, CLAIM_MANIPULATION_LABELS);
  const photos = await readPhotos(form.photos);
  const signPhotos = await readPhotos(form.signPhotos, `Манипуляционные знаки: ${signs.join(', ')}`);
  return {
    cargoNumber: form.cargoNumber.trim(),
    claimType: form.claimType,
    description: form.description.trim(),
    requestedAmount: form.amount,
    customerContactName: form.contactName.trim(),
    customerPhone: form.phone.trim(),
    customerEmail: form.email.trim(),
    ...(customerInn && { customerInn }),
    photos: [...photos, ...signPhotos],
    documents: await readDocuments(form.documents),
    selectedPlaces,
    manipulationSigns: [...form.manipulationSigns],
    packagingTypes: [...form.packagingTypes],
    videoLinks: videoLinkOf(form.videoLink, 'Видео от клиента'),
  };
}

/** The digits by which the goods of a typed cargo number are looked up; the text itself when it holds no such run. */
export function extractCargoNumber(text: string): string {
  const compact = text.replace(/\s+/g, '');
  return /\d{5,12}/.exec(compact)?.[0] ?? compact;
}

/** One row of the accepted goods. */
export interface ClaimCargoItem {
  key: string;
  barcode: string;
  /** Several goods stand in lines; "—" for none. */
  name: string;
  declaredCost: string;
}

const BARCODE_KEYS = ['Package', 'package', 'Barcode', 'barcode', 'Штрихкод'];
const GOODS_KEYS = ['SKUs', 'skus', 'SKU', 'Nomenclature', 'Номенклатура', 'Goods', 'Товар', 'Name'];
const COST_KEYS = `DeclaredCost declaredCost DeclaredValue declaredValue ОбъявленнаяСтоимость ОбъявлСтоимость
  Объявленная_стоимость InsuredValue Стоимость`.split(/\s+/);

/** The places that a claim can name, each once. */
export function buildClaimCargoItems(rows: readonly WireRecord[]): ClaimCargoItem[] {
  const known = new Set<string>();
  return rows.flatMap((row, position) => {
    const barcode = firstText(row, BARCODE_KEYS);
    const goods = firstPresent(row, GOODS_KEYS);
    const name = Array.isArray(goods) ? goods.map(goodText).filter(Boolean).join('\n') : goodText(goods);
    const declaredCost = costText(firstText(row, COST_KEYS));
    const content = JSON.stringify([barcode, name, declaredCost]);
    if ((!barcode && !name) || known.has(content)) return [];
    known.add(content);
    return [{ key: `${barcode || 'row'}:${position}`, barcode, name: name || '—', declaredCost: declaredCost || '—' }];
  });
}

function costText(text: string): string {
  const roubles = readPlainNumber(text);
  return roubles === null ? text : `${ruNumber(roubles, 3)}\u00a0₽`;
}
