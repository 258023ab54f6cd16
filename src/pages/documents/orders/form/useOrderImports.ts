/*
 * Fills the order form from two kinds of attached workbook: a UPD file that is dealt out into
 * places on request, and a 5 POST file that is read and saved once picked, then translated on
 * request. The jobs go through runFor, which ties each to the file, place count or batch it began
 * with and lets it write only while the form still holds that. Rows reach the form through
 * onChange updaters, and latest mirrors the state for checks made outside an updater. The actions
 * and say share one info text and one error text.
 */
import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type Action, useAction } from '@/lib/async/useAction';
import type { Direction } from '@/lib/calculator/transportModes';
import { useWorkInForm } from '@/lib/forms/formWork';
import type { OrderAuthScope } from '@/lib/orders/orderApi';
import type { FivepostImport } from '@/lib/orders/orderRows';
import { isExcelFile } from '@/lib/spreadsheets/readFirstSheet';
import { allocateSendingIds, saveFivePostImport, translateFivePostImport } from '../orderClient';
import { fivepostRowsToPlaces, parseFivepostFile } from './fivepostWorkbook';
import { NO_ROWS, type OrderCargoState } from './orderForm';
import { parseUpdWorkbookToPlaces } from './updWorkbook';

interface OrderImportsInputs {
  scope: OrderAuthScope;
  direction: Direction;
  state: OrderCargoState;
  onChange: (update: (old: OrderCargoState) => OrderCargoState) => void;
}

/**
 * Turns an attached workbook into the rows of the order. The form stays open for changes meanwhile; rows of a file that
 * is no longer attached are dropped.
 */
