import { parseJson } from '@/lib/wire/json';
import { isRecord } from '@/lib/wire/record';

export type SiteInstructionId = 'entry' | 'pass' | 'poa' | 'call';

export const SITE_INSTRUCTION_LABELS: Record<SiteInstructionId, string> = {
  entry: 'Въезд',
  pass: 'Пропуск',
  poa: 'Доверенность',
  call: 'Предварительный звонок',
};

const DEFAULT_ORDER: readonly SiteInstructionId[] = ['entry', 'pass', 'poa', 'call'];

/** What the driver has to mind at the sender's: marks in an order, and free words. */
export interface SiteInstructionsState {
  order: readonly SiteInstructionId[];
  on: Readonly<Record<SiteInstructionId, boolean>>;
  note: string;
}

export const DEFAULT_SITE_INSTRUCTIONS: SiteInstructionsState = {
  order: DEFAULT_ORDER,
  on: { entry: false, pass: false, poa: false, call: false },
  note: '',
};

/** Behind the readable lines the text carries what they were made of. */
const TRAILER = '\n#pk-inst:';

function readableLines({ order, on, note }: SiteInstructionsState): string {
  const marks = order.filter((id) => on[id]).map((id) => `• ${SITE_INSTRUCTION_LABELS[id]}`);
  return [marks.join('\n'), note.trim()].filter(Boolean).join('\n\n');
}

/** "" when nothing is to be minded. */
export function encodeSiteInstructions(state: SiteInstructionsState): string {
  const body = readableLines(state);
  if (!body) return '';
  return body + TRAILER + JSON.stringify({ v: 1, order: state.order, on: state.on, note: state.note.trim() });
}

/** As long as a job's text may be: the note gives way, for half a checklist could not be read back. */
export function fitSiteInstructions(text: string, max: number): string {
  if (text.length <= max) return text;
  const { state } = splitSiteInstructions(text);
  if (!state) return text.slice(0, max);
  let { note } = state;
  let encoded = text;
  while (encoded.length > max && note) {
    // The note stands in the text twice.
    note = note.slice(0, Math.max(0, note.length - Math.ceil((encoded.length - max) / 2)));
    encoded = encodeSiteInstructions({ ...state, note });
  }
  return encoded;
}

interface SplitInstructions {
  /** What people read. */
  body: string;
  /** Null for a plain text, and for one whose end cannot be read. */
  state: SiteInstructionsState | null;
}

export function splitSiteInstructions(text: string): SplitInstructions {
  const place = text.lastIndexOf(TRAILER);
  const state = place < 0 ? null : readState(parseJson(text.slice(place + TRAILER.length).trim()));
  return state ? { body: text.slice(0, place).trimEnd(), state } : { body: text.trim(), state: null };
}

function readState(stored: unknown): SiteInstructionsState | null {
  if (!isRecord(stored) || stored.v !== 1 || !Array.isArray(stored.order)) return null;
  const known = stored.order.filter((id): id is SiteInstructionId => DEFAULT_ORDER.includes(id));
  const on = isRecord(stored.on) ? stored.on : {};
  return {
    order: [...new Set([...known, ...DEFAULT_ORDER])],
    on: { entry: !!on.entry, pass: !!on.pass, poa: !!on.poa, call: !!on.call },
    note: typeof stored.note === 'string' ? stored.note : '',
  };
}

/** For the form: older texts become the note. */
export function parseSiteInstructions(text: string): SiteInstructionsState {
  const { body, state } = splitSiteInstructions(text.trim());
  return state ?? { ...DEFAULT_SITE_INSTRUCTIONS, note: body };
}

/** For the driver: made anew of the checklist, whatever the lines before it say. */
export function siteInstructionsDisplayText(text: string): string {
  const { body, state } = splitSiteInstructions(text.trim());
  return state ? readableLines(state) : body;
}
