import { useCallback, useEffect, useRef, useState } from 'react';
import { useView } from '@/lib/async/changedData';
import { useAction } from '@/lib/async/useAction';
import { currentMonth, yearMonthKey } from '@/lib/dates/periods';
import { failureText } from '@/lib/http/errorTexts';
import { PNL_DATA } from '../../../pnl/pnlClient';
import { mayBookIn } from '../mayBookIn';
import {
  fetchStatement,
  markAccounted,
  type StatementCounterpartyRow,
  type StatementMonth,
  uploadStatement,
} from './statement';

/** Rows belong to their month: another month starts without any, and late answers of the former one find no place. */
interface Statement {
  month: StatementMonth;
  /** Null while they load. */
  rows: readonly StatementCounterpartyRow[] | null;
  error: string | null;
  /** Which load may still fill in the rows. */
  awaited: number;
}

const NONE: readonly StatementCounterpartyRow[] = [];

const openMonth = (month: StatementMonth): Statement => ({ month, rows: null, error: null, awaited: 0 });

const isSameMonth = (one: StatementMonth, other: StatementMonth): boolean =>
  one.month === other.month && one.year === other.year;

/** A month's payments by counterparty, and the file that brings them. */
export function useStatement(adminToken: string) {
  const [statement, setStatement] = useState(() => openMonth(currentMonth()));
  const { month, rows, error } = statement;
  const [file, setFile] = useState<File | null>(null);
  const [uploadedFile, setUploadedFile] = useState<File | null>(null);
  const upload = useAction();
  const loads = useRef(0);
  const marking = useRef(new Set<string>());

  const reload = useCallback(async () => {
    loads.current += 1;
    const load = loads.current;
    const settle = (outcome: Pick<Statement, 'rows' | 'error'>) =>
      setStatement((old) => (old.awaited === load ? { ...old, ...outcome } : old));
    setStatement((old) => ({ ...old, rows: null, error: null, awaited: load }));
    try {
      settle({ rows: await fetchStatement(adminToken, month), error: null });
    } catch (failure) {
      settle({ rows: NONE, error: failureText(failure, 'Ошибка') });
    }
  }, [adminToken, month]);
  // A longer session brings a new token, but no other statement.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useEffect(() => void reload(), [month]);

  const changeMonth = (changes: (old: Statement) => Partial<Statement>) =>
    setStatement((old) => (isSameMonth(old.month, month) ? { ...old, ...changes(old) } : old));
  const changeRows = (change: (rows: readonly StatementCounterpartyRow[]) => readonly StatementCounterpartyRow[]) =>
    changeMonth((old) => ({ rows: old.rows && change(old.rows) }));
  const mark = (counterparty: string, accounted: boolean) =>
    changeRows((old) => old.map((row) => (row.counterparty === counterparty ? { ...row, accounted } : row)));

  // What has become an article meanwhile is marked; everything else stays as it is on the screen.
  useView(PNL_DATA, async () => {
    if (rows === null) return reload();
    const accounted = (await fetchStatement(adminToken, month)).filter((row) => row.accounted);
    for (const { counterparty } of accounted) mark(counterparty, true);
  });

  const send = async (chosen: File) => {
    const uploaded = await uploadStatement(adminToken, month, chosen);
    setFile(null);
    changeMonth(() => ({ rows: uploaded, error: null, awaited: 0 }));
  };

  return {
    month,
    setMonth: (chosen: StatementMonth) => setStatement(openMonth(chosen)),
    rows: rows ?? NONE,
    loading: rows === null,
    error,
    reload,
    file,
    chooseFile: ([chosen]: File[]) => setFile(chosen ?? null),
    uploading: upload.busyKey !== null,
    /** Of the file that is still chosen. */
    uploadError: file && file === uploadedFile ? upload.error : null,
    uploadFile: () => {
      if (!file || !mayBookIn(yearMonthKey(month.year, month.month))) return;
      setUploadedFile(file);
      void upload.run('upload', () => send(file), 'Ошибка');
    },
    toggleAccounted: async ({ counterparty, accounted }: StatementCounterpartyRow) => {
      const line = `${yearMonthKey(month.year, month.month)} ${counterparty}`;
      // Of two marks on their way nobody knows which one comes last, nor what to put back when both fail.
      if (marking.current.has(line)) return;
      marking.current.add(line);
      mark(counterparty, !accounted);
      try {
        await markAccounted(adminToken, month, { counterparty, accounted: !accounted });
      } catch {
        mark(counterparty, accounted);
      }
      marking.current.delete(line);
    },
    /** From the screen only. */
    dropCounterparty: (counterparty: string) =>
      changeRows((old) => old.filter((row) => row.counterparty !== counterparty)),
    showAccounted: (counterparty: string) => mark(counterparty, true),
  };
}
