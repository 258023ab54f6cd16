/*
 * Offers common warehouse hours as presets, with free text for anything else.
 */
import { PresetOrCustomField } from '../editor/PresetOrCustomField';

/**
 * Value and label are the same text, so what the dispatcher sees is what is stored. Rewording an
 * entry means that hours saved with the old wording no longer equal any preset.
 */
const USUAL_HOURS = [
  'Пн–Пт 10:00–18:00',
  'Пн–Пт 9:00–17:00',
  'Пн–Сб 10:00–16:00',
  'Ежедневно 10:00–20:00',
  'Круглосуточно по согласованию',
  'Только по предварительной записи',
].map((hours) => ({ value: hours, label: hours }));

interface WarehouseHoursFieldProps {
  value: string;
  onChange: (text: string) => void;
}

export function WarehouseHoursField({ value, onChange }: WarehouseHoursFieldProps) {
  return (
    <PresetOrCustomField
      label="График склада отправителя: дни, часы, перерывы"
      emptyText="— Выберите график —"
      placeholder="Например: Пн–Чт 8:00–16:00, обед 12:00–13:00"
      presets={USUAL_HOURS}
      value={value}
      onChange={onChange}
    />
  );
}
