import { useEffect, useMemo, useState } from 'react';
import { useLatest } from '@/lib/async/latest';
import { useBusyKeys } from '@/lib/async/useBusyKeys';
import { askUser } from '@/lib/browser/ask';
import { moscowToday } from '@/lib/dates/periods';
import { useToday } from '@/lib/dates/useToday';
import { useUnsavedWork } from '@/lib/forms/unsavedWork';
import { failureText } from '@/lib/http/errorTexts';
import { mergeEdits } from '../../mergeEdits';
import { openTariffSets } from './openTariffSets';
import {
  fetchTariffSets,
  type ImportKind,
  importCalculatorTariffs,
  initTariffStructure,
  postTariffVersion,
} from './tariffApi';
import { editsOfSets, NO_TARIFFS, type TariffEdits, unsavedTabs } from './tariffEdits';
import { setOnDay, type TariffSet } from './tariffModel';
import { labelsOfTabs } from './tariffTabs';
import { useTariffReport } from './useTariffReport';
import { type PayloadOf, versionToSave } from './versionToSave';

interface Tariffs {
  /** Null until the first load that succeeds. */
  sets: readonly TariffSet[] | null;
  /** Whose prices are shown. */
  day: string;
  stored: TariffEdits;
  edits: TariffEdits;
}

const NO_SETS: readonly TariffSet[] = [];

/** What is typed stays, on top of what holds on that day. */
function shownOn(day: string, sets: Tariffs['sets'], { stored, edits }: Pick<Tariffs, 'stored' | 'edits'>): Tariffs {
  const held = sets ? editsOfSets(sets.map((set) => setOnDay(set, day))) : stored;
  return { sets, day, stored: held, edits: mergeEdits(stored, edits, held).merged };
}

/** The tariff sets, what is edited of them, and everything that changes them. */
export function useCalculatorTariffs(token: string) {
  const [loading, setLoading] = useState(true);
  const today = useToday(moscowToday);
  /** Null until somebody chooses one: it moves on with the day. */
  const [chosenDate, setVersionDate] = useState<string | null>(null);
  const versionDate = chosenDate ?? today;
  const [tariffs, setTariffs] = useState<Tariffs>({
    sets: null,
    day: versionDate,
    stored: NO_TARIFFS,
    edits: NO_TARIFFS,
  });
  const { sets, stored, edits } = tariffs;
  if (tariffs.day !== versionDate) setTariffs(shownOn(versionDate, sets, tariffs));
  const messages = useTariffReport();
  const { report, forgetError } = messages;
  const { busyKeys, run } = useBusyKeys<string>();
  const beginLoad = useLatest();
  const presentSets = useMemo(() => (sets ?? NO_SETS).map((set) => setOnDay(set, today)), [sets, today]);
  const unsaved = useMemo(() => unsavedTabs(edits, stored), [edits, stored]);
  useUnsavedWork(unsaved.length > 0);

  const loadCalculatorTariffs = async ({ dropsEdits = false } = {}) => {
    const isCurrent = beginLoad();
    setLoading(true);
    forgetError();
    try {
      const loaded = await openTariffSets(token, report);
      if (!isCurrent()) return;
      setTariffs((shown) => shownOn(shown.day, loaded, dropsEdits ? { ...shown, edits: shown.stored } : shown));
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
   * given up says nothing.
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

  return {
    token,
    today,
    messages,
    sets: presentSets,
    /** Before that, the fields hold no stored values. */
    isLoaded: sets !== null,
    loading,
    /** What is typed now would be taken for saved, or go with what an import replaces. */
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
      const question = `Несохранённые правки пропадут: ${labelsOfTabs(unsaved)}. Продолжить?`;
      if (unsaved.length === 0 || askUser(question)) void loadCalculatorTariffs({ dropsEdits: true });
    },

    saveTariffVersion: (code: string, tab: keyof TariffEdits, payloadOf: PayloadOf) =>
      change(code, async () => {
        const present = await findOrCreateSet(code);
        const opened = sets?.find((set) => set.code === code);
        const payload = versionToSave({ payloadOf, edits, opened, present, versionDate });
        if (!payload) return null;
        await postTariffVersion(token, present.id, versionDate, payload);
        setTariffs((all) => ({ ...all, stored: withSaved(all, tab, code) }));
        return `Новая версия «${code}» с ${versionDate} сохранена`;
      }),

    createTariffStructure: () =>
      change('create', async () => {
        forgetError();
        const { wasEmpty, sets: count } = await initTariffStructure(token, versionDate);
        return wasEmpty
          ? `Создана структура тарифов (${count} наборов). Загрузите xlsx на вкладке «Импорт» или отредактируйте таблицы.`
          : `Структура тарифов проверена (${count} наборов). Отсутствующие наборы добавлены.`;
      }),

    importTariffs: (kind: ImportKind, file: File) =>
      change('import', async () => {
        await importCalculatorTariffs(token, kind, file, versionDate);
        setTariffs((all) => ({ ...all, edits: all.stored }));
        return `Импорт выполнен (версия с ${versionDate}). Откройте вкладку «Забор» или «Магистраль».`;
      }),
  };
}

/** What has become a version is no edit any more. Of the haul that is one row. */
function withSaved({ stored, edits }: Tariffs, tab: keyof TariffEdits, code: string): TariffEdits {
  if (tab !== 'mainline') return { ...stored, [tab]: edits[tab] };
  const row = edits.mainline[code];
  return row ? { ...stored, mainline: { ...stored.mainline, [code]: row } } : stored;
}

export type CalculatorTariffsState = ReturnType<typeof useCalculatorTariffs>;
