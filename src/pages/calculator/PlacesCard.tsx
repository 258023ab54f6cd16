/*
 * Edits the cargo part of the calculator's form: the boxes with their presets, and the declared
 * value. The chargeable line between them shows the cargo figures the calculator supplies, so
 * nothing is computed here.
 */
import { Card } from '@/ui/Card';
import { CalcPlacesEditor } from '@/ui/calculator/CalcPlacesEditor';
import { ChargeableLine } from '@/ui/calculator/ChargeableLine';
import { NumberField } from '@/ui/forms/NumberField';
import { NEW_PLACE, NEW_PRESET } from './calcForm';
import type { Calculator } from './useCalculator';

/** What is sent, and what it is charged for. */
export function PlacesCard({ calculator }: { calculator: Calculator }) {
  // Each editor passes change just the field it edits. Places and active presets arrive through
  // separate callbacks, though the presets are keyed by the position of a place.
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
      <ChargeableLine cargo={cargo} decimals={{ weight: 1, volume: 3 }} />
      <NumberField
        label="Объявленная стоимость, ₽"
        placeholder="Необязательно"
        value={form.declaredValueRub}
        onChange={(declaredValueRub) => change({ declaredValueRub })}
      />
    </Card>
  );
}
