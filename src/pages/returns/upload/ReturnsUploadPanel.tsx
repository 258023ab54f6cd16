/*
 * Renders the pickers for a returns session, the packing lists chosen so far and the source files
 * already stored. It keeps no files itself: picks and removals go to the callbacks of `upload`,
 * and the changed choice comes back through `files`. An open session decides which action is
 * offered, so the button that creates a session and the one that adds lists to it do not appear
 * together.
 */
import { Button } from '@mantine/core';
import { IconDownload, IconX } from '@tabler/icons-react';
import { useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { FilePick } from '@/ui/forms/FilePick';
import { IconButton } from '@/ui/IconButton';
import styles from '../returns.module.css';
import { downloadReturnsSourceFile } from '../returnsClient';
import type { OpenSession, ReturnsStore } from '../useReturnsStore';
import type { ChosenFiles, ChosenList } from './chosenFiles';
import type { ReturnsUpload } from './useReturnsUpload';

interface ReturnsUploadPanelProps {
  store: ReturnsStore;
  /**
   * Processing does not empty this choice, so lists already sent can still stand here beside the
   * stored files.
   */
  files: ChosenFiles;
  upload: ReturnsUpload;
}

/**
 * `handleProcess` cuts the same two endings off the shipment's name to get the session title:
 * `a.xlsx` gives `a`.
 */
const ACCEPT = '.xlsx,.xls';

/** The files of a new session, and further packing lists for the open one. */
export function ReturnsUploadPanel({ store, files, upload }: ReturnsUploadPanelProps) {
  const { session } = store;
  // Null while nothing is being sent; the status paragraph then stays in place, but empty. A
  // shipment with one packing list starts as `Загрузка 0/2: сборка…`.
  const { uploadProgress: progress } = upload;
  // Held here because `StoredFiles` unmounts whenever there is no session or its file list is
  // empty, as in a session just created. State kept inside it would be lost then.
  const [isStoredOpen, setStoredOpen] = useState(false);
  return (
    <section className={`q-card ${styles.panel}`} aria-label="Файлы">
      <div className={styles.picks}>
        <FilePick
          label="Документ отправка"
          hint={files.otpravkaFile?.name ?? 'Один файл .xlsx'}
          accept={ACCEPT}
          onPick={upload.handleOtpravkaChange}
        />
        <FilePick
          label="УЛ — приоритет 1"
          hint={session ? 'Добавить в текущую сессию' : 'Можно несколько файлов'}
          accept={ACCEPT}
          multiple
          onPick={(chosen) => upload.addUlFiles(chosen, 1)}
        />
        <FilePick
          label="УЛ — приоритет 2"
          hint={session ? 'Недостающие позиции → сюда' : 'Можно несколько файлов'}
          accept={ACCEPT}
          multiple
          onPick={(chosen) => upload.addUlFiles(chosen, 2)}
        />
      </div>
      <ChosenLists title="Приоритет 1" lists={files.ulPrio1} onRemove={upload.removeUl} />
      <ChosenLists title="Приоритет 2" lists={files.ulPrio2} onRemove={upload.removeUl} />
      {session && session.files.length > 0 && (
        <StoredFiles auth={store.auth} session={session} isOpen={isStoredOpen} setOpen={setStoredOpen} />
      )}
      {upload.canAddUlToSession && (
        <Button data-one-press onClick={() => void upload.handleAddUlToSession()}>
          Добавить УЛ в сессию и пересобрать
        </Button>
      )}
      {upload.canProcess && (
        <Button data-one-press onClick={() => void upload.handleProcess()}>
          {upload.previewing ? 'Сборка…' : 'Обработать и сохранить'}
        </Button>
      )}
      <p role="status">{progress && `Загрузка ${progress.current}/${progress.total}: ${progress.fileName}`}</p>
    </section>
  );
}

interface ChosenListsProps {
  title: string;
  /**
   * Entries are told apart by `id`, not by name, so of two files with the same name only the one
   * pressed goes.
   */
  lists: readonly ChosenList[];
  /**
   * `removeUl` also closes the open session, whereas adding lists leaves it open.
   */
  onRemove: (id: string) => void;
}

function ChosenLists({ title, lists, onRemove }: ChosenListsProps) {
  if (lists.length === 0) return null;
  return (
    <div>
      <h3>{title}</h3>
      <ul className={styles.files}>
        {lists.map(({ id, file }) => (
          <li key={id}>
            <span>{file.name}</span>
            <IconButton title="Удалить" aria-description={file.name} data-one-press onClick={() => onRemove(id)}>
              <IconX size={16} stroke={2} />
            </IconButton>
          </li>
        ))}
      </ul>
    </div>
  );
}

interface StoredFilesProps {
  auth: AuthRecord;
  /**
   * A download needs both the `jobId` and the id of the file, so the whole session is passed.
   */
  session: OpenSession;
  isOpen: boolean;
  setOpen: (isOpen: boolean) => void;
}

function StoredFiles({ auth, session, isOpen, setOpen }: StoredFilesProps) {
  if (!isOpen) {
    return (
      <button type="button" className={styles.fold} aria-expanded={false} onClick={() => setOpen(true)}>
        Файлы в БД (исходники) <small>{session.files.length} файлов · нажмите, чтобы развернуть</small>
      </button>
    );
  }
  // A null or empty `ul_number` drops the suffix. Role `ul_prio1`, name `a.xlsx` and number `12`
  // give `[ul_prio1] a.xlsx · УЛ 12`.
  return (
    <div>
      <div className={styles.foldHead}>
        <h3>Файлы в БД (исходники)</h3>
        <Button variant="subtle" size="compact-sm" onClick={() => setOpen(false)}>
          Свернуть
        </Button>
      </div>
      <ul className={styles.files}>
        {session.files.map(({ id, file_role, original_filename, ul_number }) => (
          <li key={id}>
            <span>
              [{file_role}] {original_filename}
              {ul_number && ` · УЛ ${ul_number}`}
            </span>
            <IconButton
              title={`Скачать ${original_filename}`}
              onClick={() => {
                // A refused download says nothing here.
                void downloadReturnsSourceFile(auth, session.jobId, id, original_filename).catch(() => undefined);
              }}
            >
              <IconDownload size={18} stroke={1.75} />
            </IconButton>
          </li>
        ))}
      </ul>
    </div>
  );
}
