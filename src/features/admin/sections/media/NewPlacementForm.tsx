/*
 * Collects a new advertising placement and sends it to the back end. The typed values live in one
 * form state, from which field() makes the props of the text inputs, while the budget stays text
 * until it is sent. Submitting checks the partner name and then runs addAdPlacement through
 * useAction, whose busy key locks the fields. Messages go through list.say, and a successful
 * creation empties the form and reloads the list it was given.
 */
import { NativeSelect, Textarea, TextInput } from '@mantine/core';
import { useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import { useUnsavedWork } from '@/lib/forms/unsavedWork';
import { readStrictAmount } from '@/lib/wire/numbers';
import { AmountInput } from '@/ui/forms/AmountInput';
import { BusyFields } from '@/ui/forms/BusyFields';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import styles from './media.module.css';
import { createAdPlacement, type NewAdPlacement } from './mediaApi';
import { AD_PLACEMENT_TYPES } from './placementWords';
import { MEDIA_DATA, type MediaList } from './useMediaList';

/** The budget as it is typed. */
type PlacementForm = Omit<NewAdPlacement, 'cost_amount'> & { cost_amount: string };

/**
 * Serves both as the first state and as the state after a successful creation. The status,
 * contact, url and utm_campaign have no input in this form, so they are sent with the values given
 * here.
 */
const EMPTY_FORM: PlacementForm = {
  placement_type: 'blogger',
  status: 'planned',
  partner_name: '',
  platform: '',
  contact: '',
  description: '',
  cost_amount: '',
  start_date: '',
  end_date: '',
  url: '',
  utm_campaign: '',
};

/**
 * AD_PLACEMENT_TYPES yields pairs of value and label. They are spread into an array to be mapped
 * into the objects that NativeSelect takes.
 */
const TYPE_OPTIONS = [...AD_PLACEMENT_TYPES].map(([value, label]) => ({ value, label }));

interface NewPlacementFormProps {
  adminToken: string;
  list: MediaList;
}

export function NewPlacementForm({ adminToken, list }: NewPlacementFormProps) {
  const [form, setForm] = useState(EMPTY_FORM);
  const { busyKey, run } = useAction(list.say);
  const busy = busyKey !== null;
  // Only a partner name or a description counts as work that could be lost. Spaces alone do not
  // count, nor does a changed type, date or budget.
  useUnsavedWork(Boolean(form.partner_name.trim() || form.description.trim()));

  // Ties one text input to the form entry of the same name. The budget does not use it, since
  // AmountInput hands over the value itself and not an event.
  const field = (name: keyof PlacementForm) => ({
    value: form[name],
    // currentTarget is taken out of the event in the parameter list, because React clears it on
    // the event once the handler ends, while the updater below may run later.
    onChange: ({ currentTarget }: { currentTarget: { value: string } }) =>
      setForm((old) => ({ ...old, [name]: currentTarget.value })),
  });
  // Runs inside run(). A rejected request stops it at the await, so what was typed stays in the
  // form and the list is not reloaded.
  const addAdPlacement = async () => {
    list.say(null);
    await createAdPlacement(adminToken, { ...form, cost_amount: readStrictAmount(form.cost_amount) });
    setForm(EMPTY_FORM);
    list.reload();
  };
  return (
    <ConsoleCard title="Новая интеграция / рекламное место">
      <form
        className={styles.form}
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page anew.
          event.preventDefault();
          // A name of spaces trims to an empty string and gets the message instead of a request.
          // The trimming serves this check alone: the name is sent as it was typed.
          if (form.partner_name.trim()) void run('add', addAdPlacement, undefined, MEDIA_DATA);
          else list.say('Укажите партнёра / площадку');
        }}
      >
        <BusyFields busy={busy}>
          <NativeSelect className={styles.long} label="Тип" data={TYPE_OPTIONS} {...field('placement_type')} />
          <TextInput className={styles.long} label="Партнёр / блогер / площадка *" {...field('partner_name')} />
          <TextInput label="Платформа" placeholder="TG, YouTube…" {...field('platform')} />
          <AmountInput
            label="Бюджет ₽"
            value={form.cost_amount}
            onChange={(cost_amount) => setForm((old) => ({ ...old, cost_amount }))}
          />
          <TextInput label="С" type="date" {...field('start_date')} />
          <TextInput label="По" type="date" {...field('end_date')} />
          <Textarea className={styles.whole} label="Описание" rows={2} {...field('description')} />
          <BusyButton className={styles.button} type="submit" busy={busy}>
            Добавить
          </BusyButton>
        </BusyFields>
      </form>
    </ConsoleCard>
  );
}
