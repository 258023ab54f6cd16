import { readNumber } from '@/lib/wire/numbers';
import { asText, readId, rowsOf } from '@/lib/wire/record';
import { adminRequest } from '../../adminRequest';

export interface Ferry {
  id: string | number;
  name: string;
  /** Nine digits, by which a vessel is known on the radio. */
  mmsi: string;
  /** This and the type come from the service for vessel data; empty until then. */
  imo: string;
  vessel_type: string;
  /** Containers that it carries. */
  teu_capacity: number | null;
  trailer_capacity: number | null;
  operator: string;
}

const PATH = '/api/ferries';

export async function fetchFerries(token: string): Promise<Ferry[]> {
  const answer = await adminRequest(token, PATH, { failure: 'Ошибка загрузки' });
  return rowsOf(answer, ['ferries']).map((row) => ({
    id: readId(row.id),
    name: asText(row.name),
    mmsi: asText(row.mmsi),
    imo: asText(row.imo),
    vessel_type: asText(row.vessel_type),
    teu_capacity: readNumber(row.teu_capacity),
    trailer_capacity: readNumber(row.trailer_capacity),
    operator: asText(row.operator),
  }));
}

/** A ferry without an id is a new one. */
export async function saveFerry(token: string, ferry: Pick<Ferry, 'name' | 'mmsi'> & { id?: Ferry['id'] }) {
  await adminRequest(token, PATH, { json: ferry, failure: 'Ошибка сохранения' });
}

export async function deleteFerry(token: string, id: Ferry['id']): Promise<void> {
  await adminRequest(token, PATH, { method: 'DELETE', query: { id }, failure: 'Ошибка удаления' });
}

/** Has the back end ask the service for vessel data about all ferries. */
export async function enrichFerries(token: string): Promise<{ updated: number; total: number }> {
  const answer = await adminRequest(token, '/api/ferries-enrich-marinesia', { json: {}, failure: 'Ошибка обогащения' });
  return { updated: readNumber(answer.updated) ?? 0, total: readNumber(answer.total) ?? 0 };
}

const MMSI_LENGTH = 9;

/** What a field for an MMSI keeps of what is typed or pasted. */
export function mmsiDigits(text: string): string {
  return text.replace(/\D/g, '').slice(0, MMSI_LENGTH);
}

export function isMmsi(digits: string): boolean {
  return digits.length === MMSI_LENGTH;
}
