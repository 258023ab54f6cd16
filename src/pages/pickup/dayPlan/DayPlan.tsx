/*
 * Shows a day's pickups as a searchable list with ticks for putting several on a route at once.
 * Filter, search text and ticks belong to the caller: they come in as `view`, and changes go back
 * through `onView` as a patch or as a function of the current view. Which card is open is kept
 * here. Jobs pass from the snapshot through filter and search to the rows, while the ticked ones
 * go to the bulk panel by a separate path, so a ticked job that the filter hides is still
 * assigned.
 */
import { Button, NativeSelect, TextInput } from '@mantine/core';
import { useState } from 'react';
import { FieldHint } from '../editor/fields';
import { FoldedPart } from '../FoldedPart';
import { usePickupPage } from '../pickupContext';
import { useFocusKeptWithin } from '../useFocusKeptWithin';
import { BulkAssignPanel } from './BulkAssignPanel';
import styles from './DayPlan.module.css';
import { DayPlanRow } from './DayPlanRow';
import {
  isAssignable,
  JOB_LIST_FILTERS,
  type JobListFilter,
  matchesJobListFilter,
  matchesJobSearch,
} from './dayPlanFilters';
import { JobDrawerContent } from './JobDrawerContent';

/** What the dispatcher looks for, and what is ticked; another day begins with the fresh one. */
export interface DayPlanView {
  filter: JobListFilter;
  search: string;
  /**
   * Ids and not jobs, so that ticks hold when a new snapshot brings new job objects.
   */
  selected: readonly string[];
}

/**
 * Serves as the initial state of the workspace, which spreads changes into a new object, so this
 * one stays as written.
 */
export const FRESH_PLAN: DayPlanView = { filter: 'all', search: '', selected: [] };

/** What changes, or what makes it of the view as it is by then. */
export type DayPlanChange = Partial<DayPlanView> | ((old: DayPlanView) => Partial<DayPlanView>);

interface DayPlanProps {
  view: DayPlanView;
  /**
   * The function form is for changes that come after waiting. With a and b sent to a route and c
   * ticked meanwhile, a function that removes a and b from the old list leaves c ticked; a plain
   * list from the earlier render would lose it.
   */
  onView: (change: DayPlanChange) => void;
}

/**
 * The order has to follow the cells of DayPlanRow, whose last one, the status, gets its caption in
 * the markup. The text is also the React key, so no two may be alike.
 */
const CAPTIONS = ['Номер забора', 'Окно забора', 'Отправитель / адрес', 'Заказчик', 'Груз', 'Водитель / маршрут'];

/**
 * The heading formats the day at local noon. A bare date string is parsed as midnight UTC and
 * would show as the day before in zones west of Greenwich.
 */
const dayAndMonth = new Intl.DateTimeFormat('ru-RU', { day: 'numeric', month: 'long' });

/** Every pickup of the day, to look into and to put on routes. */
export function DayPlan({ view: { filter, search, selected }, onView }: DayPlanProps) {
  const { snapshot, routes, date, call, editor, showNotice, showOwnChange } = usePickupPage();
  const { jobs, resources } = snapshot;
  // An id lets the open card follow the job object of each new snapshot. If the job leaves the
  // snapshot, its row is no longer drawn and the card goes with it.
  const [openId, setOpenId] = useState<string | null>(null);
  // Undefined for a job without a route and also for one whose route is not in the list; row and
  // card then treat both alike.
  const routeOf = (id: string | null) => routes.find((route) => route.id === id);

  // The button that ticks the whole list reads this and not `shown`, so a job that stays visible
  // just because its card is open is not ticked along. That button replaces earlier ticks and does
  // not add to them.
  const matching = jobs.filter((job) => matchesJobListFilter(job, filter) && matchesJobSearch(job, search, routes));
  // The card on the screen stays, whatever a poll makes of its job: somebody may be typing in it.
  const shown = jobs.filter((job) => matching.includes(job) || job.id === openId);
  // Looks through the whole day and checks again, since a ticked job may have got a route
  // meanwhile: of three ticked ids with one routed by now, the panel gets two jobs.
  const toAssign = jobs.filter((job) => selected.includes(job.id) && isAssignable(job));

  return (
    <section className={styles.plan} aria-labelledby="day-plan" {...useFocusKeptWithin('summary')}>
      <h2 id="day-plan">План дня · {dayAndMonth.format(new Date(`${date}T12:00`))}</h2>
      <div className={styles.filters}>
        <TextInput
          type="search"
          label="Поиск заборов"
          placeholder="Адрес, заказчик, отправитель, № заявки, водитель"
          value={search}
          onChange={(event) => onView({ search: event.currentTarget.value })}
        />
        <NativeSelect
          label="Показать"
          value={filter}
          data={JOB_LIST_FILTERS.map(({ id, name }) => ({ value: id, label: name }))}
          onChange={(event) => onView({ filter: JOB_LIST_FILTERS[event.currentTarget.selectedIndex]?.id })}
        />
        {(search || filter !== 'all') && (
          <Button variant="default" onClick={() => onView({ search: '', filter: 'all' })}>
            Сбросить фильтры
          </Button>
        )}
      </div>
      <FoldedPart title={`Назначение заборов · выбрано ${selected.length}`}>
        <div>
          <Button
            variant="default"
            onClick={() => onView({ selected: matching.filter(isAssignable).map(({ id }) => id) })}
          >
            Выбрать все неназначенные в списке
          </Button>
        </div>
        <FieldHint>Для назначения отметьте заборы слева.</FieldHint>
      </FoldedPart>
      {toAssign.length > 0 && (
        <BulkAssignPanel
          jobs={toAssign}
          allJobs={jobs}
          routes={routes}
          resources={resources}
          call={call}
          clear={() => onView({ selected: [] })}
          done={(count) => {
            // Others may have been ticked meanwhile.
            onView((old) => ({ selected: old.selected.filter((id) => !selected.includes(id)) }));
            showNotice(`Назначено заборов: ${count}`);
            return showOwnChange();
          }}
        />
      )}
      <div className={styles.list}>
        <div className={styles.captions} aria-hidden="true">
          {CAPTIONS.map((caption) => (
            <span key={caption}>{caption}</span>
          ))}
          <span>Статус</span>
        </div>
        <ul>
          {shown.map((job) => (
            <DayPlanRow
              key={job.id}
              job={job}
              route={routeOf(job.route_id)}
              open={job.id === openId}
              onOpenChange={(open) => setOpenId(open ? job.id : null)}
              closeWhen={editor !== null}
              selected={selected.includes(job.id)}
              onSelect={(isSelected) =>
                onView({ selected: isSelected ? [...selected, job.id] : selected.filter((id) => id !== job.id) })
              }
              content={<JobDrawerContent job={job} route={routeOf(job.route_id)} />}
            />
          ))}
        </ul>
        {shown.length === 0 && <p>{jobs.length === 0 ? 'На этот день заборов нет.' : 'Ничего не найдено.'}</p>}
      </div>
    </section>
  );
}
