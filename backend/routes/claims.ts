/*
 * Lets customers list, open, file and change claims within the companies that their login may use.
 * The stored claims are filtered by that scope first, so a claim outside it looks the same as one
 * that doesn't exist. Changes are built as a new record by withForm or changed and saved only once
 * that has succeeded, so a refused request leaves the stored claim as it was. The status decides
 * which actions are open, and each accepted change passes through withEvent with its time.
 */
import { type Context, Hono } from 'hono';
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import {
  CLAIM_MAX_FILE_BYTES,
  CLAIM_MAX_PHOTOS,
  type Claim,
  type ClaimDocument,
  type ClaimPhoto,
  type ClaimVideoLink,
  readClaim,
  readClaimDetail,
} from '@/lib/claims/claimModel';
import { isoDate } from '@/lib/dates/calendar';
import { readNumber } from '@/lib/wire/numbers';
import { asText, firstNonEmptyText, rowsOf, textsOf, type WireRecord } from '@/lib/wire/record';
import { companyScope, inPeriod, requirePermission, signedInByHeaders } from '../access';
import { ApiError, readBody } from '../request';
import { claimNumber, type StoredClaim, withEvent, withPhotos } from '../sample/claims';
import { ALL_COMPANIES } from '../sample/companies';
import type { Sample } from '../sample/sample';

const TOO_MANY_PHOTOS = 'Можно прикрепить не более 10 фото';
const WITHDRAWN_TOO_LATE = ['draft', 'paid', 'offset', 'closed'];

/** What customers do with their claims. The carrier's side of them belongs to the console. */
export default function claimRoutes(sample: Sample): Hono {
  const routes = new Hono();
  const { claims } = sample;
  const nowText = () => sample.clock().toISOString();

  const scopeOf = (c: Context) => {
    const account = signedInByHeaders(sample, c);
    // Customers of the accounting system have no rights of their own: they may file claims.
    if (account.kind === 'user') requirePermission(account, 'doc_claims');
    return companyScope(sample, { inn: c.req.header('x-inn') }, account);
  };
  const own = (c: Context) => {
    const scope = scopeOf(c);
    return claims.newestFirst().filter(({ claim }) => scope === 'all' || scope.has(claim.customerInn));
  };
  const ownClaim = (c: Context): StoredClaim => {
    // The id in the address is text, so the stored one is compared as text too: '07' doesn't find
    // claim 7.
    const found = own(c).find(({ id }) => String(id) === c.req.param('id'));
    if (!found) throw new ApiError(404, 'Претензия не найдена');
    return found;
  };

  /** Staff who chose no company file the claim for whoever the cargo belongs to. */
  const ownerOf = (c: Context, body: WireRecord): ClaimOwner => {
    const scope = scopeOf(c);
    const inn = asText(body.customerInn) || (scope === 'all' ? '' : ([...scope][0] ?? ''));
    // The check covers the fallback as well: a login without any company ends up with an empty INN
    // and gets 403.
    if (scope !== 'all' && !scope.has(inn)) throw new ApiError(403, 'Нет доступа к этой компании');
    const cargoKey = cargoNumberKey(body.cargoNumber);
    const cargo = sample.shipments.find(({ number }) => cargoNumberKey(number) === cargoKey);
    // An INN that matches no known company falls back to the cargo's customer. If that is missing
    // too, the result is empty, and spreading it in withForm leaves the claim's earlier owner in
    // place.
    const company = ALL_COMPANIES.find((one) => one.inn === inn) ?? cargo?.customer;
    return company ? { customerInn: company.inn, customerCompanyName: company.name } : {};
  };

  routes.get('/claims', (c) => {
    // The defaults leave the period open at both ends: as text, '' sorts before and '9' after a
    // date such as '2026-12-16'.
    const { status, dateFrom: from = '', dateTo: to = '9' } = c.req.query();
    const rows = own(c)
      .map(({ claim }) => claim)
      .filter((claim) => !status || claim.status === status)
      .filter((claim) => inPeriod(isoDate(new Date(claim.createdAt)), { from, to }));
    return c.json({ claims: rows });
  });

  routes.get('/claims/:id', async (c) => {
    // The record's own id is split off, so it doesn't appear at the top level of the answer.
    const { id, ...detail } = await withPhotos(ownClaim(c));
    return c.json(detail);
  });

  routes.post('/claims', async (c) => {
    const body = await readBody(c);
    const owner = ownerOf(c, body);
    const id = claims.nextId();
    const claim = readClaim({ id, createdAt: nowText(), status: 'draft' });
    const empty: StoredClaim = { id, claim, photos: [], documents: [], videoLinks: [], comments: [], events: [] };
    // withForm throws on an incomplete form before save is called, so no half-filled claim is
    // stored.
    claims.save(withForm(empty, body, owner, nowText()));
    return c.json({ ok: true, id });
  });

  routes.post('/claims/:id', async (c) => {
    const stored = ownClaim(c);
    const body = await readBody(c);
    // The owner is worked out for every action, so even a withdrawal gets 403 when its body names
    // a company out of scope.
    claims.save(changed(stored, body, ownerOf(c, body), nowText()));
    return c.json({ ok: true });
  });

  return routes;
}

/** Empty when nobody knows him. */
type ClaimOwner = Partial<Pick<Claim, 'customerInn' | 'customerCompanyName'>>;

/**
 * Each branch tests the action together with the present status, and whatever fits none, an
 * unknown action included, ends in the 409 below. A second 'submit' finds the status 'new' instead
 * of 'draft', so it can't submit the claim again.
 */
