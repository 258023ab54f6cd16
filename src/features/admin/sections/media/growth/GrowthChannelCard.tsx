/*
 * Shows one channel with a form for its address, readiness status and notes. The saved channel is
 * turned into a draft and handed to the draft editor; the fields show the editor's draft and
 * report each change back to it. The head is drawn from the saved channel instead, so typing does
 * not alter its status or link. The same two sources, saved and draft, are given to the form as
 * pairs for comparing versions.
 */
import { NativeSelect, Textarea, TextInput } from '@mantine/core';
import { IconArrowUpRight, IconBrandTelegram, IconBrandVk, IconBrandYoutube, IconWorld } from '@tabler/icons-react';
import { safeExternalUrl } from '@/lib/download/storedFile';
import { DraftForm } from './draftParts';
import styles from './GrowthChannels.module.css';
import { channelDraft, type DraftStore, type GrowthChannelDraft, useDraftEditor } from './growthDrafts';
import { channelStatusLook, GROWTH_CHANNEL_STATUSES, type GrowthChannel } from './growthModel';

export interface GrowthChannelCardProps extends DraftStore<GrowthChannelDraft> {
  channel: GrowthChannel;
  readOnly: boolean;
  /** Something of the programme is being saved. */
  mutationPending: boolean;
  onSave: (draft: GrowthChannelDraft) => Promise<void>;
}

export function GrowthChannelCard({ channel, readOnly, mutationPending, ...saving }: GrowthChannelCardProps) {
  // What is left in `saving` is the draft store and `onSave`, so the editor gets both without the
  // card touching them.
  const editor = useDraftEditor(channelDraft(channel), {
    ...saving,
    // An empty address is no fault, because a channel may be listed before it has one. Any other
    // text must be accepted by the same check that decides whether the head shows a link.
    faultOf: ({ url }) => (url && !safeExternalUrl(url) ? 'Укажите полный адрес с https:// или http://' : null),
    failureText: 'Не удалось сохранить канал',
  });
  // The fields are locked while anything of the programme is being saved, but only this card's own
  // saving makes its form look busy.
  const { shown, isSaving, edit } = editor;
  return (
    <section className={`q-card ${styles.card}`} aria-label={channel.name}>
      <ChannelHead channel={channel} />
      <p className={styles.description}>{channel.description}</p>
      <DraftForm
        editor={editor}
        locked={readOnly || mutationPending || isSaving}
        busy={isSaving}
        discardText="Отменить"
        savedAt={channel.updated_at}
        versions={[
          {
            label: 'Статус',
            server: channelStatusLook(channel.status).label,
            draft: channelStatusLook(shown.status).label,
          },
          { label: 'Адрес', server: channel.url, draft: shown.url },
          { label: 'Заметки', server: channel.notes, draft: shown.notes },
        ]}
      >
        <TextInput
          type="url"
          label="Адрес канала"
          placeholder="https://…"
          maxLength={2000}
          value={shown.url}
          onChange={(event) => edit({ url: event.currentTarget.value })}
        />
        <NativeSelect
          label="Статус готовности"
          value={shown.status}
          data={[...GROWTH_CHANNEL_STATUSES].map(([value, { label }]) => ({ value, label }))}
          onChange={(event) => edit({ status: event.currentTarget.value })}
        />
        <Textarea
          label="Заметки"
          placeholder="Владелец, доступы и следующий шаг. Не сохраняйте токены и пароли."
          rows={3}
          maxLength={10_000}
          value={shown.notes}
          onChange={(event) => edit({ notes: event.currentTarget.value })}
        />
      </DraftForm>
    </section>
  );
}

function ChannelHead({ channel: { id, name, status, url } }: { channel: GrowthChannel }) {
  const Icon = channelIcon(id.toLowerCase());
  const { label, color } = channelStatusLook(status);
  // An address that the check turns down leaves the head without a link.
  const address = safeExternalUrl(url);
  return (
    <div className={styles.head}>
      <span className={styles.icon} data-channel={id}>
        <Icon size={20} stroke={1.75} aria-hidden="true" />
      </span>
      <div>
        <h3>{name}</h3>
        <p style={{ color }}>{label}</p>
      </div>
      {address && (
        <a href={address} target="_blank" rel="noopener noreferrer" aria-label={`Открыть ${name}`} title="Открыть">
          <IconArrowUpRight size={20} stroke={1.75} />
        </a>
      )}
    </div>
  );
}

/**
 * Expects an id in lower case, since the comparisons are case-sensitive. The first match wins:
 * "youtube-vk" gets the YouTube icon. "tg" has to be the whole id, so "tg-news" matches nothing
 * and gets the globe.
 */
function channelIcon(id: string) {
  if (id.includes('telegram') || id === 'tg') return IconBrandTelegram;
  if (id.includes('youtube')) return IconBrandYoutube;
  return id.includes('vk') ? IconBrandVk : IconWorld;
}
