import type { PickupJob } from '@/lib/pickup/records';
import styles from './DayPlanCounters.module.css';
import { JOB_LIST_FILTERS, type JobListFilter, matchesJobListFilter } from './dayPlanFilters';

interface DayPlanCountersProps {
  jobs: readonly PickupJob[];
  /** The filter of the plan on the screen; null on another tab. */
  shown: JobListFilter | null;
  /** Which day it is, where the head of the page names another period. */
  day?: string;
  onChoose: (filter: JobListFilter) => void;
}

/** The day in four numbers; a press shows the pickups behind one. */
export function DayPlanCounters({ jobs, shown, day, onChoose }: DayPlanCountersProps) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: buttons side by side, not a group of fields
    <div className={styles.counters} role="group" aria-label="Фильтры плана дня">
      {JOB_LIST_FILTERS.map((filter) => {
        if (!('tile' in filter)) return null;
        const count = jobs.filter((job) => matchesJobListFilter(job, filter.id)).length;
        return (
          <button
            key={filter.id}
            type="button"
            className="q-card"
            aria-pressed={shown === filter.id}
            data-alert={filter.id === 'attention' && count > 0}
            onClick={() => onChoose(filter.id)}
          >
            <b>{count}</b>
            <span>
              {filter.tile}
              {day && filter.id === 'all' && ` · ${day}`}
            </span>
          </button>
        );
      })}
    </div>
  );
}
