import { useMemo } from 'react';
import { parseCommaNumber } from '@/lib/documents/documentNumbers';
import { formatRoundedNumber, parcelCost, parcelDeclaredCost } from '@/lib/sendings/sendingModel';
import { asText, type WireRecord } from '@/lib/wire/record';
import { CargoNumberLink } from '@/ui/cargo/links';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { parcelCargoNumber, parcelFirstGoods, parcelNomenclature } from '../parcels';
import { parcelTnvedCode } from '../sanctions';
import { formatMoneyOrDash } from '../sendingFigures';
import type { DetailSource } from './detailRows';

interface SendingParcelsTableProps {
  source: DetailSource;
  showSums: boolean;
  openCargo: (number: string) => void;
}

interface ParcelLine {
  parcel: WireRecord;
  number: number;
}

const keyOf = ({ number }: ParcelLine) => String(number);
const orDash = (value: unknown) => asText(value) || '—';

/** One line for each parcel, as they came. */
export function SendingParcelsTable({ source, showSums, openCargo }: SendingParcelsTableProps) {
  const { parcels, cargoSumByNumber } = source;
  const rows = useMemo(() => parcels.map((parcel, index) => ({ parcel, number: index + 1 })), [parcels]);
  const columns = useMemo<Column<ParcelLine>[]>(() => {
    const figures = true;
    const money: Column<ParcelLine>[] = [
      {
        key: 'cost',
        title: 'Стоимость',
        hint: 'Сумма за перевозку',
        width: 6,
        figures,
        cell: ({ parcel }) => formatMoneyOrDash(parcelCost(parcel, cargoSumByNumber)),
      },
      {
        key: 'declared',
        title: 'Объявл. стоимость',
        width: 6.5,
        figures,
        cell: ({ parcel }) => formatMoneyOrDash(parcelDeclaredCost(parcel)),
      },
    ];
    return [
      { key: 'number', title: '№ пп', width: 3, grow: 0, cell: ({ number }) => number },
      {
        key: 'shipment',
        title: 'Перевозка',
        width: 7,
        cell: ({ parcel }) => orDash(parcelFirstGoods(parcel).ИДОтправления),
      },
      { key: 'parcel', title: 'Посылка', width: 9, cell: ({ parcel }) => orDash(parcel.ПосылкаНаименование) },
      {
        key: 'cargo',
        title: 'Консолидация',
        width: 6.5,
        cell: ({ parcel }) => <CargoNumberLink number={parcelCargoNumber(parcel)} onOpen={openCargo} />,
      },
      { key: 'weight', title: 'Вес', width: 4.5, figures, cell: ({ parcel }) => orDash(parcel.ВесДляОтчета) },
      { key: 'volume', title: 'Объем', width: 4.5, figures, cell: ({ parcel }) => orDash(parcel.ОбъемДляОтчета) },
      {
        key: 'paidWeight',
        title: 'Платный вес',
        width: 5,
        figures,
        cell: ({ parcel }) => {
          const paidWeight = parseCommaNumber(parcel.ПлатныйВес);
          return paidWeight > 0 ? formatRoundedNumber(paidWeight) : '—';
        },
      },
      { key: 'goods', title: 'Номенклатура', width: 12, cell: ({ parcel }) => parcelNomenclature(parcel) || '—' },
      { key: 'code', title: 'ТН ВЭД', width: 6, cell: ({ parcel }) => parcelTnvedCode(parcel) || '—' },
      {
        key: 'count',
        title: 'Кол-во',
        width: 4,
        figures,
        cell: ({ parcel }) => orDash(parcelFirstGoods(parcel).Количество),
      },
      ...(showSums ? money : []),
    ];
  }, [cargoSumByNumber, showSums, openCargo]);
  return <DataTable label="Посылки отправки" columns={columns} rows={rows} keyOf={keyOf} box="26rem" />;
}
