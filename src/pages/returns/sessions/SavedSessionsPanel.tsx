/*
 * Lists the saved sessions and lets the user open, rename or delete one. The list, the requests
 * and the choice of the row being renamed belong to the sessions object passed in; the panel
 * itself draws them and passes presses on. A row under renaming swaps its title for a small form,
 * which holds the draft until it is saved or given up. The row of the open session is scrolled to
 * the top of the list.
 */
import { Button, TextInput } from '@mantine/core';
import { IconFolders, IconPencil, IconTrash } from '@tabler/icons-react';
import { useState } from 'react';
import { useLatest } from '@/lib/async/latest';
import { formatShortDateTime } from '@/lib/dates/format';
import { IconButton } from '@/ui/IconButton';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { useScrollBox } from '@/ui/useScrollBox';
import styles from '../returns.module.css';
import type { ReturnsSession } from '../returnsClient';
import { type ReturnsSessions, returnsSessionTitle } from './useReturnsSessions';

interface SavedSessionsPanelProps {
  sessions: ReturnsSessions;
  openJobId: string | null;
}

/** What has been processed before, by whomever: a press opens it. */
export function SavedSessionsPanel({ sessions, openJobId }: SavedSessionsPanelProps) {
  const { jobs, loadingJobs, jobsError, refreshJobs, renamingJobId } = sessions;
  const box = useScrollBox<HTMLUListElement>('Сохранённые сессии', 'list');
  // Rows stay on screen during a reload and after a failed one: the loading text needs an empty
  // list, and the notice that there is nothing yet also needs a load that ended without an error.
  return (
    <section className={`q-card ${styles.panel}`} aria-labelledby="returns-sessions">
      <h2 id="returns-sessions">
        <IconFolders size={20} stroke={1.75} aria-hidden="true" />
        Сохранённые сессии
      </h2>
      {jobsError && (
        <InlineErrorAlert
          message="Не удалось загрузить сохранённые сессии."
          details={jobsError}
          stale={jobs.length > 0}
          busy={loadingJobs}
          onRetry={refreshJobs}
        />
      )}
      {loadingJobs && jobs.length === 0 && <p role="status">Загрузка…</p>}
      {!loadingJobs && !jobsError && jobs.length === 0 && <p>Пока нет сохранённых обработок</p>}
      <ul {...box} className={styles.sessions}>
        {jobs.map((job) => {
          // The open and the renamed session are known by string ids, so the id is turned into one
          // before it is compared.
          const jobId = String(job.id);
          const isOpen = jobId === openJobId;
          return (
            <li
              key={jobId}
              ref={isOpen ? showInList : undefined}
              className={styles.session}
              aria-current={isOpen ? 'true' : undefined}
            >
              {jobId === renamingJobId ? (
                <RenameSession job={job} sessions={sessions} />
              ) : (
                <>
                  <button type="button" className={styles.open} onClick={() => void sessions.loadJob(jobId)}>
                    <b>{returnsSessionTitle(job)}</b>
                    <small>{factsOf(job)}</small>
                  </button>
                  <IconButton title="Переименовать сессию" onClick={() => sessions.startRenameJob(jobId)}>
                    <IconPencil size={18} stroke={1.75} />
                  </IconButton>
                </>
              )}
              <IconButton title="Удалить сессию" data-one-press onClick={() => void sessions.handleDeleteJob(jobId)}>
                <IconTrash size={18} stroke={1.75} />
              </IconButton>
            </li>
          );
        })}
      </ul>
    </section>
  );
}

/** The list gets lower when a session opens. The page itself stays where it is. */
function showInList(item: HTMLElement | null): void {
  // React calls this ref when the row appears or becomes the open one, and with null when it lets
  // go of it. The function keeps its identity between renders; one made inside the component would
  // scroll the list back with every render.
  const list = item?.parentElement;
  // Both tops are measured from the window, so their difference is the way still to go: a row at
  // 340 in a list at 100 moves the list by 240. `scrollIntoView` might move the page as well.
  if (list) list.scrollTop += item.getBoundingClientRect().top - list.getBoundingClientRect().top;
}

/**
 * Empty parts fall out together with their separator: without a status, result or owner, a session
 * with three files shows just its time and 'файлов: 3'. Zero files are still shown, since that
 * part is a text.
 */
function factsOf({ created_at, status, file_count, has_workbook, owner_login }: ReturnsSession): string {
  const created = formatShortDateTime(created_at);
  // A time that can't be read stands as it came.
  const facts = [created === '—' ? created_at : created, status, `файлов: ${file_count}`];
  return [...facts, has_workbook && 'результат', owner_login].filter(Boolean).join(' · ');
}

/**
 * Exists while its row is the one being renamed, so closing it throws the draft away. A save
 * already sent goes on regardless.
 */
function RenameSession({ job, sessions }: { job: ReturnsSession; sessions: ReturnsSessions }) {
  // Starts with the title as shown, which may be the file name or the numbered fallback;
  // confirming it unchanged makes that the real title. A later reload of the list does not
  // overwrite what is typed.
  const [draft, setDraft] = useState(returnsSessionTitle(job));
  const [isSaving, setSaving] = useState(false);
  const begin = useLatest();
  const save = async () => {
    // Taken before the request and asked after it: closing without this test could shut the field
    // of another session opened meanwhile.
    const isOpen = begin();
    setSaving(true);
    // Gives false instead of throwing and reports the reason on the page itself, so nothing has to
    // be caught here.
    const isRenamed = await sessions.saveRenameJob(String(job.id), draft);
    // Failure unlocks the field with the draft intact. After success it stays locked, as it is
    // about to close.
    if (!isRenamed) setSaving(false);
    else if (isOpen()) sessions.startRenameJob(null);
  };
  return (
    <form
      className={styles.rename}
      onSubmit={(event) => {
        // Otherwise the browser would submit the form itself and reload the page.
        event.preventDefault();
        void save();
      }}
    >
      <TextInput
        aria-label="Название сессии"
        autoFocus
        maxLength={200}
        disabled={isSaving}
        value={draft}
        onChange={(event) => setDraft(event.currentTarget.value)}
        onKeyDown={(event) => {
          if (event.key === 'Escape') sessions.startRenameJob(null);
          if (event.key !== 'Enter') return;
          // The form alone would not tell what is wrong with an empty name.
          event.preventDefault();
          // As the default is prevented, Enter does not submit the form too, which would save
          // twice.
          void save();
        }}
      />
      <Button type="submit" disabled={isSaving || !draft.trim()}>
        {isSaving ? '…' : 'OK'}
      </Button>
      <Button variant="default" aria-label="Отмена" onClick={() => sessions.startRenameJob(null)}>
        ×
      </Button>
    </form>
  );
}
