/*
 * Lets the user choose a carrier for one packing list and create or edit carriers in a dialog. The
 * choice and the directory belong to the parent; kept here are the open form and the carrier saved
 * last. A save goes to the server first, then asks for the directory again, then selects the
 * carrier through onChange, and only then closes the form. A failure at any of these steps is
 * reported through onError and shown in the form, which stays open with its texts.
 */
import { Button, NativeSelect } from '@mantine/core';
import { IconPencil, IconPlus } from '@tabler/icons-react';
import { useEffect, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAction } from '@/lib/async/useAction';
import { failureText } from '@/lib/http/errorTexts';
import { ulNumberOfId } from '@/lib/returns/ulNumbers';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { createReturnsCarrier, updateReturnsCarrier } from '../returnsClient';
import { CarrierFormDialog } from './CarrierFormDialog';
import { type CarrierForm, formatCarrierCard, NEW_CARRIER_OPTION, type ReturnsCarrier } from './carriers';
import styles from './customs.module.css';

interface CarrierPanelProps {
  auth: AuthRecord;
  /** The directory, and why it did not load. */
  carriers: readonly ReturnsCarrier[];
  loading: boolean;
  error: string | null;
  onReload: () => void;
  sheetId: string;
  carrierId: string | null;
  /**
   * May return a promise: save awaits it before it closes the form.
   */
  onChange: (carrierId: string | null) => unknown;
  onError: (message: string) => void;
}

/** Who takes the packing list: a choice from the directory, which can be added to and corrected here. */
export function CarrierPanel({ auth, sheetId, carrierId, onChange, onError, ...directory }: CarrierPanelProps) {
  const { loading, error, onReload } = directory;
  const [saved, setSaved] = useState<ReturnsCarrier | null>(null);
  const carriers = withSaved(directory.carriers, saved);
  // Undefined when nothing is chosen or the id is not in the list. The button beside the choice
  // then creates a carrier instead of editing one.
  const selected = carriers.find(({ id }) => id === carrierId);
  /** What the open form edits, none for a new carrier, and why it could not be saved. */
  const [form, setForm] = useState<{ carrier?: ReturnsCarrier; refusal?: string } | null>(null);
  const { run, busyKey } = useAction();
  // Locks the choice, the button and the dialog together, so no second save can be started from
  // here meanwhile.
  const saving = busyKey !== null;

  // Somebody else may have added to it.
  useEffect(() => onReload(), [onReload]);

  const save = (texts: CarrierForm) =>
    run('save', async () => {
      // Closed and opened for another carrier meanwhile, the form stays as it is.
      const changeForm = (next: typeof form) => setForm((open) => (open === form ? next : open));
      try {
        const { carrier } = form ?? {};
        // The form this save was started from decides: with a carrier it updates that id, without
        // one it creates a new entry.
        const answer = carrier
          ? await updateReturnsCarrier(auth, carrier.id, texts)
          : await createReturnsCarrier(auth, texts);
        // Kept before the reload is asked for, since onReload is not awaited: the new id must have
        // an option as soon as onChange selects it.
        setSaved(answer);
        onReload();
        await onChange(answer.id);
        changeForm(null);
      } catch (failure) {
        const refusal = failureText(failure, 'Ошибка сохранения перевозчика');
        onError(refusal);
        // Keeps the carrier in the form state, so that another attempt still updates the same
        // entry. The typed texts are in the dialog, which stays mounted.
        changeForm({ ...form, refusal });
      }
    });

  return (
    <section className={`q-card ${styles.panel}`} aria-label="Перевозчик">
      <div className={styles.choice}>
        <NativeSelect
          label="Перевозчик"
          disabled={loading || saving}
          value={carrierId ?? ''}
          onChange={({ currentTarget: { value } }) => {
            // The last option is a command and not a carrier: it opens an empty form and leaves
            // carrierId alone, so the choice still shows the former carrier if the form is
            // cancelled. The blank option has the value '' and is passed on as null.
            if (value === NEW_CARRIER_OPTION) setForm({});
            else void onChange(value || null);
          }}
        >
          <option value="">— выберите перевозчика —</option>
          {carriers.map(({ id, name, inn }) => (
            <option key={id} value={id}>
              {inn ? `${name} · ИНН ${inn}` : name}
            </option>
          ))}
          <option value={NEW_CARRIER_OPTION}>+ Создать нового перевозчика…</option>
        </NativeSelect>
        <Button
          variant="default"
          disabled={saving}
          leftSection={selected ? <IconPencil size={16} /> : <IconPlus size={16} />}
          onClick={() => setForm({ carrier: selected })}
        >
          {selected ? 'Редактировать' : 'Новый перевозчик'}
        </Button>
      </div>
      {error && <InlineErrorAlert message={error} onRetry={onReload} />}
      <p className={styles.card}>
        {selected
          ? formatCarrierCard(selected)
          : `УЛ ${ulNumberOfId(sheetId)}: выберите перевозчика из справочника или создайте нового.`}
      </p>
      <CarrierFormDialog
        open={form !== null}
        title={form?.carrier ? 'Карточка перевозчика' : 'Новый перевозчик'}
        initial={form?.carrier}
        saving={saving}
        error={saving ? null : (form?.refusal ?? null)}
        onClose={() => setForm(null)}
        onSave={(texts) => void save(texts)}
      />
    </section>
  );
}

/** The directory with the carrier that was just saved, before it has come back from the server. */
function withSaved(carriers: readonly ReturnsCarrier[], saved: ReturnsCarrier | null): readonly ReturnsCarrier[] {
  // With a directory of a and b, a saved c is appended. Once the reloaded directory contains c, it
  // is returned as it is, so c never gets two options with the same key.
  return !saved || carriers.some(({ id }) => id === saved.id) ? carriers : [...carriers, saved];
}
