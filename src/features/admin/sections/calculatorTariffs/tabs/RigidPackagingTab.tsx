/*
 * Edits the tariff for rigid packaging: the greatest package height and a list of pallet types.
 * Both live in one edited object, so each change copies that object and replaces only its part,
 * and SaveVersion stores the whole of it as calc_rigid_packaging. Table rows are built anew from
 * the edits on each render and carry the index through which changes find their way back. Without
 * the set there is only a hint to create it.
 */
import { Button } from '@mantine/core';
import { IconPlus } from '@tabler/icons-react';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import styles from '../calculatorTariffs.module.css';
import { DeleteRowButton } from '../DeleteRowButton';
import { NumberCell } from '../NumberCell';
import { SaveVersion } from '../SaveVersion';
import { TextCell } from '../TextCell';
import { DEFAULT_MAX_PACKAGE_HEIGHT_M, figureOrUsual, type PalletType } from '../tariffModel';
import type { CalculatorTariffsState } from '../useCalculatorTariffs';

interface PalletRow {
  index: number;
  type: PalletType;
  /**
   * Undefined for a type whose code is not among the stored ones, such as a newly added type or
   * one with a retyped code.
   */
  stored: PalletType | undefined;
}

/** A code can be typed anew: only its place tells a row apart. */
const keyOf = ({ index }: PalletRow) => String(index);

export function RigidPackagingTab({ tariffs }: { tariffs: CalculatorTariffsState }) {
  const { sets, edits, stored, edit, isLocked } = tariffs;
  if (!sets.some(({ code }) => code === 'calc_rigid_packaging')) {
    return <p>Набор «Жёсткая упаковка» не создан. Нажмите «Создать структуру тарифов».</p>;
  }
  const packaging = edits.rigid_packaging;
  const types = packaging.pallet_types;
  // All changes to the list pass through here. The spread keeps the maximum height, which would
  // otherwise be lost from the edits.
  const setTypes = (pallet_types: readonly PalletType[]) => edit('rigid_packaging', { ...packaging, pallet_types });
  // Lays the changed fields over the type of the row. The index must belong to the same render as
  // the list: with() throws a RangeError when it is out of range.
  const replace = ({ index, type }: PalletRow, fields: Partial<PalletType>) =>
    setTypes(types.with(index, { ...type, ...fields }));

  const text = (key: 'code' | 'label', title: string): Column<PalletRow> => ({
    key,
    title,
    width: 8,
    cell: (row) => (
      <TextCell
        label={`${title}, поддон ${row.index + 1}`}
        value={row.type[key]}
        onChange={(value) => replace(row, { [key]: value })}
      />
    ),
  });
  // Excluding the two text fields leaves the numeric ones, so a text column cannot be built as a
  // number column by mistake.
  const figure = (key: Exclude<keyof PalletType, 'code' | 'label'>, title: string): Column<PalletRow> => ({
    key,
    title,
    width: 6,
    figures: true,
    // The stored figure is optional, since a new row has none to compare with. An undefined value
    // from the cell is written as 0, unlike the maximum height below, which goes through
    // figureOrUsual with a default.
    cell: (row) => (
      <NumberCell
        label={`${title}, ${row.type.label}`}
        value={row.type[key]}
        stored={row.stored?.[key]}
        onChange={(value = 0) => replace(row, { [key]: value })}
      />
    ),
  });
  const columns: readonly Column<PalletRow>[] = [
    text('code', 'Код'),
    text('label', 'Размер'),
    figure('length_mm', 'Длина, мм'),
    figure('width_mm', 'Ширина, мм'),
    figure('price_per_meter_rub', '₽/метр'),
    figure('pallet_price_rub', '₽ поддон'),
    {
      key: 'delete',
      title: '',
      width: 3.5,
      grow: 0,
      cell: ({ index, type }) => (
        <DeleteRowButton label={type.label} onDelete={() => setTypes(types.toSpliced(index, 1))} />
      ),
    },
  ];
  const addType = () => {
    const code = `pallet_${types.length + 1}`;
    // Starting figures for a new row, which are meant to be typed over. They go into the edits
    // alone until the set is saved.
    const size = { length_mm: 800, width_mm: 600, price_per_meter_rub: 1000, pallet_price_rub: 200 };
    // The new type goes to the end, so the indexes of the existing rows, which are also their
    // keys, do not change.
    setTypes([...types, { code, label: 'Новый поддон', ...size }]);
  };
  // The index says where to write, the code says what to compare with. After the first row is
  // deleted, the second has index 0 but still finds its own stored figures, because its code is
  // unchanged.
  const rows = types.map((type, index) => {
    return { index, type, stored: stored.rigid_packaging.pallet_types.find(({ code }) => code === type.code) };
  });
  return (
    <>
      <div className={styles.fields}>
        <NumberCell
          title="Макс. высота упаковки, м"
          value={packaging.max_height_m}
          stored={stored.rigid_packaging.max_height_m}
          onChange={(value) =>
            edit('rigid_packaging', {
              ...packaging,
              max_height_m: figureOrUsual(value, DEFAULT_MAX_PACKAGE_HEIGHT_M),
            })
          }
        />
      </div>
      <DataTable
        label="Типы поддонов"
        columns={columns}
        rows={rows}
        keyOf={keyOf}
        box="70vh"
        narrow="columns"
        emptyText="Типов поддонов нет"
      />
      <div>
        <Button
          variant="default"
          leftSection={<IconPlus size={16} stroke={2} aria-hidden="true" />}
          disabled={isLocked}
          onClick={addType}
        >
          Добавить тип поддона
        </Button>
      </div>
      <SaveVersion
        tariffs={tariffs}
        tab="rigid_packaging"
        code="calc_rigid_packaging"
        payloadOf={({ rigid_packaging }) => rigid_packaging}
      >
        Сохранить жёсткую упаковку
      </SaveVersion>
    </>
  );
}
