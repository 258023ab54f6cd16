import { mergePackingLists } from './build';
import type { ListFile, PackingListFile } from './types';

/** What the chosen files hold and the workbook does not, a line for each. */
export function sourceRemarks(
  shipment: ListFile | null,
  ulPrio1: readonly PackingListFile[],
  ulPrio2: readonly PackingListFile[],
): string[] {
  const lists = [...ulPrio1, ...ulPrio2];
  const unread = [...(shipment ? [shipment] : []), ...lists]
    .filter(({ furtherLists }) => furtherLists.length > 0)
    .map(({ fileName, furtherLists }) => {
      const names = furtherLists.map((name) => `«${name}»`).join(', ');
      return `«${fileName}»: прочитан только первый лист. Списки есть и дальше: ${names}. Сохраните их отдельными файлами.`;
    });

  const shown = new Map(mergePackingLists(ulPrio1, ulPrio2).map((list) => [list.ulNumber, list]));
  const mistaken = lists.flatMap((list) => {
    const other = shown.get(list.ulNumber);
    if (!other || other === list) return [];
    // A corrected list has most parcels in common with the one that it replaces.
    const parcels = new Set(other.sheet.rows.map(({ parcel }) => parcel).filter(Boolean));
    if (list.sheet.rows.some(({ parcel }) => parcels.has(parcel))) return [];
    return `«${list.fileName}» и «${other.fileName}»: один номер УЛ ${list.ulNumber}, но ни одной общей посылки. На листе УЛ показан только второй файл. Проверьте номера.`;
  });
  return [...unread, ...mistaken];
}
