import { useEffect, useRef, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { isUlSheet } from '@/lib/returns/columns';
import { sheetDataRowCount } from '@/lib/returns/summaryRows';
import type { ReturnsSheet } from '@/lib/returns/types';
import { ulNumberOfId } from '@/lib/returns/ulNumbers';
import { loadWriterAhead } from '@/lib/spreadsheets/background';
import { PageBody, PageHead } from '@/ui/PageHead';
import { useScrollBox } from '@/ui/useScrollBox';
import { CarrierPanel } from './customs/CarrierPanel';
import { CustomsDocumentsPanel } from './customs/CustomsDocumentsPanel';
import { UlDeclarationFields } from './customs/UlDeclarationFields';
import { ReturnsWorkbookToolbar } from './ReturnsWorkbookToolbar';
import styles from './returns.module.css';
import { useSaveState } from './saveQueue';
import { SavedSessionsPanel } from './sessions/SavedSessionsPanel';
import { type ReturnsSessions, returnsSessionTitle, useReturnsSessions } from './sessions/useReturnsSessions';
import { SHEET_BOX, SheetTableView } from './table/SheetTableView';
import { NO_FILES } from './upload/chosenFiles';
import { ReturnsUploadPanel } from './upload/ReturnsUploadPanel';
import { useReturnsUpload } from './upload/useReturnsUpload';
import { type ReturnsHydration, useReturnsSheetHydration } from './useReturnsSheetHydration';
import { type OpenSession, type ReturnsStore, useReturnsStore } from './useReturnsStore';
import { type ReturnsWorkbookActions, useReturnsWorkbookActions } from './useReturnsWorkbookActions';

export interface QuarnReturnsPageProps {
  auth: AuthRecord | null;
  onBack?: () => void;
  pageTitle?: string;
}

/** Returned parcels: from the shipment list and the packing lists to a checked list with its customs papers. */
export function QuarnReturnsPage({ auth, ...page }: QuarnReturnsPageProps) {
  if (!auth) return <p>Нет авторизации для работы с возвратами.</p>;
  // Nothing of one login may be left for the next.
  return <ReturnsWorkplace key={JSON.stringify([auth.login, auth.password])} auth={auth} {...page} />;
}

interface ReturnsWorkplaceProps extends QuarnReturnsPageProps {
  auth: AuthRecord;
}

function ReturnsWorkplace({ auth, onBack, pageTitle = 'Возврат из КГД' }: ReturnsWorkplaceProps) {
  const store = useReturnsStore(auth);
  const [files, setFiles] = useState(NO_FILES);
  const sessions = useReturnsSessions({ store, files, setFiles });
  const upload = useReturnsUpload({ store, sessions, files, setFiles });
  const hydration = useReturnsSheetHydration(store);
  const actions = useReturnsWorkbookActions({ store, hydration });
  const status = usePageStatus(store, sessions, upload.previewing);
  const opening = sessions.jobs.find(({ id }) => String(id) === sessions.loadingJobId);
  return (
    <div className={styles.page}>
      <PageHead
        title={pageTitle}
        onBack={onBack}
        aside={
          <small className={styles.status} role="status">
            {status}
          </small>
        }
      />
      <PageBody>
        <div className={styles.column}>
          {sessions.loadingJobId !== null && (
            <p role="status">Загружаем сохранённую сессию {opening?.title || sessions.loadingJobId}…</p>
          )}
          <SavedSessionsPanel sessions={sessions} openJobId={store.session?.jobId ?? null} />
          <ReturnsUploadPanel store={store} files={files} upload={upload} />
          {store.workbook && actions.activeSheet && (
            <Workbook store={store} actions={actions} hydration={hydration} sheet={actions.activeSheet} />
          )}
          {store.pageError && <PageError text={store.pageError} />}
        </div>
      </PageBody>
    </div>
  );
}

/** What failed, in sight wherever it was begun. It stands last: no row moves under the pointer when it comes or goes. */
function PageError({ text }: { text: string }) {
  const box = useScrollBox<HTMLDivElement>('Сообщение');
  return (
    <div className={styles.error} role="alert">
      <div {...box}>{text}</div>
    </div>
  );
}

/** Beside the title: which session is open and whether the server has its last state. */
function usePageStatus(
  { auth, session, workbook }: ReturnsStore,
  { jobs }: ReturnsSessions,
  previewing: boolean,
): string {
  const saveState = useSaveState(auth, session?.jobId);
  if (session) {
    const job = jobs.find(({ id }) => String(id) === session.jobId);
    const title = job ? returnsSessionTitle(job) : `Сессия ${session.jobId}`;
    return `${title} · ${{ saved: 'в БД', saving: 'сохранение…', failed: 'не сохранено' }[saveState]}`;
  }
  if (previewing) return 'Сборка таблицы…';
  return workbook ? 'Предпросмотр · нажмите «Обработать и сохранить» для записи в БД' : '';
}

interface WorkbookProps {
  store: ReturnsStore;
  actions: ReturnsWorkbookActions;
  hydration: ReturnsHydration;
  sheet: ReturnsSheet;
}

function Workbook(props: WorkbookProps) {
  const { store, actions, hydration, sheet } = props;
  const { session, workbook, auth } = store;
  const isLoading = hydration.loadingUlTab === sheet.id;
  const ref = useShownWhenOpened(session);
  useEffect(() => void loadWriterAhead(), []);
  return (
    <>
      <div ref={ref} className={styles.workbook}>
        <ReturnsWorkbookToolbar {...props} />
      </div>
      {store.isCollapsed ? (
        <button type="button" className={styles.fold} onClick={() => store.setCollapsed(false)}>
          Лист «{sheet.name}»{' '}
          <small>{isLoading ? 'Загрузка…' : `${sheetDataRowCount(sheet)} строк · нажмите, чтобы развернуть`}</small>
        </button>
      ) : (
        <Sheet {...props} />
      )}
      {session && workbook && (
        <CustomsDocumentsPanel
          auth={auth}
          jobId={session.jobId}
          workbook={workbook}
          carriers={store.carriers}
          carriersLoading={store.carriersLoading}
          carriersError={store.carriersError}
          onReloadCarriers={store.reloadCarriers}
          open={store.isCustomsOpen}
          onDraftChange={actions.handleTdDraftChange}
          onError={(message) => isStillOpen(store) && store.setPageError(message)}
        />
      )}
    </>
  );
}

/** Sessions and files above would leave no room for what has just been opened or made. */
function useShownWhenOpened(session: OpenSession | null) {
  const ref = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // A session that is still being made has no files yet.
    if (!session || session.files.length === 0) return;
    // The table has its height by the next frame.
    const frame = requestAnimationFrame(() => ref.current?.scrollIntoView({ block: 'start' }));
    return () => cancelAnimationFrame(frame);
  }, [session]);
  return ref;
}

