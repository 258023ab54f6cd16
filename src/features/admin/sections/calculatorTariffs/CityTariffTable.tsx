/*
 * Draws the tiers of one city as a table and reports each edit as a whole new list through
 * onChange; it keeps no copy itself. The columns follow from the distance bands in the tiers, so
 * they can differ from city to city. Key presses in the fields bubble up to the wrapper, which
 * moves the focus between rows.
 */
import type { KeyboardEvent } from 'react';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import styles from './calculatorTariffs.module.css';
import { bandRange, bandRate, bandTemplate, type TierField, withBandRate } from './distanceBands';
import { NumberCell } from './NumberCell';
import type { CityTariffTier } from './tariffModel';

interface CityTariffTableProps {
  /** The city. */
  label: string;
  tiers: readonly CityTariffTier[];
  /** The same steps as they are saved. */
  stored: readonly CityTariffTier[];
  onChange: (tiers: readonly CityTariffTier[]) => void;
}

interface Step {
  index: number;
  tier: CityTariffTier;
  stored: CityTariffTier;
}

const keyOf = ({ index }: Step) => String(index);

/** The grid of one city: a step in each row, a field for each of its figures. */
export function CityTariffTable({ label, tiers, stored, onChange }: CityTariffTableProps) {
  const template = bandTemplate(tiers);
  // with() copies the list, so the tiers passed in stay untouched.
  const replace = (index: number, tier: CityTariffTier) => onChange(tiers.with(index, tier));
  const field = (key: TierField, title: string): Column<Step> => ({
    key,
    title,
    width: 6,
    figures: true,
    cell: ({ index, tier, stored }) => (
      <NumberCell
        label={`${title}, ${label}, ступень ${index + 1}`}
        value={tier[key]}
        stored={stored[key]}
        onChange={(value) => replace(index, { ...tier, [key]: value })}
      />
    ),
  });
  // The single rate per km has a column only while no step has bands. With bounds of 30, 60 and
  // none, three columns take its place: "1–30 км ₽/км", "31–60 км ₽/км" and "Свыше 60 км ₽/км".
  const columns: readonly Column<Step>[] = [
    field('weight_max_kg', 'Вес max'),
    field('volume_max_m3', 'Объём max'),
    field('city_fee', 'По городу'),
    ...(template.length === 0 ? [field('per_km', '₽/км')] : []),
    field('load_minutes', 'Погрузка мин'),
    field('overtime_rub_per_hour', 'Сверхнорм ₽/ч'),
    ...template.map((band, place): Column<Step> => {
      const end = band.max_km ? `до ${band.max_km} км` : 'последний диапазон';
      return {
        key: `band-${place}`,
        title: `${bandRange(template, place)} ₽/км`,
        width: 6,
        figures: true,
        // An emptied field is passed on as 0. withBandRate finds the edited band by identity, so
        // it has to be the object from the template, and it writes a rate for every band of the
        // step.
        cell: ({ index, tier, stored }) => (
          <NumberCell
            label={`Ставка за км, вес до ${tier.weight_max_kg ?? '—'} кг, ${end}`}
            value={bandRate(tier, band)}
            stored={bandRate(stored, band)}
            onChange={(rate = 0) => replace(index, withBandRate(tier, template, band, rate))}
          />
        ),
      };
    }),
  ];
  // Paired with the saved steps by place. A step with no saved partner gets an empty one, so each
  // figure in it is marked as changed.
  const steps = tiers.map((tier, index) => ({ index, tier, stored: stored[index] ?? {} }));
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys come from the fields of the grid
    <div className={styles.grid} onKeyDown={moveBetweenRows}>
      <DataTable
        label={`Тарифы: ${label}`}
        columns={columns}
        rows={steps}
        keyOf={keyOf}
        box="70vh"
        narrow="columns"
        emptyText="Ступеней нет"
      />
    </div>
  );
}

/** As in a spreadsheet: up, down and Enter lead to the same column of the next row. */
function moveBetweenRows(event: KeyboardEvent<HTMLElement>): void {
  const isDown = event.key === 'ArrowDown' || event.key === 'Enter';
  if (!(isDown || event.key === 'ArrowUp') || !(event.target instanceof HTMLInputElement)) return;
  const cell = event.target.closest('td');
  const body = cell?.closest('tbody');
  // Goes from one tbody to the next, which works because each row has its own.
  const next = isDown ? body?.nextElementSibling : body?.previousElementSibling;
  const field = next?.querySelectorAll('td')[cell?.cellIndex ?? 0]?.querySelector('input');
  // At the edge of the table the key keeps its usual effect.
  if (!field) return;
  // Keeps the arrow from moving the caret; the focus then makes NumberCell select the whole
  // figure.
  event.preventDefault();
  field.focus();
}
