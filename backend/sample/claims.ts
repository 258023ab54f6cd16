import {
  type Claim,
  type ClaimComment,
  type ClaimDocument,
  type ClaimEvent,
  type ClaimPhoto,
  type ClaimStatus,
  type ClaimType,
  type ClaimVideoLink,
  readClaim,
} from '@/lib/claims/claimModel';
import { toBase64 } from './base64';
import { shiftDay } from './calendar';
import { serialOf } from './cargoRow';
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
  const photos = stored.photos.map(async ({ seed, ...photo }) =>
    seed === undefined ? photo : { ...photo, base64: toBase64(await pickupPhoto(seed)) },
  );
  return { ...stored, photos: await Promise.all(photos) };
}

/** The claim with one more entry in its history, and in the status that the entry names. */
export function withEvent(
  stored: StoredClaim,
  event: ClaimEvent & { toStatus?: ClaimStatus; createdAt: string },
): StoredClaim {
  const toStatus = event.toStatus ?? stored.claim.status;
  return {
    ...stored,
    claim: { ...stored.claim, status: toStatus },
    events: [...stored.events, { ...event, id: stored.events.length + 1, toStatus }],
  };
}

export const claimNumber = (id: number): string => `ПР-${id}`;

interface Example {
  status: ClaimStatus;
  daysAgo: number;
  company?: Company;
  type?: ClaimType;
  description: string;
  amount?: number;
  photos?: number;
  documents?: readonly string[];
  videos?: readonly string[];
  notes?: Partial<Pick<Claim, 'managerNote' | 'leaderComment' | 'accountingNote'>>;
  comments?: readonly (readonly [role: string, text: string])[];
  signs?: readonly string[];
  packaging?: readonly string[];
}

