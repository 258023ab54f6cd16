import { useEffect, useMemo, useState } from 'react';
import { useLatest } from '@/lib/async/latest';
import { useBusyKeys } from '@/lib/async/useBusyKeys';
import { askUser } from '@/lib/browser/ask';
import { moscowToday } from '@/lib/dates/periods';
import { useToday } from '@/lib/dates/useToday';
import { useUnsavedWork } from '@/lib/forms/unsavedWork';
import { failureText } from '@/lib/http/errorTexts';
import { withBegunVersion } from './inForce';
import { openTariffSets } from './openTariffSets';
import {
  fetchTariffSets,
  type ImportKind,
  importCalculatorTariffs,
  initTariffStructure,
  postTariffVersion,
} from './tariffApi';
import { editsOfSets, NO_TARIFFS, type TariffEdits, unsavedTabs } from './tariffEdits';
import type { TariffSet } from './tariffModel';
import { labelsOfTabs } from './tariffTabs';
import { useTariffReport } from './useTariffReport';
import { type PayloadOf, versionToSave } from './versionToSave';

interface Tariffs {
  /** Null until the first load that succeeds. */
  sets: readonly TariffSet[] | null;
  stored: TariffEdits;
  edits: TariffEdits;
  /** What was typed when a change was accepted last: the rest of it goes with the load that follows, as was announced. */
  settled: TariffEdits | null;
}

const NOT_LOADED: Tariffs = { sets: null, stored: NO_TARIFFS, edits: NO_TARIFFS, settled: null };
const NO_SETS: readonly TariffSet[] = [];

/** The tariff sets, what is edited of them, and everything that changes them. */
export function useCalculatorTariffs(token: string) {
  const [{ sets, stored, edits, settled }, setTariffs] = useState(NOT_LOADED);
  const [loading, setLoading] = useState(true);
  const today = useToday(moscowToday);
  /** Null until somebody chooses one: it moves on with the day. */
  const [chosenDate, setVersionDate] = useState<string | null>(null);
  const versionDate = chosenDate ?? today;
  const messages = useTariffReport();
  const { report, forgetError } = messages;
  const { busyKeys, run } = useBusyKeys<string>();
  const beginLoad = useLatest();
  const presentSets = useMemo(() => (sets ?? NO_SETS).map((set) => withBegunVersion(set, today)), [sets, today]);
  const unsaved = useMemo(() => (edits === settled ? [] : unsavedTabs(edits, stored)), [edits, settled, stored]);
  useUnsavedWork(unsaved.length > 0);

  const loadCalculatorTariffs = async () => {
    const isCurrent = beginLoad();
    setLoading(true);
    forgetError();
    try {
      const loaded = await openTariffSets(token, report);
      if (!isCurrent()) return;
      setTariffs((shown) => {
        const fresh = editsOfSets(loaded, shown.edits);
        return { sets: loaded, stored: fresh, edits: fresh, settled: null };
      });
    } catch (failure) {
      if (isCurrent()) report.error(failureText(failure, 'Ошибка загрузки'));
    }
    if (isCurrent()) setLoading(false);
  };

  // A session that goes on brings another token. That is no reason to load again, over what is being edited.
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the section opens
  useEffect(() => {
    void loadCalculatorTariffs();
  }, []);

  /**
   * Makes a change, unless the same one is being made, and loads everything anew. Gives whether it succeeded. A job that was
   * given up says nothing, and what is typed stays.
   */
  const change = (key: string, job: () => Promise<string | null>) =>
    run(key, async () => {
      // A load that began before would bring the old prices back. That of another change brings its new ones.
      if (sets && busyKeys.size === 0) {
        beginLoad();
        setLoading(false);
      }
      try {
        const done = await job();
        if (done === null) return false;
        setTariffs((all) => ({ ...all, settled: all.edits }));
        report.success(done);
        await loadCalculatorTariffs();
        return true;
      } catch (failure) {
        report.error(failureText(failure), key);
        return false;
      }
    });

  /** As it is right now: a colleague may have changed it since the page was loaded. */
  const findOrCreateSet = async (code: string): Promise<TariffSet> => {
    const findSet = async () => (await fetchTariffSets(token)).find((set) => set.code === code);
    const present = await findSet();
    if (present) return present;
    await initTariffStructure(token, versionDate);
    await loadCalculatorTariffs();
    const created = await findSet();
    if (!created) throw new Error(`Тариф ${code} не найден — нажмите «Создать структуру тарифов»`);
    return created;
  };

  const mayDropEdits = () =>
    unsaved.length === 0 || askUser(`Несохранённые правки пропадут: ${labelsOfTabs(unsaved)}. Продолжить?`);

  return {
    token,
    today,
    messages,
    sets: presentSets,
    /** Before that, the fields hold no stored values. */
    isLoaded: sets !== null,
    loading,
    /** What is typed now would be lost with the load that is to come. */
    isLocked: loading || busyKeys.size > 0,
    /** The changes being made: codes of sets that get a version, "create", "import". */
    busyKeys,
    versionDate,
    setVersionDate,
    stored,
    edits,
    edit: <Tab extends keyof TariffEdits>(tab: Tab, value: TariffEdits[Tab]) =>
      setTariffs((all) => ({ ...all, edits: { ...all.edits, [tab]: value } })),
    unsaved,
    refresh: () => {
      if (mayDropEdits()) void loadCalculatorTariffs();
    },

    saveTariffVersion: (code: string, payloadOf: PayloadOf) =>
      change(code, async () => {
        const present = await findOrCreateSet(code);
        const opened = sets?.find((set) => set.code === code);
        const payload = versionToSave({ payloadOf, edits, opened, present, versionDate });
        if (!payload) return null;
        await postTariffVersion(token, present.id, versionDate, payload);
        return `Новая версия «${code}» с ${versionDate} сохранена`;
      }),

    createTariffStructure: () =>
      change('create', async () => {
        if (!mayDropEdits()) return null;
        forgetError();
        const { wasEmpty, sets: count } = await initTariffStructure(token, versionDate);
        return wasEmpty
          ? `Создана структура тарифов (${count} наборов). Загрузите xlsx на вкладке «Импорт» или отредактируйте таблицы.`
          : `Структура тарифов проверена (${count} наборов). Отсутствующие наборы добавлены.`;
      }),

    importTariffs: (kind: ImportKind, file: File) =>
      change('import', async () => {
        await importCalculatorTariffs(token, kind, file, versionDate);
        return `Импорт выполнен (версия с ${versionDate}). Откройте вкладку «Забор» или «Магистраль».`;
      }),
  };
}

export type CalculatorTariffsState = ReturnType<typeof useCalculatorTariffs>;
