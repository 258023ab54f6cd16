/*
 * Picks the view named by `ui.view` and hands it the programme, the drafts and the callbacks it
 * needs. Draft stores for tasks and channels live here, above the switch, so a view can unmount
 * without losing what was typed in it. The map and the task list share one detail panel, built
 * before the switch from the selected id.
 */
import { useUnsavedWork } from '@/lib/forms/unsavedWork';
import { GrowthActivityList } from './GrowthActivityList';
import { GrowthChannelsSection } from './GrowthChannelsSection';
import { GrowthOverview } from './GrowthOverview';
import { GrowthProgramMap } from './GrowthProgramMap';
import { GrowthTaskDetail, type MediaDestination } from './GrowthTaskDetail';
import { GrowthTaskList } from './GrowthTaskList';
import styles from './GrowthWorkspace.module.css';
import { type GrowthChannelDraft, type GrowthTaskDraft, useDraftStore } from './growthDrafts';
import type { GrowthProgramState } from './growthModel';
import { GrowthCard } from './growthParts';
import { NO_TASK_FILTERS, type useGrowthUiState } from './growthUiState';
import type { useGrowthProgram } from './useGrowthProgram';

type Growth = Pick<ReturnType<typeof useGrowthProgram>, 'saving' | 'saveTask' | 'saveChannel'>;

/**
 * Combines the save functions, the UI state with its setters and the loaded programme, so that the
 * caller can spread its own props straight in.
 */
export interface GrowthViewsProps extends Growth, ReturnType<typeof useGrowthUiState> {
  program: GrowthProgramState;
  isPathCopied: boolean;
  onCopyPath: () => void;
  onNavigateMedia?: (section: MediaDestination) => void;
}

/** The chosen view. Edits that are not saved outlive the change to another one. */
export function GrowthViews(props: GrowthViewsProps) {
  const { program, saving, ui, visit, change, openTask } = props;
  const { tasks, channels, activity } = program;
  const taskDrafts = useDraftStore<GrowthTaskDraft>();
  // Kept apart from the task drafts because a store is keyed by record id alone: a task and a
  // channel with equal ids would overwrite each other's draft.
  const channelDrafts = useDraftStore<GrowthChannelDraft>();
  // One draft in either store is enough, whichever view is open: 0 task drafts and 1 channel draft
  // give 1 > 0, so the work counts as unsaved.
  useUnsavedWork(taskDrafts.drafts.size + channelDrafts.drafts.size > 0);
  const readOnly = !program.storage_ready;
  // Looked up by id on every render, so a reloaded programme brings the fresh record. It is
  // undefined when nothing is selected or the id is no longer in the list.
  const selected = tasks.find(({ id }) => id === ui.selected);
  const detail = (
    <GrowthTaskDetail
      task={selected}
      tasks={tasks}
      visit={visit}
      readOnly={readOnly}
      mutationPending={saving}
      {...taskDrafts}
      onSelect={openTask}
      onSave={props.saveTask}
      onNavigateMedia={props.onNavigateMedia}
    />
  );

  switch (ui.view) {
    // In `onShowTrack` the order matters: the spread clears filters left from earlier, and `track`
    // comes after it so that it is not reset too.
    case 'overview':
      return (
        <GrowthOverview
          program={program}
          isPathCopied={props.isPathCopied}
          onCopyPath={props.onCopyPath}
          onOpenTask={openTask}
          onShowTrack={(track) => change({ view: 'tasks', ...NO_TASK_FILTERS, track })}
          onShowMap={() => change({ view: 'map' })}
          onShowActivity={() => change({ view: 'activity' })}
        />
      );
    // The panel and the split layout appear only with a selected task. `track` is the same field
    // that filters the task list, so a track picked here also narrows that list.
    case 'map':
      return (
        <div key="map" className={selected ? styles.split : undefined}>
          <GrowthProgramMap
            tasks={tasks}
            selected={selected}
            track={ui.track}
            onPickTrack={(track) => change({ track })}
            onOpenTask={openTask}
          />
          {selected && detail}
        </div>
      );
    // Unlike the map, this view renders the panel even without a selected task. The differing keys
    // of the two views make React mount a new subtree on a switch instead of reusing the div and
    // the panel inside it.
    case 'tasks':
      return (
        <div key="tasks" className={styles.split}>
          <GrowthTaskList
            tasks={tasks}
            filters={ui}
            selected={ui.selected}
            readOnly={readOnly}
            onFilter={change}
            onOpenTask={openTask}
          />
          {detail}
        </div>
      );
    case 'channels':
      return (
        <GrowthChannelsSection
          channels={channels}
          readOnly={readOnly}
          mutationPending={saving}
          {...channelDrafts}
          onSave={props.saveChannel}
        />
      );
    case 'activity':
      return (
        <GrowthCard
          eyebrow="AUDIT TRAIL"
          title="История программы"
          text="Последние сохранённые изменения задач и каналов"
        >
          <GrowthActivityList entries={activity} tasks={tasks} onOpenTask={openTask} />
        </GrowthCard>
      );
  }
}