const EXAMPLES: readonly Example[] = [
  {
    status: 'closed',
    daysAgo: 96,
    type: 'other',
    description:
      'Машина пришла на склад после закрытия, оплатили вторую разгрузку. Отозвали: вопрос решён с менеджером.',
    amount: 3500,
  },
  {
    status: 'offset',
    daysAgo: 71,
    description: 'Намокла нижняя коробка, товар к продаже не пригоден.',
    amount: 8400,
    photos: 3,
    notes: { managerNote: 'Сумма учтена в счёте за следующую перевозку.', accountingNote: 'Зачтено 8 400 ₽.' },
  },
  {
    status: 'paid',
    daysAgo: 44,
    description: 'Разбито стекло витрины, упаковка пробита вилами погрузчика.',
    amount: 46_200,
    photos: 20,
    documents: ['Акт осмотра.pdf', 'Накладная поставщика.pdf'],
    videos: ['https://video.example/osmotr-vitriny'],
    notes: {
      managerNote: 'Повреждение при погрузке подтверждено.',
      leaderComment: 'Возместить полностью.',
      accountingNote: 'Оплата проведена.',
    },
    comments: [
      ['manager', 'Запросили запись с камер склада, ответ будет завтра.'],
      ['accounting', 'Проверить реквизиты.'],
      ['leader', 'Запись посмотрели, вина наша. Приносим извинения.'],
    ],
    signs: ['fragile', 'this_side_up'],
    packaging: ['crate', 'film'],
  },
  {
    status: 'rejected',
    daysAgo: 33,
    type: 'other',
    description: 'Груз приехал на день позже плановой даты.',
    amount: 15_000,
    notes: { managerNote: 'Плановая дата не является обязательством: паром задержал шторм.' },
  },
  {
    status: 'approved',
    daysAgo: 24,
    type: 'quantity_mismatch',
    description: 'Не хватает одного места из четырёх, расхождение отмечено в акте.',
    amount: 12_740.5,
    documents: ['Акт расхождений.pdf'],
    notes: { leaderComment: 'Согласовано 12 740,50 ₽.' },
  },
  {
    status: 'sent_to_accounting',
    daysAgo: 17,
    description: 'Погнуты ножки двух стульев.',
    amount: 5800,
    photos: 4,
    signs: ['handle_with_care'],
    packaging: ['box'],
  },
  {
    status: 'awaiting_leader',
    daysAgo: 12,
    type: 'quantity_mismatch',
    description: 'Вместо шести коробок выдали пять, шестую на терминале не нашли.',
    amount: 22_300,
    documents: ['Акт расхождений.pdf'],
  },
  {
    status: 'in_progress',
    daysAgo: 6,
    description: 'Вмятина на боковой стенке, внутри треснул корпус светильника.',
    amount: 7650,
    photos: 2,
    comments: [['manager', 'Передали фото на терминал отправления.']],
    signs: ['fragile', 'keep_dry'],
    packaging: ['box', 'film'],
  },
  {
    status: 'waiting_docs',
    daysAgo: 5,
    description:
      'Паллет завалился в дороге, часть коробок смята. Просим возместить стоимость шести единиц по накладной.',
    amount: 31_980,
    photos: 5,
    videos: ['https://video.example/pallet', 'javascript:alert(document.title)'],
    notes: { managerNote: 'Пришлите, пожалуйста, накладную поставщика с ценами и фото этикеток повреждённых коробок.' },
    comments: [['manager', 'Без накладной не сможем рассчитать сумму.']],
    signs: ['do_not_stack', 'Стекло'],
    packaging: ['pallet', 'film'],
  },
  {
    status: 'under_review',
    daysAgo: 3,
    type: 'quantity_mismatch',
    description: 'В коробке с маркировкой «2 из 3» нет вложения по упаковочному листу.',
    amount: 4100,
    documents: ['Упаковочный лист.pdf'],
  },
  { status: 'new', daysAgo: 1, type: 'other', description: 'В счёте дважды указан забор груза.' },
  {
    status: 'draft',
    daysAgo: 0,
    description: 'Порвана плёнка, верхний ряд коробок отсырел.',
    amount: 9900,
    photos: 1,
    signs: ['keep_dry'],
    packaging: ['film'],
  },
  {
    status: 'in_progress',
    daysAgo: 4,
    company: COMPANIES.mebel,
    description: 'Скол на столешнице, 12 см от края.',
    amount: 18_500,
    photos: 2,
    signs: ['fragile'],
    packaging: ['wooden_frame'],
  },
  {
    status: 'new',
    daysAgo: 2,
    company: COMPANIES.tkach,
    type: 'quantity_mismatch',
    description: 'Получатель принял 11 мест, по накладной 12.',
    amount: 6720,
  },
  {
    status: 'waiting_docs',
    daysAgo: 3,
    company: COMPANIES.svet,
    description: 'Разбиты плафоны в трёх коробках.',
    amount: 27_000,
    photos: 3,
    notes: { managerNote: 'Нужна спецификация с ценами.' },
    signs: ['fragile'],
    packaging: ['box'],
  },
];

const FIRST_ID = 401;

export function buildClaims(shipments: readonly Shipment[], now: Date): StoredClaim[] {
  const received = shipments.filter((shipment) => stageTime(shipment, 'received'));
  return EXAMPLES.flatMap((example, index) => {
    const company = example.company ?? COMPANIES.yantar;
    const own = received.filter((shipment) => shipment.customer === company && !shipment.row);
    const shipment = own.at(-1 - example.daysAgo) ?? own[0];
    return shipment ? [claimOf(example, company, shipment, FIRST_ID + index, now)] : [];
  });
}

function claimOf(example: Example, company: Company, shipment: Shipment, id: number, now: Date): StoredClaim {
  const { status, daysAgo, documents = [], videos = [], comments = [] } = example;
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
  const claim = readClaim({
    id,
    claimNumber: status === 'draft' ? '' : claimNumber(id),
    createdAt,
    cargoNumber: shipment.number,
    claimType: example.type ?? 'cargo_damage',
    status: 'draft',
    description: example.description,
    requestedAmount: example.amount ?? null,
    customerPhone: '+7 (4012) 55-01-27',
    customerEmail: 'sklad@client.example',
    customerCompanyName: company.name,
    customerInn: company.inn,
    ...example.notes,
  });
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
