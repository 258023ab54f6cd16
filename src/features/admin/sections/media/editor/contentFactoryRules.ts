import { readInstantMs } from '@/lib/wire/instants';
import type { ContentFact, ContentJob, ContentJobAttempt } from './contentFactoryApi';

const CONFIRMED = ['owner_confirmed', 'code_verified'];

export function isFactConfirmed({ status, valid_until }: ContentFact, now = Date.now()): boolean {
  return CONFIRMED.includes(status) && (readInstantMs(valid_until) ?? 0) > now;
}

/** The model was never called for it, so another try costs nothing twice; and its text is still the present one. */
export function canRetryJob(job: ContentJob, attempts: readonly ContentJobAttempt[], revision: number): boolean {
  const reachedModel = attempts.some((attempt) => attempt.job_id === job.id && attempt.provider_started);
  return job.state === 'held' && job.revision === revision && !reachedModel;
}

/** What one attempt did and what it cost. */
export function attemptText(attempt: ContentJobAttempt): string {
  const { id, state, provider_started, input_tokens, output_tokens, estimated_usd, reserved_usd } = attempt;
  const start = `Попытка ${id}: ${state}; `;
  if (!provider_started) return `${start}модель не вызывалась, расход $0.`;
  const tokens = [input_tokens, output_tokens].map((count) => count ?? 'неизвестно').join(' / ');
  const estimate = estimated_usd === null ? 'неизвестна' : `$${estimated_usd}`;
  return `${start}токены ${tokens}; оценка по настроенному тарифу: ${estimate}; резерв $${reserved_usd}.`;
}
