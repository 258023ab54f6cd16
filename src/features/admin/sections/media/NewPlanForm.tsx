/*
 * Adds a publication to the content plan. One plan object holds the whole form; change() merges
 * partial updates into it, and both field() and the channel buttons go through change().
 * Submitting requires a title, then addPlan creates the record, clears the texts that belong to
 * it, reloads the list and hands the new id to onCreated. Messages are shown through list.say, and
 * the fields are locked while useAction reports a busy key.
 */
import { Textarea, TextInput } from '@mantine/core';
import { useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import { useUnsavedWork } from '@/lib/forms/unsavedWork';
import { toggled } from '@/lib/lists/toggled';
import { BusyFields } from '@/ui/forms/BusyFields';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import styles from './MediaPlan.module.css';
import form from './media.module.css';
import { createContentPlan, type NewContentPlan } from './mediaApi';
import { MEDIA_CHANNELS } from './mediaChannels';
import type { RecordId } from './mediaRequest';
import { MEDIA_DATA, type MediaList } from './useMediaList';

/**
 * A function and not a constant, so that the date is worked out when a form is mounted, not when
 * the module loads. The date is that of UTC: at 01:30 on 2 March in Moscow it is 22:30 on 1 March
 * in UTC, and slice(0, 10) gives the first of March.
 */
const newPlan = (): NewContentPlan => ({
  // The back end counts its days by Greenwich too.
  planned_date: new Date().toISOString().slice(0, 10),
  title: '',
  brief: '',
  target_keywords: 'перевозка москва калининград, логистика B2B',
  channels: ['site', 'telegram', 'email'],
});

interface NewPlanFormProps {
  adminToken: string;
  list: MediaList;
  onCreated: (id: RecordId) => void;
}

export function NewPlanForm({ adminToken, list, onCreated }: NewPlanFormProps) {
  // newPlan is passed uncalled, so React calls it for the first render only.
  const [plan, setPlan] = useState(newPlan);
  const { busyKey, run } = useAction(list.say);
  const busy = busyKey !== null;
  // The date, the keywords and the channels come filled in, so only the title and the brief tell
  // whether somebody has begun to write.
  useUnsavedWork(Boolean(plan.title.trim() || plan.brief.trim()));

  // Merges into the latest state, so two changes in quick succession do not overwrite each other.
  const change = (fields: Partial<NewContentPlan>) => setPlan((old) => ({ ...old, ...fields }));
  // Channels are left out of the names because they are an array, which a text input cannot hold.
  const field = (name: Exclude<keyof NewContentPlan, 'channels'>) => ({
    value: plan[name],
    onChange: ({ currentTarget }: { currentTarget: { value: string } }) => change({ [name]: currentTarget.value }),
  });
  // The order matters: the form is cleared and the list reloaded only after the back end has
  // returned an id. If the creation fails, the typed texts remain and onCreated is not called.
  const addPlan = async () => {
    list.say(null);
    const id = await createContentPlan(adminToken, plan);
    // The date, keywords and channels stay as they are, ready for the next publication.
    change({ title: '', brief: '' });
    list.reload();
    onCreated(id);
  };
  return (
    <ConsoleCard title="Новая публикация">
      <form
        className={form.form}
        onSubmit={(event) => {
          event.preventDefault();
          // A title of spaces only is refused here, before any request. The promise is dropped on
          // purpose, since a submit handler has nothing to wait for.
          if (plan.title.trim()) void run('add', addPlan, undefined, MEDIA_DATA);
          else list.say('Укажите тему материала');
        }}
      >
        <BusyFields busy={busy}>
          <TextInput className={form.whole} label="Дата" type="date" {...field('planned_date')} />
          <TextInput
            className={form.whole}
            label="Тема"
            placeholder="Перевозка 500 кг MOW–KGD: паром vs авто"
            {...field('title')}
          />
          <Textarea
            className={form.whole}
            label="Описание / brief для GPT"
            placeholder="Угол статьи, ЦА, что подчеркнуть…"
            rows={3}
            {...field('brief')}
          />
          <TextInput className={form.whole} label="Ключевые слова" {...field('target_keywords')} />
          <fieldset className={`${form.whole} ${styles.channels}`}>
            <legend>Каналы публикации</legend>
            {MEDIA_CHANNELS.map(({ id, label, hint }) => (
              <button
                key={id}
                type="button"
                title={hint}
                aria-pressed={plan.channels.includes(id)}
                onClick={() => change({ channels: [...toggled(plan.channels, id)] })}
              >
                {label}
              </button>
            ))}
          </fieldset>
          <BusyButton className={form.button} type="submit" busy={busy}>
            Добавить в медиаплан
          </BusyButton>
        </BusyFields>
      </form>
    </ConsoleCard>
  );
}
