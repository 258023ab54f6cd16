/*
 * Edits the list of places in an order, each with its dimensions, weight, volume and the wish for
 * a box. The list and the chosen presets belong to the parent: every edit builds new values and
 * hands them up through the two callbacks. Presets are tied to places by position alone, so adding
 * or removing a place has to update both. A row reports its changes without knowing its index,
 * which the editor adds.
 */
import { Button } from '@mantine/core';
import { IconPlus } from '@tabler/icons-react';
import {
  type ActivePresets,
  BOX_PRESETS,
  type BoxPreset,
  type BoxSizeKey,
  boxPreset,
  type CalcPlace,
  placeFromBoxPreset,
  volumeM3FromDims,
} from '@/lib/calculator/boxes';
import { boxFor, hasSize } from '@/lib/orders/orderedBox';
import { NumberField } from '../forms/NumberField';
import { SwitchRow } from '../forms/SwitchRow';
import styles from './CalcPlacesEditor.module.css';

interface CalcPlacesEditorProps {
  places: CalcPlace[];
  /**
   * Gets the whole new list, not the changed place.
   */
  onChange: (places: CalcPlace[]) => void;
  /**
   * Keyed by the position in `places`, counted from 0. A position without an entry shows no size
   * as pressed.
   */
  activePresetIdx: ActivePresets;
  onPresetIdxChange: (presets: ActivePresets) => void;
  /**
   * Should match `defaultNewPreset`, since adding a place uses one for its values and the other
   * for the pressed button.
   */
  defaultNewPlace?: CalcPlace;
  defaultNewPreset?: BoxSizeKey;
}

/** Slightly larger than its dimensions say. */
const NEW_PLACE: CalcPlace = { ...placeFromBoxPreset(boxPreset('M')), volumeM3: 0.1 };

export function CalcPlacesEditor(props: CalcPlacesEditorProps) {
  const { places, onChange, activePresetIdx, onPresetIdxChange } = props;
  const { defaultNewPlace = NEW_PLACE, defaultNewPreset = 'M' } = props;

  const replace = (index: number, place: CalcPlace) =>
    onChange(places.map((kept, position) => (position === index ? place : kept)));
  // Both callbacks work from the same `index` of the old list, so the presets are shifted to fit
  // the places as they stand after the removal.
  const remove = (index: number) => {
    onChange(places.filter((_place, position) => position !== index));
    onPresetIdxChange(presetsWithout(activePresetIdx, index));
  };
  const add = () => {
    onChange([...places, defaultNewPlace]);
    // `places` is still the old list here, so its length is the position of the new place: with
    // two places the preset goes to key 2.
    onPresetIdxChange({ ...activePresetIdx, [places.length]: defaultNewPreset });
  };

  return (
    <div className={styles.places}>
      {places.map((place, index) => (
        <PlaceFields
          // biome-ignore lint/suspicious/noArrayIndexKey: a place is known by its position alone
          key={index}
          number={index + 1}
          place={place}
          preset={activePresetIdx[index]}
          onChange={(changed) => replace(index, changed)}
          onPreset={(preset) => {
            // The preset is noted along with the new values, otherwise the button of the former
            // size would stay pressed.
            onPresetIdxChange({ ...activePresetIdx, [index]: preset.label });
            replace(index, placeFromBoxPreset(preset, place));
          }}
          onRemove={places.length > 1 ? () => remove(index) : undefined}
        />
      ))}
      <Button
        className={styles.add}
        variant="default"
        leftSection={<IconPlus size={16} stroke={2} aria-hidden="true" />}
        onClick={add}
      >
        Добавить место
      </Button>
    </div>
  );
}

/** The places behind the removed one move up, and their presets with them. */
function presetsWithout(presets: ActivePresets, removed: number): ActivePresets {
  const kept = Object.entries(presets).filter(([position]) => Number(position) !== removed);
  // With presets at 0, 1 and 2 and place 1 removed, the entry at 0 stays and the one at 2 moves to
  // 1. Object keys are strings, hence the conversion before comparing.
  return Object.fromEntries(kept.map(([key, preset]) => [Number(key) > removed ? Number(key) - 1 : key, preset]));
}

interface PlaceFieldsProps {
  /**
   * Counted from 1, for display.
   */
  number: number;
  place: CalcPlace;
  preset?: BoxSizeKey;
  onChange: (place: CalcPlace) => void;
  onPreset: (preset: BoxPreset) => void;
  /**
   * Left out for a sole place, which hides the remove button, so the list cannot be emptied here.
   */
  onRemove?: () => void;
}

function PlaceFields({ number, place, preset, onChange, onPreset, onRemove }: PlaceFieldsProps) {
  // Takes the one dimension that changed and derives the volume from all three. The volume field
  // has no handler of its own, so typing reaches it through the dimensions.
  const resize = (size: Partial<Pick<CalcPlace, 'lengthCm' | 'widthCm' | 'heightCm'>>) => {
    const resized = { ...place, ...size };
    const { lengthCm, widthCm, heightCm } = resized;
    // While one of them is typed anew, the volume before stands for it.
    const kept = lengthCm || widthCm || heightCm ? place.volumeM3 : 0;
    // A volume of zero gives way to the kept one. If clearing the width yields zero, a volume of
    // 0.024 stays; once length and height are empty too, it becomes 0.
    onChange({ ...resized, volumeM3: volumeM3FromDims(lengthCm, widthCm, heightCm) || kept });
  };
  return (
    <fieldset className={styles.place} aria-label={`Место ${number}`}>
      <div className={styles.head}>
        <span className={styles.number}>Место {number}</span>
        {onRemove && (
          <button type="button" className={styles.remove} data-one-press onClick={onRemove}>
            Удалить
          </button>
        )}
      </div>
      <div className={styles.sizes}>
        {BOX_PRESETS.map((size) => (
          <button
            key={size.label}
            type="button"
            className={styles.size}
            aria-pressed={size.label === preset}
            title={`${size.lengthCm} × ${size.widthCm} × ${size.heightCm} см, ${size.weightKg} кг`}
            onClick={() => onPreset(size)}
          >
            {size.label}
            <small className={styles.weight} aria-hidden="true">
              {size.weightKg} кг
            </small>
          </button>
        ))}
      </div>
      <div className={styles.measures}>
        <NumberField label="Длина, см" value={place.lengthCm} onChange={(lengthCm) => resize({ lengthCm })} />
        <NumberField label="Ширина, см" value={place.widthCm} onChange={(widthCm) => resize({ widthCm })} />
        <NumberField label="Высота, см" value={place.heightCm} onChange={(heightCm) => resize({ heightCm })} />
        <NumberField label="Вес, кг" value={place.weightKg} onChange={(weightKg) => onChange({ ...place, weightKg })} />
        <NumberField label="Объём, м³" value={place.volumeM3} />
      </div>
      <SwitchRow
        label="Требуется коробка"
        note={place.boxRequired ? boxText(place) : ''}
        checked={place.boxRequired}
        onToggle={() => onChange({ ...place, boxRequired: !place.boxRequired })}
      />
    </fieldset>
  );
}

/**
 * Missing dimensions are reported first, so an empty answer from `boxFor` can be read as no box
 * being large enough.
 */
function boxText(place: CalcPlace): string {
  if (!hasSize(place)) return 'Укажите размеры места';
  const size = boxFor(place);
  return size ? `Размер ${size}` : 'Не поместится ни в одну коробку, поедет без неё';
}
