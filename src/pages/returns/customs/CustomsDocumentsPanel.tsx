import { Button } from '@mantine/core';
import { IconDownload } from '@tabler/icons-react';
import { useEffect, useMemo, useRef, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useBusyKeys } from '@/lib/async/useBusyKeys';
import { formatShortDateTime } from '@/lib/dates/format';
import { downloadBlobInBrowser } from '@/lib/download/saveFile';
import { failureText } from '@/lib/http/errorTexts';
import { mergeTdDrafts } from '@/lib/returns/customsMerge';
import { findSheet } from '@/lib/returns/sheets';
import type { ReturnsWorkbook, TdDraft, TdPrepared } from '@/lib/returns/types';
import { FormError } from '@/ui/forms/FormError';
import { SectionTabs } from '@/ui/SectionTabs';
import { exportCustomsDocument, listReturnsCarriers } from '../returnsClient';
import { requireSaved, useSaveState } from '../saveQueue';
import type { ReturnsCarrier } from './carriers';
import styles from './customs.module.css';
import type { CustomsDocument } from './customsFileNames';
import { InstructionsTab } from './InstructionsTab';
import { buildInstructions, uncarriedUls, withPrintedNumbers } from './instructions';
import { buildWriteoffSheets, isOutdated } from './prepareCustoms';
import { ProformaTab, SpecificationTab } from './SpecificationTabs';
import { WriteoffsTab } from './WriteoffsTab';

interface CustomsDocumentsPanelProps {
  auth: AuthRecord;
  jobId: string;
  workbook: ReturnsWorkbook;
  /** The directory, and why it did not load. */
  carriers: readonly ReturnsCarrier[];
  carriersLoading: boolean;
  carriersError: string | null;
  onReloadCarriers: () => void;
  /** Whether the papers are shown, and not only the head. */
  open: boolean;
  /** Gets all texts after each change. */
  onDraftChange: (draft: TdDraft) => void;
  /** Null when a new attempt begins. */
  onError: (message: string | null) => void;
}

const CUSTOMS_DOCUMENT_TABS: readonly { key: CustomsDocument; text: string }[] = [
  { key: 'specification', text: 'Спецификация' },
  { key: 'proforma', text: 'Проформа' },
  { key: 'writeoff', text: 'Лист списания' },
  { key: 'poruchenie', text: 'Поручение' },
];

const OUTDATED_TEXT = 'Состав посылок изменился после подготовки. Нажмите «Подготовить ТД» ещё раз.';

/** The customs papers of the session: their texts, their rows and the files. */
export function CustomsDocumentsPanel(props: CustomsDocumentsPanelProps) {
  const { jobId, workbook, open } = props;
  const { tdPrepared } = workbook;
  const ref = useShownWhenPrepared(jobId, tdPrepared?.preparedAt);
  if (!findSheet(workbook, 'fix')) return null;
  return (
    <section ref={ref} className={`q-card ${styles.panel}`} aria-label="Таможенное оформление">
      <p className={styles.head}>
        <strong>Таможенное оформление</strong>{' '}
        <small>
          {tdPrepared
            ? `Собрано ${formatShortDateTime(tdPrepared.preparedAt, { seconds: true })}`
            : 'Нажмите «Подготовить ТД» на вкладке итог'}
        </small>
      </p>
      {open && tdPrepared && <CustomsDocuments {...props} prepared={tdPrepared} />}
    </section>
  );
}

/** The papers stand below a long table: without this the press that draws them up would seem to do nothing. */
function useShownWhenPrepared(jobId: string, preparedAt: string | undefined) {
  const ref = useRef<HTMLElement>(null);
  const last = useRef({ jobId, preparedAt });
  useEffect(() => {
    const before = last.current;
    last.current = { jobId, preparedAt };
    // Another session brings papers that nobody has just asked for.
    if (before.jobId !== jobId || !preparedAt || before.preparedAt === preparedAt) return;
    ref.current?.scrollIntoView({ block: 'nearest' });
  }, [jobId, preparedAt]);
  return ref;
}

