import { errorTextFromBody, httpStatusMessage } from '@/lib/http/errorTexts';
import type { JsonRequest } from '@/lib/http/request';
import type { WireRecord } from '@/lib/wire/record';
import { adminRequest } from '../../../adminRequest';
import type { GrowthChannelDraft, GrowthTaskDraft } from './growthDrafts';
import type { GrowthProgramState } from './growthModel';

const PATH = '/api/admin-media-program';

export async function fetchMediaProgram(adminToken: string): Promise<GrowthProgramState> {
  return readMediaProgramResponse(await adminRequest(adminToken, PATH, { noStore: true, failure }));
}

export function saveGrowthTask(adminToken: string, draft: GrowthTaskDraft): Promise<GrowthProgramState> {
  return patchMediaProgram(adminToken, { ...draft, entity: 'task' });
}

export function saveGrowthChannel(adminToken: string, draft: GrowthChannelDraft): Promise<GrowthProgramState> {
  return patchMediaProgram(adminToken, { ...draft, entity: 'channel' });
}

async function patchMediaProgram(adminToken: string, json: object): Promise<GrowthProgramState> {
  return readMediaProgramResponse(await adminRequest(adminToken, PATH, { method: 'PATCH', json, failure }));
}

const failure: JsonRequest['failure'] = (body, { status, statusText }) =>
  errorTextFromBody(body, statusText || httpStatusMessage(status));

/** Throws for an answer that is no programme, such as that of an older back end. */
export function readMediaProgramResponse(answer: WireRecord): GrowthProgramState {
  if (isProgram(answer)) return answer;
  throw new Error('API программы вернул неожиданный ответ. Проверьте, что backend обновлён, и повторите загрузку.');
}

function isProgram(answer: WireRecord): answer is WireRecord & GrowthProgramState {
  const { storage_ready, tasks, channels, activity, metrics } = answer;
  return typeof storage_ready === 'boolean' && [tasks, channels, activity, metrics].every(Array.isArray);
}
