/*
 * Shows the haul tariffs between the cities as one table with a row per set. Each row joins a set
 * with its stored figures and its edited ones, where the edits are found by direction and mode.
 * Changes of price and days go to the shared edits, and the button in a row saves that row's
 * figures under its own set code. Errors are collected by set code below the table.
 */
import { transportModeLabel } from '@/lib/calculator/transportModes';
import { FormError } from '@/ui/forms/FormError';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import styles from '../calculatorTariffs.module.css';
import { inForceNote, versionsNote } from '../inForce';
import { NumberCell } from '../NumberCell';
import { SaveButton } from '../SaveVersion';
import { isMainline, type TariffEdits } from '../tariffEdits';
import { type MainlineTariff, readMainlineTariff, type TariffSet } from '../tariffModel';
import { tariffSetLabel } from '../tariffSummary';
import type { CalculatorTariffsState } from '../useCalculatorTariffs';

interface MainlineTariffRow {
  set: TariffSet;
  tariff: MainlineTariff;
  stored: MainlineTariff;
}

/**
 * Gives the order of the rows within a direction. A mode that is not listed has the index -1 and
 * comes before auto.
 */
const MODE_ORDER = ['auto', 'ferry', 'air'];
const keyOf = ({ set }: MainlineTariffRow) => set.code;

/**
 * Takes the edited figures for the direction and mode of the stored tariff, or the stored ones if
 * no edit has that pair. The table and the save button both use it, so what is saved is what the
 * row shows.
 */
const figuresOf = ({ mainline }: TariffEdits, stored: MainlineTariff) =>
  Object.values(mainline).find((tariff) => isSamePair(tariff, stored)) ?? stored;

const isSamePair = (one: MainlineTariff, other: MainlineTariff) =>
  one.direction === other.direction && one.mode === other.mode;

/**
 * Sorts by direction as text first, then by place in MODE_ORDER. For air against auto in the same
 * direction the result is 2 - 0 = 2, so auto comes first.
 */
function byDirectionAndMode({ tariff: a }: MainlineTariffRow, { tariff: b }: MainlineTariffRow): number {
  if (a.direction !== b.direction) return a.direction < b.direction ? -1 : 1;
  return MODE_ORDER.indexOf(a.mode) - MODE_ORDER.indexOf(b.mode);
}

/** The haul between the cities. Each row is a set of its own and is saved by itself. */
export function MainlineTab({ tariffs }: { tariffs: CalculatorTariffsState }) {
  const { sets, edits, edit, versionDate, today, messages } = tariffs;
  const rows = sets
    .filter(isMainline)
    .map((set): MainlineTariffRow => {
      // Falls back to reading the set itself when the stored values have no entry for its code, so
      // each row has figures to compare with.
      const stored = tariffs.stored.mainline[set.code] ?? readMainlineTariff(set);
      return { set, stored, tariff: figuresOf(edits, stored) };
    })
    .sort(byDirectionAndMode);
  if (rows.length === 0) return <p>Нет наборов магистрали. Нажмите «Создать структуру тарифов».</p>;

  // The dates are compared as text, which is right only while both have a form whose text order is
  // also date order, such as year-month-day. The result only adds a sentence to the note below the
  // table.
  const hasNewer = rows.some(({ set }) => versionDate < (set.active_version?.effective_from ?? ''));
  // Entries are matched by direction and mode, not by set code, so every entry of the pair gets
  // the new figures. The others keep their objects, and the codes stay as keys.
  const change = (pair: MainlineTariff, figures: Partial<MainlineTariff>) =>
    edit(
      'mainline',
      Object.fromEntries(
        Object.entries(edits.mainline).map(([code, tariff]) => [
          code,
          isSamePair(tariff, pair) ? { ...tariff, ...figures } : tariff,
        ]),
      ),
    );
  // Builds a numeric column for one field, which serves as column key, as the field to read and as
  // the field to write. An undefined value from the cell is written as 0.
  const figure = (key: 'price_per_kg' | 'delivery_days', title: string): Column<MainlineTariffRow> => ({
    key,
    title,
    width: 6,
    figures: true,
    cell: ({ set, tariff, stored }) => (
      <NumberCell
        label={`${title}, ${tariffSetLabel(set)}`}
        value={tariff[key]}
        stored={stored[key]}
        onChange={(value = 0) => change(tariff, { [key]: value })}
      />
    ),
  });
  const columns: readonly Column<MainlineTariffRow>[] = [
    {
      key: 'set',
      title: 'Набор',
      width: 18,
      cell: ({ set }) => (
        <>
          {tariffSetLabel(set)}
          <small className={styles.rowNote}>{versionsNote(set, versionDate, today)}</small>
        </>
      ),
    },
    {
      key: 'mode',
      title: 'Режим',
      width: 8,
      cell: ({ tariff: { mode } }) => (
        <>
          {transportModeLabel(mode)} <span className={styles.dimmed}>({mode})</span>
        </>
      ),
    },
    { key: 'direction', title: 'Направление', width: 7, cell: ({ tariff }) => tariff.direction },
    figure('price_per_kg', '₽/кг'),
    figure('delivery_days', 'Дней'),
    {
      key: 'save',
      title: '',
      width: 8,
      grow: 0,
      // The payload is picked from all edits by this row's pair, so unsaved changes in other rows
      // are not saved along with it.
      cell: ({ set, stored }) => (
        <SaveButton
          tariffs={tariffs}
          tab="mainline"
          code={set.code}
          payloadOf={(all) => figuresOf(all, stored)}
          size="xs"
          variant="default"
          aria-label={`Версия: ${tariffSetLabel(set)}`}
        >
          Версия
        </SaveButton>
      ),
    },
  ];
  return (
    <>
      <DataTable label="Магистраль" columns={columns} rows={rows} keyOf={keyOf} />
      <div className={styles.saveNotes}>
        {rows.map(({ set: { code } }) => (
          <FormError key={code}>{messages.errorOf(code)}</FormError>
        ))}
        <p>
          {inForceNote(versionDate, undefined, today)}
          {hasNewer && ' Где действующая версия новее выбранной даты, сегодняшние цены не изменятся.'} «Версия»
          сохраняет только свою строку.
        </p>
      </div>
    </>
  );
}