function CustomsDocuments(props: CustomsDocumentsPanelProps & { prepared: TdPrepared }) {
  const { auth, jobId, workbook, prepared, carriers, onDraftChange, onError } = props;
  const [tab, setTab] = useState<CustomsDocument>('specification');
  const [sheetId, setSheetId] = useState<string | null>(null);
  const [refusal, setRefusal] = useState<string | null>(null);
  const isSaved = useSaveState(auth, jobId) === 'saved';
  if (refusal !== null && isSaved) setRefusal(null);
  const texts = useMemo(
    () => mergeTdDrafts(prepared.draft, workbook.tdDraft) ?? prepared.draft,
    [prepared.draft, workbook.tdDraft],
  );

  const { sheets, itogControlKeys, excludedUlNumbers } = workbook;
  // Typing a text makes a new workbook with the same rows: these are gone through only when they are others.
  // biome-ignore lint/correctness/useExhaustiveDependencies: all that is read of the workbook
  const writeoffs = useMemo(
    () => buildWriteoffSheets(workbook),
    [sheets, itogControlKeys, excludedUlNumbers, prepared.writeoffs],
  );
  // The server prints the last preparation: a parcel that was taken out since would travel in it.
  // biome-ignore lint/correctness/useExhaustiveDependencies: all that is read of the workbook
  const outdated = useMemo(() => isOutdated(workbook, prepared, writeoffs), [writeoffs, prepared.fixRows]);
  const carriersById = useMemo(() => byId(carriers), [carriers]);
  const instructions = buildInstructions(workbook, carriersById, texts, writeoffs);
  const instruction = instructions.find((each) => each.sheetId === sheetId) ?? instructions[0];

  const { running, download } = useDownloads(async (docType) => {
    setRefusal(null);
    onError(null);
    try {
      // The server draws the papers up from what it has stored.
      await requireSaved(auth, jobId);
    } catch (failure) {
      setRefusal(`Файл не создан: последние правки не сохранены. ${failureText(failure)}`);
      return;
    }
    // They may still be on their way, or have failed to come.
    const known = carriers.length > 0 ? carriersById : byId(await listReturnsCarriers(auth));
    const fetched = docType === 'poruchenie' ? instruction : undefined;
    const { file, fileName } = await exportCustomsDocument(auth, {
      jobId,
      docType,
      draft: withPrintedNumbers(texts, buildInstructions(workbook, known, texts, writeoffs), fetched),
      tdPrepared: prepared,
      ulNumber: fetched?.ulNumber,
    });
    downloadBlobInBrowser(file, fileName);
  }, onError);

  const papers = { workbook, prepared, texts, onDraftChange };
  return (
    <>
      <div className={styles.toolbar}>
        <SectionTabs label="Документы" tabs={CUSTOMS_DOCUMENT_TABS} value={tab} onChoose={setTab} />
        <DownloadButton busy={running.has(tab)} disabled={outdated} onClick={() => download(tab)}>
          Скачать
        </DownloadButton>
        <DownloadButton busy={running.has('all')} disabled={outdated} onClick={() => download('all')}>
          Скачать все документы
        </DownloadButton>
        <FormError>{outdated ? OUTDATED_TEXT : refusal}</FormError>
      </div>
      {tab === 'specification' && <SpecificationTab {...papers} />}
      {tab === 'proforma' && <ProformaTab {...papers} />}
      {tab === 'writeoff' && <WriteoffsTab writeoffs={writeoffs} />}
      {tab === 'poruchenie' && (
        <InstructionsTab
          instructions={instructions}
          shown={instruction}
          uncarriedUls={uncarriedUls(workbook, carriersById, writeoffs)}
          onShow={setSheetId}
          texts={texts}
          onDraftChange={onDraftChange}
          carriersLoading={props.carriersLoading}
          carriersError={props.carriersError}
          onReloadCarriers={props.onReloadCarriers}
        />
      )}
    </>
  );
}

const byId = (carriers: readonly ReturnsCarrier[]) => new Map(carriers.map((carrier) => [carrier.id, carrier]));

type DownloadKind = CustomsDocument | 'all';

/** Different papers may be on their way at once, each of them only once. */
function useDownloads(fetchAndSave: (kind: DownloadKind) => Promise<void>, onError: (message: string) => void) {
  const { busyKeys, run } = useBusyKeys<DownloadKind>();
  const report = (failure: unknown) => onError(failureText(failure, 'Ошибка выгрузки'));
  return {
    running: busyKeys,
    download: (kind: DownloadKind) => void run(kind, () => fetchAndSave(kind).catch(report)),
  };
}

interface DownloadButtonProps {
  busy: boolean;
  disabled: boolean;
  onClick: () => void;
  children: string;
}

function DownloadButton({ busy, disabled, onClick, children }: DownloadButtonProps) {
  return (
    <Button
      variant="default"
      aria-label={children}
      aria-busy={busy}
      disabled={busy || disabled}
      leftSection={<IconDownload size={16} />}
      onClick={onClick}
    >
      {busy ? '…' : children}
    </Button>
  );
}
