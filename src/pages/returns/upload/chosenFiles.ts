import { buildReturnsWorkbook } from '@/lib/returns/build';
import { normalizeReturnsWorkbook } from '@/lib/returns/normalize';
import { findSheet } from '@/lib/returns/sheets';
import { parsePackingListFile, parseShipmentFile } from '@/lib/returns/sourceFiles';
import { sourceRemarks } from '@/lib/returns/sourceRemarks';
import type { PackingListFile, ReturnsWorkbook } from '@/lib/returns/types';
import { rememberObjects } from '@/lib/wire/remember';
import type { ReturnsUpload } from '../returnsClient';

export interface ChosenList {
  id: string;
  file: File;
}

/** What a new session is to be made of. */
export interface ChosenFiles {
  otpravkaFile: File | null;
  ulPrio1: readonly ChosenList[];
  /** These fill what the others lack. */
  ulPrio2: readonly ChosenList[];
}

export const NO_FILES: ChosenFiles = { otpravkaFile: null, ulPrio1: [], ulPrio2: [] };

export const hasLists = ({ ulPrio1, ulPrio2 }: ChosenFiles): boolean => ulPrio1.length + ulPrio2.length > 0;

/** What is left when the packing lists of an earlier choice are done with. */
export function withoutListsOf(files: ChosenFiles, done: ChosenFiles): ChosenFiles {
  const isLeft = (list: ChosenList) => !done.ulPrio1.includes(list) && !done.ulPrio2.includes(list);
  return { ...files, ulPrio1: files.ulPrio1.filter(isLeft), ulPrio2: files.ulPrio2.filter(isLeft) };
}

export function uploadItems({ otpravkaFile, ulPrio1, ulPrio2 }: ChosenFiles): (ReturnsUpload & { id?: string })[] {
  return [
    ...(otpravkaFile ? [{ role: 'otpravka', file: otpravkaFile } as const] : []),
    ...ulPrio1.map((list) => ({ role: 'ul_prio1', ...list }) as const),
    ...ulPrio2.map((list) => ({ role: 'ul_prio2', ...list }) as const),
  ];
}

/**
 * The files as they are on the disk now, for good: after this nothing that happens to them there matters. A browser no
 * longer reads one that was changed after it had been chosen.
 */
export async function readAnew({ otpravkaFile, ulPrio1, ulPrio2 }: ChosenFiles): Promise<ChosenFiles> {
  const readAll = (lists: readonly ChosenList[]) =>
    Promise.all(
      lists.map(async (list) => ({
        ...list,
        file: await copyOf(list.file, 'Удалите его из списка и выберите снова.'),
      })),
    );
  return {
    otpravkaFile: otpravkaFile && (await copyOf(otpravkaFile, 'Выберите его снова.')),
    ulPrio1: await readAll(ulPrio1),
    ulPrio2: await readAll(ulPrio2),
  };
}

async function copyOf(file: File, whatToDo: string): Promise<File> {
  try {
    return new File([await file.arrayBuffer()], file.name);
  } catch {
    throw new Error(`Файл «${file.name}» изменён или удалён после выбора. ${whatToDo}`);
  }
}

const bytesOf = async (file: File) => new Uint8Array(await file.arrayBuffer());

// One more list must not have all the others read again.
const readShipment = rememberObjects(async (file: File) => parseShipmentFile(await bytesOf(file), file.name));
const readPackingList = rememberObjects(async (file: File) => parsePackingListFile(await bytesOf(file), file.name));

const readPackingLists = (lists: readonly ChosenList[]): Promise<PackingListFile[]> =>
  Promise.all(lists.map(({ file }) => readPackingList(file)));

/**
 * What people should know of the files before they go on, also beside the workbook that they are added to. Fails with a
 * text for them where one is no list.
 */
export async function readRemarks(
  { otpravkaFile, ulPrio1, ulPrio2 }: ChosenFiles,
  workbook: ReturnsWorkbook | null = null,
): Promise<string[]> {
  const shipment = otpravkaFile && (await readShipment(otpravkaFile));
  const lists = [await readPackingLists(ulPrio1), await readPackingLists(ulPrio2)] as const;
  const known = lists
    .flat()
    .filter(({ ulNumber }) => workbook && findSheet(workbook, `ul-${ulNumber}`))
    .map(
      ({ fileName, ulNumber }) =>
        `«${fileName}»: УЛ ${ulNumber} уже есть в сессии. Этот номер может быть только у исправленного листа.`,
    );
  return [...known, ...sourceRemarks(shipment, ...lists)];
}

/** The page's own result of the files; null until there is a shipment list with a packing list. */
export async function buildLocalWorkbook(files: ChosenFiles): Promise<ReturnsWorkbook | null> {
  const { otpravkaFile, ulPrio1, ulPrio2 } = files;
  if (!otpravkaFile || !hasLists(files)) return null;
  const { pairs: otpravka } = await readShipment(otpravkaFile);
  const workbook = buildReturnsWorkbook({
    otpravka,
    ulPrio1: await readPackingLists(ulPrio1),
    ulPrio2: await readPackingLists(ulPrio2),
  });
  return normalizeReturnsWorkbook(workbook);
}
