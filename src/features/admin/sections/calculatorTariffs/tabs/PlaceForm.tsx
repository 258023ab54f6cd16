import { TextInput } from '@mantine/core';
import { type ReactNode, useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import { readPlainNumber } from '@/lib/wire/numbers';
import { FormError } from '@/ui/forms/FormError';
import { BusyButton } from '../../../controls/BusyButton';
import styles from '../calculatorTariffs.module.css';

const EMPTY = { code: '', name: '', lat: '', lon: '' };

/** An empty field counts as 0. What is no number goes as null, and the back end refuses it. */
const toCoordinate = (text: string): number | null => (text.trim() ? readPlainNumber(text) : 0);

interface PlaceFormProps {
  title: string;
  placeholders: typeof EMPTY;
  /** Text of the button. */
  submit: string;
  onSave: (place: { code: string; name: string; lat: number | null; lon: number | null }) => Promise<void>;
  /** Further fields. */
  children?: ReactNode;
}

/** A named spot on the map. A known code changes the spot that has it: the next one begins with an empty form. */
export function PlaceForm({ title, placeholders, submit, onSave, children }: PlaceFormProps) {
  const [typed, setTyped] = useState(EMPTY);
  const { busyKey, error, run } = useAction();
  const field = (key: keyof typeof EMPTY, label: string) => (
    <TextInput
      label={label}
      placeholder={placeholders[key]}
      autoComplete="off"
      inputMode={key === 'lat' || key === 'lon' ? 'decimal' : undefined}
      value={typed[key]}
      onChange={({ currentTarget: { value } }) => setTyped((all) => ({ ...all, [key]: value }))}
    />
  );
  return (
    <form
      className={styles.place}
      aria-label={title}
      onSubmit={(event) => {
        event.preventDefault();
        const { lat, lon, ...names } = typed;
        void run('save', async () => {
          await onSave({ ...names, lat: toCoordinate(lat), lon: toCoordinate(lon) });
          // What is typed by then belongs to the next one.
          setTyped((now) => (now === typed ? EMPTY : now));
        });
      }}
    >
      <h3>{title}</h3>
      {field('code', 'Код')}
      {field('name', 'Название')}
      {children}
      {field('lat', 'Широта')}
      {field('lon', 'Долгота')}
      <BusyButton type="submit" busy={busyKey !== null}>
        {submit}
      </BusyButton>
      <FormError>{error}</FormError>
    </form>
  );
}
