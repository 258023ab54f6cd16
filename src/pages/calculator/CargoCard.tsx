/*
 * Edits the places and the declared value of the cargo and shows the weights that the calculator
 * derives from them. Each edit is passed to change as a patch with one field, and the new totals
 * come back through cargo; nothing is computed here except the rounding for display.
 */
import { CalcCard } from '@/ui/calculator/CalcCard';
import { CalcPlacesEditor } from '@/ui/calculator/CalcPlacesEditor';
import { NumberField } from '@/ui/calculator/NumberField';
import styles from './CargoCard.module.css';
import { NEW_PLACE, NEW_PRESET } from './calcForm';
import type { Calculator } from './useCalculator';

/**
 * Rounds for display alone: 12.34 appears as 12,3, and 12 stays without a decimal.
 */
const KILOGRAMS = new Intl.NumberFormat('ru-RU', { maximumFractionDigits: 1 });
/**
 * Three decimals, as small boxes would vanish with one: 0.024 would read 0.
 */
const CUBIC_METRES = new Intl.NumberFormat('ru-RU', { maximumFractionDigits: 3 });

export function CargoCard({ calculator }: { calculator: Calculator }) {
  const { form, change, cargo } = calculator;
  return (
    <CalcCard title="Груз">
      <CalcPlacesEditor
        places={form.places}
        onChange={(places) => change({ places })}
        activePresetIdx={form.activePresetIdx}
        onPresetIdxChange={(activePresetIdx) => change({ activePresetIdx })}
        defaultNewPlace={NEW_PLACE}
        defaultNewPreset={NEW_PRESET}
      />
      <p className={styles.weights}>
        <span>Вес {KILOGRAMS.format(cargo.w)} кг</span>
        <span>объём {CUBIC_METRES.format(cargo.v)} м³</span>
        <span>объёмный вес {KILOGRAMS.format(cargo.volW)} кг</span>
        <b>платный вес {KILOGRAMS.format(cargo.ch)} кг</b>
      </p>
      <NumberField
        label="Объявленная стоимость, ₽"
        placeholder="Необязательно"
        value={form.declaredValueRub}
        onChange={(declaredValueRub) => change({ declaredValueRub })}
      />
    </CalcCard>
  );
}
