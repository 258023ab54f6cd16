import { asText, rowsOf, type WireRecord } from '@/lib/wire/record';

/** A pickup point under the accounting system's own field names; it keeps all further ones. */
export interface PickupPoint extends WireRecord {
  /** Its reference in the accounting system. */
  Ссылка: string;
  Наименование: string;
  КодДляПечати: string;
  ГородНаименование: string;
  РегионНаименование: string;
  ВладелецНаименование: string;
  ВладелецИНН: string;
  /** Whose parcels are handed in or out here. */
  ОтправительПолучательНаименование: string;
}

export function readPickupPoints(answer: unknown): PickupPoint[] {
  return rowsOf(answer, ['pvz']).map((row) => ({
    ...row,
    Ссылка: asText(row.Ссылка),
    Наименование: asText(row.Наименование),
    КодДляПечати: asText(row.КодДляПечати),
    ГородНаименование: asText(row.ГородНаименование),
    РегионНаименование: asText(row.РегионНаименование),
    ВладелецНаименование: asText(row.ВладелецНаименование),
    ВладелецИНН: asText(row.ВладелецИНН),
    ОтправительПолучательНаименование: asText(row.ОтправительПолучательНаименование),
  }));
}
