import { unexplainedText } from '@/lib/http/errorTexts';
import { requestJson } from '@/lib/http/request';
import { asText, firstNonEmptyText, isRecord, type WireRecord } from '@/lib/wire/record';
import { requestReport } from './requestReport';

export interface RobocallSandboxStatus {
  configured: boolean;
  /** The few letters of the key that may be seen. */
  keyHint: string;
}

export type RobocallAction = 'create' | 'get' | 'userInfo' | 'getPhones' | 'getAvailableLanguages';

const PATH = '/api/admin-zvonobot-sandbox';

export async function fetchRobocallSandboxStatus(token: string): Promise<RobocallSandboxStatus> {
  const answer = await requestReport(token, PATH, ['configured']);
  const status = isRecord(answer) ? answer : {};
  return { configured: Boolean(status.configured), keyHint: asText(status.keyHint) };
}

/** Has the back end ask the robocall service. Gives what that answers. */
export function callRobocallSandbox(token: string, action: RobocallAction, payload: WireRecord = {}): Promise<unknown> {
  return requestJson(PATH, {
    token,
    json: { action, payload },
    failure: (body, { status }) => {
      const answer = isRecord(body) ? body : {};
      return reasonIn(answer) || reasonIn(answer.data) || unexplainedText(status);
    },
  });
}

function reasonIn(answer: unknown): string {
  return isRecord(answer) ? firstNonEmptyText(answer, ['error', 'message']) : '';
}

/** What is typed for a call; the numbers hold digits only. */
export interface RobocallInputs {
  phone: string;
  outgoingPhone: string;
  recordId: string;
  recordText: string;
  recordGender: string;
  plannedAt: string;
}

/** Fields that were left empty are not sent. A recording that exists goes before a text to be read out. */
export function callPayload(inputs: RobocallInputs): WireRecord {
  const { phone, outgoingPhone, recordId, plannedAt } = inputs;
  const text = inputs.recordText.trim();
  const spoken = text ? { text, gender: inputs.recordGender === '1' ? 1 : 0 } : null;
  const record = recordId ? { id: Number(recordId) } : spoken;
  return {
    ...(phone && { phone }),
    ...(outgoingPhone && { outgoingPhone }),
    ...(plannedAt && { plannedAt: Number(plannedAt) }),
    ...(record && { record }),
  };
}

export function readCallIds(text: string): number[] {
  return text
    .split(',')
    .map(Number)
    .filter((id) => Number.isFinite(id) && id > 0);
}
