/*
 * Turns the claim examples into stored claims, each attached to a received shipment of its
 * company, and offers the two steps that work on a stored claim later. Every claim starts as a
 * draft and reaches its status through `withEvent`, so its history and its status agree. Photos
 * are kept as seeds and drawn only when `withPhotos` prepares an answer.
 */
import {
  type Claim,
  type ClaimComment,
  type ClaimDocument,
  type ClaimEvent,
  type ClaimPhoto,
  type ClaimStatus,
  type ClaimVideoLink,
  readClaim,
} from '@/lib/claims/claimModel';
import { toBase64 } from './base64';
import { shiftDay } from './calendar';
import { serialOf } from './cargoRow';
import { CLAIM_EXAMPLES, type ClaimExample } from './claimExamples';
import { COMPANIES, type Company } from './companies';
import { packageBarcode } from './packages';
import { textPdf } from './pdf';
import { pickupPhoto } from './photo';
import { type Shipment, stageTime } from './shipments';

/** A photo that is drawn when somebody looks at it has a seed in place of its content. */
export interface StoredPhoto extends ClaimPhoto {
  seed?: number;
}

export interface StoredClaimEvent extends ClaimEvent {
  id: number;
  toStatus: string;
  createdAt: string;
}

export interface StoredClaim {
  id: number;
  claim: Claim;
  photos: readonly StoredPhoto[];
  documents: readonly ClaimDocument[];
  videoLinks: readonly ClaimVideoLink[];
  comments: readonly ClaimComment[];
  /** Oldest first. */
  events: readonly StoredClaimEvent[];
}

/** The claim with the content of its files, as it is answered. */
export async function withPhotos(stored: StoredClaim): Promise<StoredClaim> {
  // The seed is taken out of each photo and does not reach the answer. A photo without one keeps
  // the content it has; seed 0 still counts as a seed.
  const photos = stored.photos.map(async ({ seed, ...photo }) =>
    seed === undefined ? photo : { ...photo, base64: toBase64(await pickupPhoto(seed)) },
  );
  // Keeps the order of the photos. If one drawing fails, the whole answer fails.
  return { ...stored, photos: await Promise.all(photos) };
}

/** The claim with one more entry in its history, and in the status that the entry names. */
export function withEvent(
  stored: StoredClaim,
  event: ClaimEvent & { toStatus?: ClaimStatus; createdAt: string },
): StoredClaim {
  // An entry that names no status repeats the current one, so saving a draft is recorded with
  // `draft`. Ids come from the length of the history, so removing an entry would make a later id
  // repeat.
  const toStatus = event.toStatus ?? stored.claim.status;
  return {
    ...stored,
    claim: { ...stored.claim, status: toStatus },
    events: [...stored.events, { ...event, id: stored.events.length + 1, toStatus }],
  };
}

export const claimNumber = (id: number): string => `ПР-${id}`;

/**
 * Ids follow the place in the examples, so an example that finds no shipment leaves a gap and does
 * not move the others.
 */
const FIRST_ID = 401;

export function buildClaims(shipments: readonly Shipment[], now: Date): StoredClaim[] {
  const received = shipments.filter((shipment) => stageTime(shipment, 'received'));
  return CLAIM_EXAMPLES.flatMap((example, index) => {
    const company = example.company ?? COMPANIES.yantar;
    // Compares the company objects themselves, not their tax numbers, so a copy of a company would
    // match nothing. Shipments with a `row` of their own are left out.
    const own = received.filter((shipment) => shipment.customer === company && !shipment.row);
    // Counts from the end of the list: 0 days ago takes the last shipment, 3 the fourth from the
    // end. A list too short for that gives its first, an empty one drops the example.
    const shipment = own.at(-1 - example.daysAgo) ?? own[0];
    return shipment ? [claimOf(example, company, shipment, FIRST_ID + index, now)] : [];
  });
}

function claimOf(example: ClaimExample, company: Company, shipment: Shipment, id: number, now: Date): StoredClaim {
  const { status, daysAgo, documents = [], videos = [], comments = [] } = example;
  // The minute comes from the id, so claims differ but stay the same on each run: 401 gives 2807 %
  // 60 = 47. Capping the day is not enough, as an hour of today may still lie ahead.
  const at = (days: number, hours: number) => {
    // Nothing in the sample may lie in the future.
    const moment = shiftDay(now, Math.min(days, 0), hours, (id * 7) % 60);
    return new Date(Math.min(moment.getTime(), now.getTime())).toISOString();
  };
  const createdAt = at(-daysAgo, 10);
  const form = {
    customerContactName: 'Ольга Маркова',
    selectedPlaces: [packageBarcode(serialOf(shipment), 0)],
    manipulationSigns: example.signs ?? [],
    packagingTypes: example.packaging ?? [],
  };
  // The status stays `draft` here whatever the example says; the events below raise it. `notes`
  // comes last and can replace any field above it.
  const claim = readClaim({
    id,
    claimNumber: status === 'draft' ? '' : claimNumber(id),
    createdAt,
    cargoNumber: shipment.number,
    claimType: example.type ?? 'cargo_damage',
    status: 'draft',
    description: example.description,
    requestedAmount: example.amount ?? null,
    approvedAmount: example.approved ?? null,
    customerPhone: '+7 (4012) 55-01-27',
    customerEmail: 'sklad@client.example',
    customerCompanyName: company.name,
    customerInn: company.inn,
    ...example.notes,
  });
  // Photo seeds leave a hundred places per claim: claim 401 uses 40100, 40101 and so on. Comments
  // follow one a day from the day after the claim, held at today at the latest.
  const draft: StoredClaim = {
    id,
    claim,
    photos: Array.from({ length: example.photos ?? 0 }, (_, place) => ({
      id: place + 1,
      // One came from a phone that gave it no name.
      fileName: place === 1 ? '' : `Фото ${place + 1}.png`,
      mimeType: 'image/png',
      caption: '',
      base64: '',
      seed: id * 100 + place,
    })),
    documents: documents.map((fileName, place) => ({
      id: place + 1,
      fileName,
      mimeType: 'application/pdf',
      docType: 'other',
      base64: btoa(textPdf(['QUARN', `Claim ${id}`, '', `Enclosure ${place + 1}`])),
    })),
    videoLinks: videos.map((url, place) => ({ id: place + 1, url, title: 'Видео от клиента' })),
    comments: comments.map(([authorRole, commentText], place) => ({
      id: place + 1,
      authorRole,
      commentText,
      createdAt: at(place + 1 - daysAgo, 15),
    })),
    events: [],
  };
  // Older entries of the history hold the form as text.
  const payload = id % 2 === 0 ? JSON.stringify(form) : form;
  // Each step builds on the result of the one before: saved, then sent, then the final status a
  // day later. Stopping early gives drafts and new claims their shorter history.
  const saved = withEvent(draft, { eventType: 'claim_draft_saved', payload, createdAt });
  if (status === 'draft') return saved;
  const sent = withEvent(saved, { eventType: 'status_changed', payload: {}, toStatus: 'new', createdAt });
  if (status === 'new') return sent;
  return withEvent(sent, {
    eventType: 'status_changed',
    payload: {},
    toStatus: status,
    createdAt: at(1 - daysAgo, 12),
  });
}
