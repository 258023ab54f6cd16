/*
 * Looks up the expected arrival of a vessel by its number. What is typed and what was last asked
 * are kept apart, so that typing alone starts no request; submitting copies the digits over, and
 * the change of `asked` makes `useLatestLoad` ask again.
 */
import { Button, TextInput } from '@mantine/core';
import { type FormEvent, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { formatDateTime } from '@/lib/dates/format';
import { fetchVesselEta } from '@/lib/documents/vesselEta';
import styles from './profile.module.css';
import { ViewFrame } from './ViewFrame';
import type { ProfileViewProps } from './viewTypes';

/** When a vessel arrives, by its radio number. */
export function AisView({ title, mmsi = '', onBack }: Pick<ProfileViewProps, 'title' | 'mmsi' | 'onBack'>) {
  const [typed, setTyped] = useState(mmsi);
  // A number given by the opener is asked for at once, without a press of the button.
  const [asked, setAsked] = useState(() => digitsOf(mmsi));
  const { data: eta, loading, reload } = useLatestLoad(asked ? () => fetchVesselEta(asked) : null, [asked]);
  const number = digitsOf(typed);

  const submit = (event: FormEvent) => {
    event.preventDefault();
    // Setting the same number again would change no state and so load nothing; a repeated question
    // needs `reload`.
    if (number === asked) reload();
    else setAsked(number);
  };
  const outcome = eta ? `Ожидается ${formatDateTime(eta)}` : 'Время прибытия сейчас неизвестно. Попробуйте позже.';
  return (
    <ViewFrame title={title} onBack={onBack}>
      <form className={`q-card ${styles.form}`} onSubmit={submit}>
        <TextInput
          label="MMSI судна"
          description="Девять цифр"
          inputMode="numeric"
          value={typed}
          onChange={(event) => setTyped(event.currentTarget.value)}
        />
        <Button type="submit" loading={loading} disabled={number.length !== 9}>
          Узнать
        </Button>
        <p role="status">{asked && !loading && outcome}</p>
      </form>
    </ViewFrame>
  );
}

function digitsOf(text: string): string {
  // Spaces and dashes may be typed: '273 123-456' becomes '273123456', whose nine digits enable
  // the button.
  return text.replace(/\D/g, '');
}
