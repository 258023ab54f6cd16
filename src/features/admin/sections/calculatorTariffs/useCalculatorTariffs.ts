import { useEffect, useMemo, useState } from 'react';
import { useLatest } from '@/lib/async/latest';
import { useBusyKeys } from '@/lib/async/useBusyKeys';
import { moscowToday } from '@/lib/dates/periods';
import { failureText } from '@/lib/http/errorTexts';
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
import { useTariffReport } from './useTariffReport';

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
  const [versionDate, setVersionDate] = useState(moscowToday);
  const messages = useTariffReport();
  const { report, forgetError } = messages;
  const { busyKeys, run } = useBusyKeys<string>();
  const beginLoad = useLatest();

  const loadCalculatorTariffs = async () => {
    const isCurrent = beginLoad();
    setLoading(true);
    forgetError();
    try {
      const loaded = await openTariffSets(token, report);
      if (!isCurrent()) return;
      setTariffs((shown) => {
        const fresh = editsOfSets(loaded, shown.edits);
        return { sets: loaded, stored: fresh, edits: fresh };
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

  /** Makes a change, unless the same one is being made, and loads everything anew. Gives whether it succeeded. */
  const change = (key: string, job: () => Promise<string>) =>
    run(key, async () => {
      // A load that began before would bring the old prices back. That of another change brings its new ones.
      if (sets && busyKeys.size === 0) {
        beginLoad();
        setLoading(false);
      }
      try {
        report.success(await job());
        await loadCalculatorTariffs();
        return true;
      } catch (failure) {
        report.error(failureText(failure));
        return false;
      }
    });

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
    messages,
    sets: sets ?? NO_SETS,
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
    unsaved: useMemo(() => unsavedTabs(edits, stored), [edits, stored]),
    loadCalculatorTariffs,

    saveTariffVersion: (code: string, payload: object) =>
      change(code, async () => {
        const { id } = await findOrCreateSet(code);
        await postTariffVersion(token, id, versionDate, payload);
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
        return `Импорт выполнен (версия с ${versionDate}). Откройте вкладку «Забор» или «Магистраль».`;
      }),
  };
}

export type CalculatorTariffsState = ReturnType<typeof useCalculatorTariffs>;
