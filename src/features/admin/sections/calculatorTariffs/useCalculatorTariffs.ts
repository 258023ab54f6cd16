import { useEffect, useMemo, useState } from 'react';
import { useLatest } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { moscowToday } from '@/lib/dates/periods';
import { failureText } from '@/lib/http/errorTexts';
import { openTariffSets, type TariffReport } from './openTariffSets';
import {
  fetchTariffSets,
  type ImportKind,
  importCalculatorTariffs,
  initTariffStructure,
  postTariffVersion,
} from './tariffApi';
import { editsOfSets, NO_TARIFFS, type TariffEdits, unsavedTabs } from './tariffEdits';
import type { TariffSet } from './tariffModel';

interface Tariffs {
  /** Null until the first load that succeeds. */
  sets: readonly TariffSet[] | null;
  stored: TariffEdits;
  edits: TariffEdits;
}

const NOT_LOADED: Tariffs = { sets: null, stored: NO_TARIFFS, edits: NO_TARIFFS };
const NO_SETS: readonly TariffSet[] = [];

/** The tariff sets, what is edited of them, and everything that changes them. */
export function useCalculatorTariffs(token: string) {
  const [{ sets, stored, edits }, setTariffs] = useState(NOT_LOADED);
  const [loading, setLoading] = useState(true);
  const [changes, setChanges] = useState(0);
  const [error, setError] = useState<string | null>(null);
  const [success, setSuccess] = useState<string | null>(null);
  const [versionDate, setVersionDate] = useState(moscowToday);
  const report: TariffReport = useMemo(() => ({ error: setError, success: setSuccess }), []);
  const creating = useAction(setError);
  const beginLoad = useLatest();

  const loadCalculatorTariffs = async () => {
    const isCurrent = beginLoad();
    setLoading(true);
    setError(null);
    try {
      const loaded = await openTariffSets(token, report);
      if (!isCurrent()) return;
      setTariffs((shown) => {
        const fresh = editsOfSets(loaded, shown.edits);
        return { sets: loaded, stored: fresh, edits: fresh };
      });
    } catch (failure) {
      if (isCurrent()) setError(failureText(failure, 'Ошибка загрузки'));
    }
    if (isCurrent()) setLoading(false);
  };

  // A session that goes on brings another token. That is no reason to load again, over what is being edited.
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the section opens
  useEffect(() => {
    void loadCalculatorTariffs();
  }, []);

  /** Runs a change, then loads everything anew. A load that began before it would bring the old prices back. */
  const change = async (job: () => Promise<string>) => {
    if (sets) {
      beginLoad();
      setLoading(false);
    }
    setChanges((count) => count + 1);
    try {
      setSuccess(await job());
      await loadCalculatorTariffs();
    } finally {
      setChanges((count) => count - 1);
    }
  };

  const findOrCreateSet = async (code: string): Promise<TariffSet> => {
    const known = sets?.find((set) => set.code === code);
    if (known) return known;
    await initTariffStructure(token, versionDate);
    await loadCalculatorTariffs();
    const created = (await fetchTariffSets(token)).find((set) => set.code === code);
    if (!created) throw new Error(`Тариф ${code} не найден — нажмите «Создать структуру тарифов»`);
    return created;
  };

  return {
    token,
    report,
    sets: sets ?? NO_SETS,
    /** Before that, the fields hold no stored values. */
    isLoaded: sets !== null,
    loading,
    /** What is typed now would be lost with the load that is to come. */
    isLocked: loading || changes > 0,
    error,
    success,
    versionDate,
    setVersionDate,
    stored,
    edits,
    edit: <Tab extends keyof TariffEdits>(tab: Tab, value: TariffEdits[Tab]) =>
      setTariffs((all) => ({ ...all, edits: { ...all.edits, [tab]: value } })),
    unsaved: useMemo(() => unsavedTabs(edits, stored), [edits, stored]),
    loadCalculatorTariffs,

    saveTariffVersion: (code: string, payload: object) =>
      change(async () => {
        const { id } = await findOrCreateSet(code);
        await postTariffVersion(token, id, versionDate, payload);
        return `Новая версия «${code}» с ${versionDate} сохранена`;
      }),

    isCreating: creating.busyKey !== null,
    createTariffStructure: () =>
      creating.run('create', () =>
        change(async () => {
          setError(null);
          const { wasEmpty, sets: count } = await initTariffStructure(token, versionDate);
          return wasEmpty
            ? `Создана структура тарифов (${count} наборов). Загрузите xlsx на вкладке «Импорт» или отредактируйте таблицы.`
            : `Структура тарифов проверена (${count} наборов). Отсутствующие наборы добавлены.`;
        }),
      ),

    importTariffs: (kind: ImportKind, file: File) =>
      change(async () => {
        await importCalculatorTariffs(token, kind, file, versionDate);
        return `Импорт выполнен (версия с ${versionDate}). Откройте вкладку «Забор» или «Магистраль».`;
      }),
  };
}

export type CalculatorTariffsState = ReturnType<typeof useCalculatorTariffs>;
