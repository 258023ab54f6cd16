import { ruNumber } from '@/lib/format/numbers';
import { Card } from '@/ui/Card';
import { CalcPlacesEditor } from '@/ui/calculator/CalcPlacesEditor';
import { NumberField } from '@/ui/NumberField';
import { NEW_PLACE, NEW_PRESET } from './calcForm';
import styles from './PlacesCard.module.css';
import type { Calculator } from './useCalculator';

/** What is sent, and what it is charged for. */
export function PlacesCard({ calculator }: { calculator: Calculator }) {
  const { form, change, cargo } = calculator;
  return (
    <Card title="Груз">
      <CalcPlacesEditor
        places={form.places}
        onChange={(places) => change({ places })}
        activePresetIdx={form.activePresetIdx}
        onPresetIdxChange={(activePresetIdx) => change({ activePresetIdx })}
        defaultNewPlace={NEW_PLACE}
        defaultNewPreset={NEW_PRESET}
      />
      <p className={styles.weights}>
        <span>Вес {ruNumber(cargo.w, 1)} кг</span>
        <span>объём {ruNumber(cargo.v, 3)} м³</span>
        <span>объёмный вес {ruNumber(cargo.volW, 1)} кг</span>
        <b>платный вес {ruNumber(cargo.ch, 1)} кг</b>
      </p>
      <NumberField
        label="Объявленная стоимость, ₽"
        placeholder="Необязательно"
        value={form.declaredValueRub}
        onChange={(declaredValueRub) => change({ declaredValueRub })}
      />
    </Card>
  );
}
