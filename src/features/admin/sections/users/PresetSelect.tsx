import { Button, NativeSelect } from '@mantine/core';
import type { PermissionPreset } from '../../permissions/permissionPresets';
import styles from '../../permissions/permissions.module.css';

/** What can be chosen. Screens hand it on as a whole. */
export interface PresetChoice {
  presets: readonly PermissionPreset[];
  /** Why the presets could not be loaded. */
  error: string | null;
  onRetry: () => void;
}

interface PresetSelectProps extends PresetChoice {
  /** The id of the chosen preset, or "". */
  value: string;
  onChange: (id: string) => void;
}

/** Loads a named set of rights into the switches below. */
export function PresetSelect({ presets, error, onRetry, value, onChange }: PresetSelectProps) {
  return (
    <div className={styles.preset}>
      {/* biome-ignore lint/a11y/noLabelWithoutControl: the field stands inside */}
      <label>
        Пресет:
        <NativeSelect
          data={[{ value: '', label: '—' }, ...presets.map(({ id, label }) => ({ value: id, label }))]}
          value={value}
          onChange={(event) => onChange(event.currentTarget.value)}
        />
      </label>
      <PresetsFailure error={error} onRetry={onRetry} />
    </div>
  );
}

/** Beside a choice that lacks the presets because they could not be loaded. */
export function PresetsFailure({ error, onRetry }: Omit<PresetChoice, 'presets'>) {
  if (!error) return null;
  return (
    <span className={styles.presetError} role="alert">
      Пресеты не загружены: {error}
      <Button size="xs" variant="subtle" onClick={onRetry}>
        Повторить
      </Button>
    </span>
  );
}
