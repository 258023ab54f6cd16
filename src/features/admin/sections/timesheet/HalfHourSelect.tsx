import { useState } from 'react';
import { roundHoursToHalf } from '@/lib/timesheet/dayCodes';

/** 0:00, 0:30 and so on, up to a whole day. */
const HALF_HOUR_OPTIONS = Array.from({ length: 49 }, (_, place) => ({
  value: (place / 2).toFixed(1),
  label: `${Math.floor(place / 2)}:${place % 2 ? '30' : '00'}`,
}));

interface HalfHourSelectProps {
  hours: number;
  disabled: boolean;
  onChoose: (value: string) => void;
}

/** The hours of a day on a phone. Hundreds of these lists are on the screen: each gets its choices when it is opened. */
export function HalfHourSelect({ hours, disabled, onChoose }: HalfHourSelectProps) {
  const [isOpened, setOpened] = useState(false);
  const value = roundHoursToHalf(String(hours));
  const open = () => setOpened(true);
  return (
    <select
      tabIndex={-1}
      aria-label="Количество часов за день"
      disabled={disabled}
      value={value}
      onPointerDown={open}
      onFocus={open}
      onChange={(event) => onChoose(event.currentTarget.value)}
    >
      {HALF_HOUR_OPTIONS.filter((option) => isOpened || option.value === value).map((option) => (
        <option key={option.value} value={option.value}>
          {option.label}
        </option>
      ))}
    </select>
  );
}
