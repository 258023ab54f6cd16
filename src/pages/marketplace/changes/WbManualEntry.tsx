/*
 * A form that posts one returned box as a record without a barcode. All inputs share a single
 * entry object of strings, and each change replaces it with a new object. Saving works on the
 * entry as it stood at submit, sends it under the key 'save', and only after the post succeeds
 * clears the form, forgets the kept lines and reloads. A failed post therefore leaves the typed
 * text in place.
 */
import { Button, TextInput } from '@mantine/core';
import { type FormEvent, useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import { readStrictAmount } from '@/lib/wire/numbers';
import { AmountInput } from '@/ui/forms/AmountInput';
import { CollapsibleBlock } from '../CollapsibleBlock';
import styles from '../marketplace.module.css';
import type { WbSection } from '../useWbSection';
import { postWbJson } from '../wbClient';

/**
 * The keys are also the field names of the request body. This very object is put back after a
 * save.
 */
const EMPTY = { boxId: '', cargoNumber: '', description: '', documentNumber: '', documentDate: '', amountRub: '' };

/**
 * The amount is missing here because it has an input of its own and is converted before sending.
 */
const FIELDS: readonly (readonly [keyof typeof EMPTY, string])[] = [
  ['boxId', 'ID короба*'],
  ['cargoNumber', 'Номер груза'],
  ['description', 'Описание'],
  ['documentNumber', 'Номер документа'],
  ['documentDate', 'Дата документа'],
];

/** A returned box that has no barcode, typed in by hand. */
export function WbManualEntry({ section: { auth, report, lines, reload } }: { section: WbSection }) {
  const [entry, setEntry] = useState(EMPTY);
  const { busyKey, run } = useAction(report);
  const saveWbManualReturned = (event: FormEvent) => {
    event.preventDefault();
    // The amount is split off since the other fields go out as typed, while a blank amount is left
    // out of the body altogether.
    const { amountRub, ...texts } = entry;
    report(null);
    // The amount is read inside the action, before the post: if reading it throws, nothing is sent
    // and the form stays filled.
    void run('save', async () => {
      const amount = amountRub.trim() ? { amountRub: readStrictAmount(amountRub) } : {};
      await postWbJson(auth, 'returned/manual', { ...texts, ...amount, hasShk: false }, 'Ошибка сохранения');
      // Whoever has begun the next box meanwhile keeps it.
      setEntry((typed) => (typed === entry ? EMPTY : typed));
      // Any kept group may have gained this box, so the lines go before the table is asked for
      // again.
      lines.forgetAll('returned');
      reload();
    });
  };
  return (
    <CollapsibleBlock title="Ручной ввод (грузы без ШК)">
      <form className={styles.filters} onSubmit={saveWbManualReturned}>
        {FIELDS.map(([name, label]) => (
          <TextInput
            key={name}
            label={label}
            type={name === 'documentDate' ? 'date' : 'text'}
            value={entry[name]}
            onChange={(event) => setEntry({ ...entry, [name]: event.currentTarget.value })}
          />
        ))}
        <AmountInput
          label="Стоимость"
          value={entry.amountRub}
          onChange={(amountRub) => setEntry({ ...entry, amountRub })}
        />
        <Button type="submit" disabled={busyKey !== null}>
          Сохранить запись
        </Button>
      </form>
    </CollapsibleBlock>
  );
}