export function useOrderImports({ scope, direction, state, onChange }: OrderImportsInputs) {
  const [info, setInfo] = useState('');
  const [error, setError] = useState('');
  // A translation takes minutes: another workbook can be read meanwhile.
  const dealing = useAction(setError);
  const reading = useAction(setError);
  const translating = useAction(setError);
  // A running translation is left out here: it yields an empty text, so only dealing and reading
  // count as work in the form.
  useWorkInForm(state.attachEnabled && (dealing.busyKey || reading.busyKey) ? 'Дождитесь чтения файла' : '');
  const say = useCallback((text: string) => {
    setInfo(text);
    setError('');
  }, []);
  // Jobs outlive the render that started them, and their closures keep that render's state. The
  // ref is renewed in the layout phase, before passive effects such as resume run.
  const latest = useRef(state);
  useLayoutEffect(() => {
    latest.current = state;
  });

  /** A job for one attached file: what comes after another was chosen, a failure included, concerns nobody. */
  const runFor = (
    { run }: Action,
    isAttached: (cargo: OrderCargoState) => boolean,
    job: (write: (part: Partial<OrderCargoState>, text?: string) => void) => Promise<void>,
    fallback: string,
  ) =>
    run(
      'workbook',
      async () => {
        // The check is made twice: on latest for the message, and inside the updater on the very
        // state being changed. Without a text, a write clears both messages.
        const write = (part: Partial<OrderCargoState>, text = '') => {
          if (isAttached(latest.current)) say(text);
          onChange((old) => (isAttached(old) ? { ...old, ...part } : old));
        };
        try {
          await job(write);
        } catch (failure) {
          // A failure of a superseded job ends here, so the action sees a normal finish and its
          // error text stays unset.
          if (isAttached(latest.current)) throw failure;
        }
      },
      fallback,
    );

  const createPlaces = () => {
    const { fileUpd: file, kolvoMest } = state;
    if (!file) return;
    say('');
    void runFor(
      dealing,
      (cargo) => cargo.fileUpd === file && cargo.kolvoMest === kolvoMest,
      async (write) => {
        const places = await parseUpdWorkbookToPlaces(file, Number.parseInt(kolvoMest, 10));
        const ids = await allocateSendingIds(scope, places.length);
        // There may be fewer ids than places: with three places and two ids, the third place stays
        // as the parser made it. An empty id is skipped in the same way.
        const tableRows = places.map((place, index) => ({
          ...place,
          ...(ids[index] && { idOtpravleniya: ids[index] }),
        }));
        write({ ...NO_ROWS, tableRows });
      },
      'Ошибка чтения файла УПД',
    );
  };

  const readOrderFile = (file: File) =>
    void runFor(
      reading,
      ({ fileZayavki }) => fileZayavki === file,
      async (write) => {
        say('Читаем Excel…');
        try {
          const rows = await parseFivepostFile(file);
          // Until a translation exists, the original name stands in for the Russian one, so places
          // can be shown before saving. The request below sends the plain rows without these two
          // fields.
          const shown = rows.map((row, index) => ({ ...row, lineNo: index + 1, itemNameRu: row.itemName }));
          write(
            { ...NO_ROWS, fivepostRows: shown, tableRows: fivepostRowsToPlaces(shown) },
            `Распознано ${rows.length} строк, сохранение в базу…`,
          );
          const saved = await saveFivePostImport(scope, { filename: file.name, route: direction, rows });
          write({ ...rowsOfImport(saved), fivepostBatchId: saved.batchId || null }, savedText(saved));
        } catch (failure) {
          // The rows were already shown before saving, so a failed save has to take them back. If
          // another file is attached by now, this write changes nothing.
          write(NO_ROWS);
          throw failure;
        }
      },
      'Ошибка импорта файла 5 POST',
    );

  /** Null takes the file away. */
  const pickOrderFile = (file: File | null) => {
    const isImported = file !== null && isExcelFile(file);
    say(file && !isImported ? 'Файл будет передан менеджеру при оформлении' : '');
    const withFile = (old: OrderCargoState) => ({ ...old, ...NO_ROWS, fileZayavki: file });
    // The reading below starts before the next render. Without this line, checks against latest
    // would still see the previous file and could drop messages or failures of the new one.
    latest.current = withFile(latest.current);
    onChange(withFile);
    if (isImported) readOrderFile(file);
  };

  const translate = () => {
    const { fivepostBatchId: batchId } = state;
    if (!batchId) return;
    say('');
    void runFor(
      translating,
      ({ fivepostBatchId }) => fivepostBatchId === batchId,
      async (write) => {
        const translated = await translateFivePostImport(scope, batchId);
        write(rowsOfImport(translated), translatedText(translated));
      },
      'Ошибка перевода названий',
    );
  };

  // The form was left while its workbook was being read or saved: the file is still there, what came of it is not.
  const resume = useRef(() => {
    const { fileZayavki, fivepostRows, fivepostBatchId } = state;
    // No rows means that reading did not finish; rows without a batch id mean that saving did not.
    // In both cases the file is read again from the start.
    const isCutOff = fivepostRows.length === 0 || fivepostBatchId === null;
    if (isCutOff && fileZayavki && isExcelFile(fileZayavki)) readOrderFile(fileZayavki);
  });
  useEffect(() => resume.current(), []);

  return {
    isDealing: dealing.busyKey !== null,
    isReading: reading.busyKey !== null,
    isTranslating: translating.busyKey !== null,
    error,
    info,
    /** Another kind of cargo is chosen. */
    forgetMessages: () => say(''),
    createPlaces,
    pickOrderFile,
    translate,
  };
}

/**
 * Places are rebuilt from the rows each time, so that translated names get into the table as well.
 */
const rowsOfImport = ({ rows, needsTranslationCount }: FivepostImport) => ({
  fivepostRows: rows,
  fivepostNeedsTranslation: needsTranslationCount,
  tableRows: fivepostRowsToPlaces(rows),
});

function savedText({ rowCount, needsTranslationCount }: FivepostImport): string {
  const saved = `5 POST: ${rowCount} строк сохранено`;
  return needsTranslationCount > 0
    ? `${saved}. Нажмите «Перевести названия» (${needsTranslationCount}).`
    : `${saved}, перевод не требуется.`;
}

function translatedText({ translatedCount, needsTranslationCount }: FivepostImport): string {
  if (translatedCount > 0) {
    const done = `Переведено ${translatedCount} наименований.`;
    if (needsTranslationCount === 0) return done;
    return `${done} Не переведено: ${needsTranslationCount}. Нажмите «Перевести названия» ещё раз.`;
  }
  return needsTranslationCount > 0
    ? `Перевод не выполнен (${needsTranslationCount} строк). Проверьте YANDEX_TRANSLATE_API_KEY на сервере API.`
    : 'Перевод не требуется.';
}
