/*
 * Lays out the loaded growth programme: progress, toolbar, notices, figures, tabs and the chosen
 * view. Tabs and figures only call `change`; the new `ui.view` then comes back through props,
 * which switches the view and lets a hook scroll to it and repair the focus. Copying and exporting
 * report their result through one short-lived state, read by the status line and by the views.
 */
import { IconInfoCircle } from '@tabler/icons-react';
import { useEffect, useRef } from 'react';
import { copyTextToClipboard } from '@/lib/browser/shareText';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { GrowthFigures } from './GrowthFigures';
import { GrowthHero, GrowthToolbar } from './GrowthHead';
import { GrowthViews, type GrowthViewsProps } from './GrowthViews';
import styles from './GrowthWorkspace.module.css';
import { computeProgress } from './growthModel';
import { exportGrowthProgramSnapshot } from './growthSnapshot';
import { GROWTH_VIEWS, type GrowthView, NO_TASK_FILTERS } from './growthUiState';
import { GROWTH_CONTEXT_PATH } from './programDocuments';
import type { useGrowthProgram } from './useGrowthProgram';
import { usePassingState } from './usePassingState';

/**
 * `program` is left out of the hook's type so that the one from `GrowthViewsProps` holds, which is
 * never null. The two copy props are left out because this component supplies them itself.
 */
interface GrowthWorkspaceProps
  extends Omit<GrowthViewsProps, 'isPathCopied' | 'onCopyPath'>,
    Omit<ReturnType<typeof useGrowthProgram>, 'program'> {}

/** What the last press did, told for a moment. */
const NOTHING_DONE = { text: '', isPathCopied: false };

/** The programme once it has arrived. */
export function GrowthWorkspace(props: GrowthWorkspaceProps) {
  const { program, loading, loadError, saving, load, ui, change } = props;
  const [done, setDone] = usePassingState(NOTHING_DONE, 3000);
  const { tabsRef, viewRef } = useViewInSight(ui.view);

  const copyPath = async () => {
    // Success only raises the flag that the overview receives and keeps any text already shown.
    // Failure lowers the flag and explains itself in the status line, so the two can't contradict
    // each other.
    if (await copyTextToClipboard(GROWTH_CONTEXT_PATH)) setDone((old) => ({ ...old, isPathCopied: true }));
    else setDone({ text: 'Буфер обмена недоступен. Путь можно выделить и скопировать вручную.', isPathCopied: false });
  };

  return (
    <div className={styles.workspace}>
      <GrowthHero progress={computeProgress(program.tasks)} />
      <GrowthToolbar
        program={program}
        loading={loading}
        saving={saving}
        onExport={() => {
          // The message follows the export call, so an export that throws is not reported as
          // finished.
          exportGrowthProgramSnapshot(program);
          setDone((old) => ({ ...old, text: 'Снимок состояния выгружен в Markdown' }));
        }}
        onRefresh={() => void load()}
      />
      {!program.storage_ready && <StorageNotice message={program.setup_message} />}
      {loadError && (
        <InlineErrorAlert
          message={loadError}
          stale
          retryText="Повторить"
          busy={loading || saving}
          onRetry={() => void load()}
        />
      )}
      <GrowthFigures
        program={program}
        onShowBlocked={() => change({ view: 'tasks', ...NO_TASK_FILTERS, status: 'blocked' })}
        onShowChannels={() => change({ view: 'channels' })}
      />
      <nav ref={tabsRef} className={styles.tabs} aria-label="Разделы программы">
        {GROWTH_VIEWS.map(({ id, label }) => (
          <button
            key={id}
            type="button"
            aria-current={id === ui.view ? 'page' : undefined}
            onClick={() => change({ view: id })}
          >
            {label}
            {id === 'tasks' && <small>{program.tasks.length}</small>}
          </button>
        ))}
      </nav>
      <div ref={viewRef} tabIndex={-1} className={styles.view}>
        <GrowthViews {...props} isPathCopied={done.isPathCopied} onCopyPath={() => void copyPath()} />
      </div>
      <p role="status" className={styles.told}>
        {done.text}
      </p>
    </div>
  );
}

function StorageNotice({ message }: { message: string | undefined }) {
  // `||` rather than `??`, so that an empty message also gives way to the standard text.
  return (
    <div className={styles.notice}>
      <IconInfoCircle size={20} stroke={1.75} aria-hidden="true" />
      <div>
        <b>Хранилище программы ещё не готово</b>
        <p>
          {message ||
            'Сейчас доступен просмотр стартового плана. Сохранение задач и каналов появится после настройки базы данных.'}
        </p>
      </div>
    </div>
  );
}

/** Brings a new view before the reader's eyes, wherever the press was, and gives it the focus of a button that has gone. */
function useViewInSight(view: GrowthView) {
  const tabsRef = useRef<HTMLElement>(null);
  const viewRef = useRef<HTMLDivElement>(null);
  // Remembers the view last handled. It starts with the first one, so opening the workspace
  // neither scrolls nor moves the focus.
  const shown = useRef(view);
  useEffect(() => {
    if (shown.current === view) return;
    shown.current = view;
    // On a phone the figures above fill the window, and the view would begin below it.
    const isLow = (tabsRef.current?.getBoundingClientRect().top ?? 0) > window.innerHeight * 0.75;
    // The effect runs after React has updated the page, so the tab marked here is already that of
    // the new view.
    const tab = tabsRef.current?.querySelector('[aria-current]');
    // In a window 800 px high the limit is 600: tabs at 650 are scrolled to the top edge, while
    // tabs at 500 move only if they are out of sight. `inline` does the same sideways.
    tab?.scrollIntoView({ block: isLow ? 'start' : 'nearest', inline: 'nearest' });
    // The browser drops the focus to the body when the focused button is removed. A pressed tab
    // survives and keeps its focus, so it is left alone. `preventScroll` keeps the position just
    // set above.
    if (document.activeElement === document.body) viewRef.current?.focus({ preventScroll: true });
  }, [view]);
  return { tabsRef, viewRef };
}
