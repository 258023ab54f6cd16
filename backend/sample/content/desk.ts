/*
 * Gives plans, facts and jobs a store each, with builders that all count from the same `now`.
 */
import { createStore } from '../store';
import { buildFacts } from './facts';
import { buildJobs } from './jobs';
import { buildPlans } from './plans';
import type { ContentDesk } from './records';

export function createContentDesk(now: Date): ContentDesk {
  return {
    plans: createStore(() => buildPlans(now)),
    facts: createStore(() => buildFacts(now)),
    jobs: createStore(() => buildJobs(now)),
  };
}
