/*
 * Builds the sample queue of content jobs, with attempts dated back from `now`. Three of them tell
 * one story about plan 6: a generation is held, a second one yields revision 2, and the check of
 * that revision is held. Plan and fact ids are plain values that must match the other builders by
 * hand.
 */
import type { ContentJob, JobAttempt } from './records';

const HOUR_MS = 3_600_000;

/** Jobs in every state, the oldest first. The plans are those of `buildPlans`. */
export function buildJobs(now: Date): ContentJob[] {
  // One counter for all jobs, so attempt ids do not start again within a job. They follow the
  // order in which the list below is evaluated: 52 hours ago gets 1, 47 hours ago gets 4.
  let attemptId = 0;
  const attempt = (hoursAgo: number, fields: Partial<JobAttempt> = {}): JobAttempt => {
    attemptId += 1;
    return {
      id: attemptId,
      state: 'завершена',
      created_at: new Date(now.getTime() - hoursAgo * HOUR_MS).toISOString(),
      provider_started: false,
      input_tokens: null,
      output_tokens: null,
      estimated_usd: null,
      reserved_usd: 0,
      ...fields,
    };
  };
  // Jobs that are running or queued have no attempts yet, so readers must cope with an empty list.
  const jobs: Omit<ContentJob, 'id'>[] = [
    {
      plan_id: 5,
      kind: 'check',
      revision: 1,
      state: 'done',
      fact_ids: ['service.ferry', 'service.route'],
      reasons: [],
      result_revision: null,
      attempts: [attempt(52)],
    },
    {
      plan_id: 6,
      kind: 'generate',
      revision: 1,
      state: 'held',
      fact_ids: ['service.groupage'],
      reasons: ['Модель не ответила вовремя'],
      result_revision: null,
      attempts: [attempt(49, { state: 'прервана', provider_started: true, reserved_usd: 0.4 })],
    },
    {
      plan_id: 6,
      kind: 'generate',
      revision: 1,
      state: 'done',
      fact_ids: ['service.groupage', 'service.door'],
      reasons: [],
      result_revision: 2,
      attempts: [
        attempt(48, {
          provider_started: true,
          input_tokens: 1840,
          output_tokens: 960,
          estimated_usd: 0.12,
          reserved_usd: 0.4,
        }),
      ],
    },
    {
      plan_id: 6,
      kind: 'check',
      revision: 2,
      state: 'held',
      fact_ids: ['service.groupage', 'service.air'],
      reasons: ['Рискованное обещание: «гарантируем»', 'Факт service.air нужно подтвердить заново'],
      result_revision: null,
      attempts: [attempt(47, { state: 'остановлена' })],
    },
    {
      plan_id: 3,
      kind: 'check',
      revision: 3,
      state: 'running',
      fact_ids: ['service.road', 'service.ferry'],
      reasons: [],
      result_revision: null,
      attempts: [],
    },
    {
      plan_id: 7,
      kind: 'generate',
      revision: 1,
      state: 'queued',
      fact_ids: ['service.road', 'service.ferry', 'product.calculator_scope'],
      reasons: [],
      result_revision: null,
      attempts: [],
    },
  ];
  // Ids follow the position, so moving a job renumbers it; the running check is 5.
  return jobs.map((job, index) => ({ id: index + 1, ...job }));
}