function changed(stored: StoredClaim, body: WireRecord, owner: ClaimOwner, createdAt: string): StoredClaim {
  const { status } = stored.claim;
  // The part that the status events share. Branches add the target status, and the upload also
  // replaces the event type.
  const move = { eventType: 'status_changed', payload: {}, createdAt };
  if (body.action === 'update_draft' && status === 'draft') return withForm(stored, body, owner, createdAt);
  if (body.action === 'submit' && status === 'draft') {
    const claim = { ...stored.claim, claimNumber: claimNumber(stored.id) };
    return withEvent({ ...stored, claim }, { ...move, toStatus: 'new' });
  }
  if (body.action === 'withdraw' && !WITHDRAWN_TOO_LATE.includes(status)) {
    // Nor does anything stay granted.
    const claim = { ...stored.claim, approvedAmount: null };
    return withEvent({ ...stored, claim }, { ...move, toStatus: 'closed' });
  }
  if (body.action === 'upload_documents' && status === 'waiting_docs') {
    const { photos, documents, videoLinks } = readFiles(body);
    // Stored files come first, and numbered counts from 1 by position, so earlier files keep their
    // ids: after three photos, two new ones get 4 and 5. A request sent twice doesn't add its
    // files again, because the first one moves the status on to 'under_review'.
    const answered: StoredClaim = {
      ...stored,
      photos: numbered([...stored.photos, ...photos]),
      documents: numbered([...stored.documents, ...documents]),
      videoLinks: numbered([...stored.videoLinks, ...videoLinks]),
    };
    return withEvent(answered, { ...move, eventType: 'documents_uploaded', toStatus: 'under_review' });
  }
  throw new ApiError(409, 'Претензия уже в другом статусе. Обновите список.');
}

/** The draft with what the form says. It sends new files only, and they join the earlier ones. */
function withForm(stored: StoredClaim, body: WireRecord, owner: ClaimOwner, createdAt: string): StoredClaim {
  // An amount that can't be read counts as 0 and is accepted; only a negative one is refused
  // below.
  const requestedAmount = readNumber(body.requestedAmount) ?? 0;
  const cargoNumber = asText(body.cargoNumber);
  const description = asText(body.description);
  if (!cargoNumber || !description) throw new ApiError(400, 'Заполните номер перевозки и описание');
  if (requestedAmount < 0) throw new ApiError(400, 'Некорректная сумма требования');
  const { photos: newPhotos, documents, videoLinks } = readFiles(body);
  // Repeats are dropped before the photos are counted. With 8 stored and 3 sent, one of them
  // already known, the claim has 10 and not 11.
  const photos = joined(stored.photos, newPhotos);
  if (photos.length > CLAIM_MAX_PHOTOS) throw new ApiError(400, TOO_MANY_PHOTOS);
  const { claimType, customerPhone, customerEmail } = body;
  // The stored claim is spread first, then the owner, then the form, so the status and the
  // creation time survive while the form's fields win. Photos and documents are added to the
  // earlier ones, but video links are replaced by those of this form.
  const filled: StoredClaim = {
    ...stored,
    claim: readClaim({
      ...stored.claim,
      ...owner,
      cargoNumber,
      claimType,
      description,
      requestedAmount,
      customerPhone,
      customerEmail,
    }),
    photos: numbered(photos),
    documents: numbered(joined(stored.documents, documents)),
    videoLinks: numbered(videoLinks),
  };
  // These details of the form go into the event and not into the claim. A place is recorded by its
  // number, or by its name when the number is empty.
  const payload = {
    customerContactName: asText(body.customerContactName),
    selectedPlaces: rowsOf(body.selectedPlaces).map((place) => firstNonEmptyText(place, ['placeNumber', 'name'])),
    manipulationSigns: textsOf(body.manipulationSigns),
    packagingTypes: textsOf(body.packagingTypes),
  };
  return withEvent(filled, { eventType: 'claim_draft_saved', payload, createdAt });
}

/** A form whose answer got lost sends its files once more. */
const joined = <File extends { base64: string }>(stored: readonly File[], files: readonly File[]): File[] => [
  ...stored,
  ...files.filter(({ base64 }) => !stored.some((known) => known.base64 === base64)),
];

/**
 * What a request brings along once readFiles has checked it. Only photos and documents carry
 * contents to measure; video links pass without a limit here.
 */
interface ClaimFiles {
  photos: ClaimPhoto[];
  documents: ClaimDocument[];
  videoLinks: ClaimVideoLink[];
}

/**
 * Throws on the first broken limit, before the caller has built anything. The photo count here
 * covers this request alone; withForm counts again together with the stored ones.
 */
function readFiles(body: WireRecord): ClaimFiles {
  const { photos, documents, videoLinks } = readClaimDetail(body);
  if (photos.length > CLAIM_MAX_PHOTOS) throw new ApiError(400, TOO_MANY_PHOTOS);
  // Four characters of Base64 stand for three bytes.
  const isTooLarge = ({ base64 }: { base64: string }) => base64.length > Math.ceil(CLAIM_MAX_FILE_BYTES / 3) * 4;
  // Comparing lengths avoids decoding the files. Rounding up leaves room for the padding: 10 bytes
  // need ceil(10 / 3) * 4, or 16 characters.
  if ([...photos, ...documents].some(isTooLarge)) throw new ApiError(413, 'Файл больше 5 МБ');
  return { photos, documents, videoLinks };
}

/** Files as the store keeps them, in their order. */
export const numbered = <File extends object>(files: readonly File[]) =>
  files.map((file, index) => ({ ...file, id: index + 1 }));
