/*
 * Edits two general figures of the calculator, the volumetric weight factor and the least
 * chargeable weight of the main haul. Fields write to the shared edits as they change, and the
 * defaults are applied only when the payload for calc_settings is built. Saving is disabled until
 * the tariffs are loaded.
 */
import { Hint } from '../../../controls/Hint';
import styles from '../calculatorTariffs.module.css';
import { NumberCell } from '../NumberCell';
import { SaveVersion } from '../SaveVersion';
import type { TariffEdits } from '../tariffEdits';
import { DEFAULT_SETTINGS, figureOrUsual } from '../tariffModel';
import type { CalculatorTariffsState } from '../useCalculatorTariffs';

/**
 * Runs each figure through figureOrUsual with its default at the moment of saving. The fields
 * store the raw value, even undefined, so a field can be emptied and retyped without a default
 * jumping in.
 */
const payloadOf = ({ settings }: TariffEdits) => ({
  volumetric_factor_kg_m3: figureOrUsual(settings.volumetric_factor_kg_m3, DEFAULT_SETTINGS.volumetric_factor_kg_m3),
  mainline_min_chargeable_weight_kg: figureOrUsual(
    settings.mainline_min_chargeable_weight_kg,
    DEFAULT_SETTINGS.mainline_min_chargeable_weight_kg,
  ),
});

export function SettingsTab({ tariffs }: { tariffs: CalculatorTariffsState }) {
  const { edits, stored, edit, isLoaded } = tariffs;
  // Each change must spread the settings, since edit receives the whole object: leaving the spread
  // out would drop the other figure.
  const { settings } = edits;
  return (
    <>
      <div className={styles.fields} data-unknown={!isLoaded}>
        <NumberCell
          title="Коэффициент объёмного веса (кг/м³)"
          value={settings.volumetric_factor_kg_m3}
          stored={stored.settings.volumetric_factor_kg_m3}
          onChange={(value) => edit('settings', { ...settings, volumetric_factor_kg_m3: value })}
        />
        <NumberCell
          title="Мин. платный вес магистрали (кг)"
          value={settings.mainline_min_chargeable_weight_kg}
          stored={stored.settings.mainline_min_chargeable_weight_kg}
          onChange={(value) => edit('settings', { ...settings, mainline_min_chargeable_weight_kg: value })}
        />
      </div>
      <Hint>Если платный вес груза меньше минимума, для расчёта магистрали используется указанное значение.</Hint>
      {/* Until then the fields hold the usual values, which would replace the real ones. */}
      <SaveVersion tariffs={tariffs} tab="settings" code="calc_settings" payloadOf={payloadOf} disabled={!isLoaded}>
        Сохранить настройки
      </SaveVersion>
    </>
  );
}
