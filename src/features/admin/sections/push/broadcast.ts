import { type PUSH_AUDIENCE_TYPES, splitList } from './templates';

export type AudienceType = (typeof PUSH_AUDIENCE_TYPES)[number]['value'];

/** Who is to get a notification. */
export interface PushAudience {
  type: AudienceType;
  logins?: string[];
  /** Tax numbers. */
  inns?: string[];
}

export interface PushBroadcastRequest {
  audience: PushAudience;
  title: string;
  body: string;
  /** What the application opens. */
  url: string;
  /** Only tells what would be sent. */
  dryRun: boolean;
  limit: number;
  /** Of a new version only those are told who want to know. */
  event: 'broadcast' | 'app_update';
}

/** What a tap can open. The first one leads to no section. */
export const PUSH_LINKS = [
  { value: '/', label: 'Портал' },
  { value: '/home', label: 'Главная' },
  { value: '/cargo', label: 'Грузы' },
  { value: '/docs', label: 'Документы' },
  { value: '/profile', label: 'Профиль' },
];

/** A notification as it stands in the form. */
export interface BroadcastDraft {
  audienceType: AudienceType;
  /** Logins or tax numbers, as they were typed. */
  listText: string;
  title: string;
  body: string;
  /** One of `PUSH_LINKS`. */
  url: string;
  limitText: string;
  event: PushBroadcastRequest['event'];
}

export const EMPTY_BROADCAST: BroadcastDraft = {
  audienceType: 'all_with_token',
  listText: '',
  title: 'QUARN',
  body: '',
  url: '/',
  limitText: '500',
  event: 'broadcast',
};

/** What the draft becomes when a new version of the application is to be announced. */
export const NEW_VERSION_DRAFT = {
  event: 'app_update',
  title: 'QUARN',
  body: 'Вышла новая версия — обновите приложение',
  url: '/profile',
} as const satisfies Partial<BroadcastDraft>;

/** The audience is a list that somebody types. */
export function isListAudience(type: AudienceType): type is 'logins' | 'inns' {
  return type === 'logins' || type === 'inns';
}

export function isMessageReady({ audienceType, listText, title, body }: BroadcastDraft): boolean {
  const hasAudience = !isListAudience(audienceType) || listText.trim() !== '';
  return hasAudience && title.trim() !== '' && body.trim() !== '';
}

export function audienceOf({ audienceType: type, listText }: BroadcastDraft): PushAudience {
  if (type === 'logins') return { type, logins: splitList(listText) };
  if (type === 'inns') return { type, inns: splitList(listText).map((entry) => entry.replace(/\D/g, '')) };
  return { type };
}

const USUAL_LIMIT = 500;
const HIGHEST_LIMIT = 5000;

/** What stays in the field of the limit. */
export function limitDigits(typed: string): string {
  return typed.replace(/\D/g, '').slice(0, 4);
}

export function recipientLimit({ limitText }: BroadcastDraft): number {
  return Math.min(Number(limitText) || USUAL_LIMIT, HIGHEST_LIMIT);
}

export function broadcastRequest(draft: BroadcastDraft, dryRun: boolean): PushBroadcastRequest {
  return {
    audience: audienceOf(draft),
    title: draft.title.trim(),
    body: draft.body.trim(),
    url: draft.url,
    dryRun,
    limit: recipientLimit(draft),
    event: draft.event,
  };
}
