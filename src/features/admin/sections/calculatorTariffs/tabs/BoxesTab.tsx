/*
 * Shows the price of a box for each size and lets an admin change those prices. Rows come from the
 * unsaved edits of the shared tariff state, every change writes a new list back through its edit
 * function, and SaveVersion takes its payload from the same edits. Without a calc_boxes set the
 * tab gives only a hint on how to create one.
 */
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { Hint } from '../../../controls/Hint';
import styles from '../calculatorTariffs.module.css';
import { NumberCell } from '../NumberCell';
import { SaveVersion } from '../SaveVersion';
import type { BoxTariff } from '../tariffModel';
import type { CalculatorTariffsState } from '../useCalculatorTariffs';

type BoxSize = BoxTariff['sizes'][number];

const keyOf = ({ code }: BoxSize) => code;

export function BoxesTab({ tariffs }: { tariffs: CalculatorTariffsState }) {
  const { sets, edits, stored, edit } = tariffs;
  if (!sets.some(({ code }) => code === 'calc_boxes')) {
    return <p>Набор «Коробки» не создан. Нажмите «Создать структуру тарифов».</p>;
  }
  // Sizes can be repriced here but not added, removed or moved, so the row index is enough to pair
  // an edited size with its stored one.
  const { sizes } = edits.boxes;
  const columns: readonly Column<BoxSize>[] = [
    { key: 'label', title: 'Размер', width: 6, cell: ({ label }) => label },
    {
      key: 'price',
      title: '₽ за коробку',
      width: 8,
      figures: true,
      // An undefined value from the cell becomes a price of 0 through the default parameter. The
      // other sizes are passed on as the same objects.
      cell: ({ label, price_rub }, index) => (
        <NumberCell
          label={`₽ за коробку ${label}`}
          value={price_rub}
          stored={stored.boxes.sizes[index]?.price_rub}
          onChange={(value = 0) =>
            edit('boxes', { sizes: sizes.map((size, at) => (at === index ? { ...size, price_rub: value } : size)) })
          }
        />
      ),
    },
  ];
  return (
    <>
      <Hint>
        Стоимость коробки по размеру места (XS–XL). В форме заказа переключатель «Требуется коробка» добавляет строку в
        расчёт.
      </Hint>
      <div className={styles.narrowTable}>
        <DataTable label="Коробки" columns={columns} rows={sizes} keyOf={keyOf} narrow="columns" />
      </div>
      <SaveVersion tariffs={tariffs} tab="boxes" code="calc_boxes" payloadOf={({ boxes }) => boxes}>
        Сохранить коробки
      </SaveVersion>
    </>
  );
}
