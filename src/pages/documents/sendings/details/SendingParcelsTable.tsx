/*
 * Lists the parcels of a sending one by one, with no grouping, sorting or totals. The cells read
 * the raw parcel records and show a dash where a value is missing. Keys and columns are memoised
 * apart: a new list of parcels renews the keys, while new sums, another link handler or a change
 * of showSums renews the columns.
 */
import { useMemo } from 'react';
import { parseCommaNumber } from '@/lib/documents/documentNumbers';
import { formatRoundedNumber, parcelCost, parcelDeclaredCost } from '@/lib/sendings/sendingModel';
import { asText, type WireRecord } from '@/lib/wire/record';
import { CargoNumberLink } from '@/ui/cargo/links';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { GOODS_COLUMNS, parcelKeys } from '../goodsColumns';
import { parcelCargoNumber, parcelGoods } from '../parcels';
import { formatMoneyOrDash } from '../sendingFigures';
import type { DetailSource } from './detailRows';

interface SendingParcelsTableProps {
  source: DetailSource;
  showSums: boolean;
  openCargo: (number: string) => void;
}

/**
 * Only an empty text turns into a dash; the text "0" is not empty and stays.
 */
const orDash = (value: unknown) => asText(value) || '—';

/** One line for each parcel, as they came. */
export function SendingParcelsTable({ source, showSums, openCargo }: SendingParcelsTableProps) {
  const { parcels, cargoSumByNumber } = source;
  // Worked out from the whole list at once, not from a single parcel.
  const keyOf = useMemo(() => parcelKeys(parcels), [parcels]);
  const columns = useMemo<Column<WireRecord>[]>(() => {
    // A constant only so that the columns below can use the shorthand.
    const figures = true;
    // Put together in any case, but added to the table only when showSums is set.
    const money: Column<WireRecord>[] = [
      {
        key: 'cost',
        title: 'Стоимость',
        hint: 'Сумма за перевозку',
        width: 6,
        figures,
        // Needs the sums of the shipments as well as the parcel, which is why cargoSumByNumber is
        // among the dependencies of the memo.
        cell: (parcel) => formatMoneyOrDash(parcelCost(parcel, cargoSumByNumber)),
      },
      {
        key: 'declared',
        title: 'Объявл. стоимость',
        width: 6.5,
        figures,
        cell: (parcel) => formatMoneyOrDash(parcelDeclaredCost(parcel)),
      },
    ];
    return [
      { key: 'number', title: '№ пп', width: 3, grow: 0, cell: (_parcel, index) => index + 1 },
      {
        key: 'shipment',
        title: 'Перевозка',
        width: 7,
        // Taken from the first item of the goods; a parcel without goods gives undefined here and
        // so a dash.
        cell: (parcel) => orDash(parcelGoods(parcel)[0]?.ИДОтправления),
      },
      { key: 'parcel', title: 'Посылка', width: 9, cell: (parcel) => orDash(parcel.ПосылкаНаименование) },
      {
        key: 'cargo',
        title: 'Консолидация',
        width: 6.5,
        cell: (parcel) => <CargoNumberLink number={parcelCargoNumber(parcel)} onOpen={openCargo} />,
      },
      { key: 'weight', title: 'Вес', width: 4.5, figures, cell: (parcel) => orDash(parcel.ВесДляОтчета) },
      { key: 'volume', title: 'Объем', width: 4.5, figures, cell: (parcel) => orDash(parcel.ОбъемДляОтчета) },
      {
        key: 'paidWeight',
        title: 'Платный вес',
        width: 5,
        figures,
        cell: (parcel) => {
          // Zero, a negative figure and NaN all fail the comparison and end up as a dash.
          const paidWeight = parseCommaNumber(parcel.ПлатныйВес);
          return paidWeight > 0 ? formatRoundedNumber(paidWeight) : '—';
        },
      },
      ...GOODS_COLUMNS,
      ...(showSums ? money : []),
    ];
  }, [cargoSumByNumber, showSums, openCargo]);
  return <DataTable label="Посылки отправки" columns={columns} rows={parcels} keyOf={keyOf} box="26rem" />;
}
