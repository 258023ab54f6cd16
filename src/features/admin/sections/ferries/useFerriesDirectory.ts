/*
 * Holds the state of the ferry directory and does its work: loading, adding, saving a number,
 * deleting and asking for vessel data. An MMSI can come from three places: the loaded list, the
 * numbers accepted since then, which lie over it, and the drafts, which lie over both in the
 * fields. Each successful change has the list loaded again, and when new data arrives the accepted
 * numbers are dropped and the drafts sorted out.
 */
import { useEffect, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { useBusyKeys } from '@/lib/async/useBusyKeys';
import { askUser } from '@/lib/browser/ask';
import { useUnsavedWork } from '@/lib/forms/unsavedWork';
import { failureText } from '@/lib/http/errorTexts';
import { useSectionReport } from '../../controls/useSectionReport';
import type { ReportError } from '../../sectionTypes';
import { deleteFerry, enrichFerries, type Ferry, fetchFerries, isMmsi, mmsiDigits, saveFerry } from './ferriesApi';

type Numbers = ReadonlyMap<Ferry['id'], string>;

/**
 * One shared empty map: setting it again when it is already there is no change for React.
 */
const NO_NUMBERS: Numbers = new Map();

export function useFerriesDirectory(token: string, onError: ReportError) {
  // A renewed token is the same administrator: what is shown and typed stays meanwhile.
  const { data, loading, error, reload: refreshList } = useLatestLoad(() => fetchFerries(token), [token], []);
  const [ferriesEnrichMessage, setFerriesEnrichMessage] = useState<string | null>(null);
  const [ferryEditMmsi, setFerryEditMmsi] = useState(NO_NUMBERS);
  /** Saved since the list was loaded. It may take long to load anew, or fail to. */
  const [savedMmsi, setSavedMmsi] = useState(NO_NUMBERS);
  const [ferryAddModalOpen, setFerryAddModalOpen] = useState(false);
  const [ferryAddName, setFerryAddName] = useState('');
  const [ferryAddMmsi, setFerryAddMmsi] = useState('');
  const adding = useAction();
  const report = useSectionReport(setFerriesEnrichMessage, onError);
  const enriching = useAction((text) => report('Marinesia', text));
  const { busyKeys, run } = useBusyKeys<Ferry['id']>();

  // The common way of saving and deleting. After a failure the list is not loaded again and the
  // draft is left alone, so the user can correct it.
  const change = ({ id, name }: Ferry, job: () => Promise<void>, failed: string) =>
    run(id, async () => {
      try {
        await job();
        refreshList();
      } catch (failure) {
        report(`Паром «${name}»`, failureText(failure, failed));
      }
    });

  // An accepted number counts as the ferry's own at once, before the list has come again.
  const ferriesList = (data ?? []).map((ferry) => ({ ...ferry, mmsi: savedMmsi.get(ferry.id) ?? ferry.mmsi }));
  // Runs when new data has arrived. A draft stays only if its ferry is still there with another
  // number: if 273900104 was typed while 273900103 was being saved, it remains, whereas a draft of
  // 273900103 goes.
  useEffect(() => {
    const isUnsaved = ([id, typed]: [Ferry['id'], string]) =>
      data?.some((ferry) => ferry.id === id && ferry.mmsi !== typed);
    setFerryEditMmsi((edited) => new Map([...edited].filter(isUnsaved)));
    setSavedMmsi(NO_NUMBERS);
  }, [data]);

  // Compares with the list that includes accepted numbers, so a saved draft no longer counts even
  // if loading anew fails. An incomplete number does count.
  useUnsavedWork(ferriesList.some(({ id, mmsi }) => (ferryEditMmsi.get(id) ?? mmsi) !== mmsi));

  // A name of spaces alone is no name, and the trimmed one is what gets sent.
  const newName = ferryAddName.trim();
  const canAddFerry = newName !== '' && isMmsi(ferryAddMmsi);

  return {
    ferriesList,
    ferriesLoading: loading,
    ferriesError: error,
    refreshList,

    /** How the last request for vessel data ended, or why a row could not be saved or deleted. */
    ferriesEnrichMessage,
    setFerriesEnrichMessage,
    ferriesEnrichLoading: enriching.busyKey !== null,
    enrichFromMarinesia: () =>
      enriching.run(
        'enrich',
        async () => {
          setFerriesEnrichMessage(null);
          const { updated, total } = await enrichFerries(token);
          setFerriesEnrichMessage(`Обновлено: ${updated} из ${total} паромов`);
          refreshList();
        },
        'Ошибка обогащения',
      ),

    /** What was typed into the rows and is not saved yet. */
    ferryEditMmsi,
    editMmsi: (id: Ferry['id'], typed: string) =>
      setFerryEditMmsi((edited) => new Map(edited).set(id, mmsiDigits(typed))),
    /** Ids of the ferries that are being saved or deleted. */
    busyFerries: busyKeys,
    saveMmsi: (ferry: Ferry, mmsi: string) => {
      const { id, name } = ferry;
      const save = async () => {
        await saveFerry(token, { id, name, mmsi });
        // Reached only if the server took the number; a refusal throws on the line before.
        setSavedMmsi((saved) => new Map(saved).set(id, mmsi));
      };
      return change(ferry, save, 'Ошибка сохранения');
    },
    deleteFerry: async (ferry: Ferry) => {
      if (!askUser(`Удалить паром «${ferry.name}» (${ferry.mmsi})?`)) return;
      await change(ferry, () => deleteFerry(token, ferry.id), 'Ошибка удаления');
    },

    ferryAddModalOpen,
    // Closing leaves the drafts and the error where they are, so they are cleared here, before the
    // dialog shows.
    openAddModal: () => {
      setFerryAddName('');
      setFerryAddMmsi('');
      adding.clearError();
      setFerryAddModalOpen(true);
    },
    closeAddModal: () => setFerryAddModalOpen(false),
    ferryAddName,
    setFerryAddName,
    ferryAddMmsi,
    setFerryAddMmsi: (typed: string) => setFerryAddMmsi(mmsiDigits(typed)),
    ferryAddLoading: adding.busyKey !== null,
    ferryAddError: adding.error,
    canAddFerry,
    submitAddFerry: async () => {
      // The same condition that enables the button, held here for any other way of submitting.
      if (!canAddFerry) return;
      await adding.run(
        'add',
        async () => {
          // If this throws, the two steps after it are skipped: the dialog stays open with its
          // text, and the list is not loaded.
          await saveFerry(token, { name: newName, mmsi: ferryAddMmsi });
          setFerryAddModalOpen(false);
          refreshList();
        },
        'Ошибка',
      );
    },
  };
}

export type FerriesDirectoryState = ReturnType<typeof useFerriesDirectory>;