/** Rows that can be deleted one by one; those of the shipment list cannot. */
function rowDeletion(sheet: ReturnsSheet, actions: ReturnsWorkbookActions) {
  if (sheet.id === 'itog' || sheet.id === 'fix') return actions.handleDeleteItogRow;
  if (sheet.id === 'stop') return (rowId: string) => void actions.handleDeleteStopRow(rowId);
  return isUlSheet(sheet) ? actions.handleDeleteUlRow : undefined;
}

/**
 * Whether the session is open that was drawn last. Fields hand over what was typed when they close, a carrier or a paper
 * may be long in coming: another session, with a list of the same number, may have been opened by then.
 */
const isStillOpen = ({ session, currentJobId }: ReturnsStore) => currentJobId() === (session?.jobId ?? null);

function Sheet({ store, actions, hydration, sheet }: WorkbookProps) {
  const onDeleteRow = rowDeletion(sheet, actions);
  const isLoading = hydration.loadingUlTab === sheet.id;
  return (
    <>
      {isUlSheet(sheet) && (
        <div className={styles.declaration}>
          <CarrierPanel
            auth={store.auth}
            carriers={store.carriers}
            loading={store.carriersLoading}
            error={store.carriersError}
            onReload={store.reloadCarriers}
            sheetId={sheet.id}
            carrierId={sheet.carrierId ?? null}
            onChange={(carrierId) => isStillOpen(store) && actions.handleUlCarrierChange(sheet.id, carrierId)}
            onError={store.setPageError}
          />
          <UlDeclarationFields
            sheetId={sheet.id}
            ulNumber={sheet.name || ulNumberOfId(sheet.id)}
            tdNumber={sheet.tdNumber ?? ''}
            tdDate={sheet.tdDate ?? ''}
            onChange={(meta) => isStillOpen(store) && actions.handleUlTdMetaChange(sheet.id, meta)}
          />
        </div>
      )}
      {/* What stands below keeps its place while the rows are on their way. */}
      <div style={{ minHeight: isLoading ? SHEET_BOX : undefined }}>
        <SheetTableView
          sheet={sheet}
          canDelete={onDeleteRow !== undefined}
          onDeleteRow={onDeleteRow}
          onStopMatchModeChange={
            sheet.id === 'stop' ? (rowId, mode) => void actions.handleStopMatchModeChange(rowId, mode) : undefined
          }
          onBulkDelete={actions.handleBulkDeleteRows}
          onBulkMarkColor={actions.handleBulkMarkRows}
        />
      </div>
    </>
  );
}
