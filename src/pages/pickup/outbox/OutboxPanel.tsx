/*
 * Shows the marks waiting on the device and lets the driver send them, refresh the server data,
 * re-aim a refused mark or delete one. The panel keeps no copy of the list: deleting and re-aiming
 * each build a complete new list and hand it to `onSave`, and the result comes back through
 * `items`. Each mark is paired with its server job by stop id, and that pairing decides both the
 * comparison text and whether re-aiming is offered. While the page or an action of the panel is
 * busy, all its action buttons are disabled.
 */
import { Button } from '@mantine/core';
import { IconTrash } from '@tabler/icons-react';
import { useAction } from '@/lib/async/useAction';
import { askUser } from '@/lib/browser/ask';
import { randomUuid } from '@/lib/browser/randomId';
import { cityLabel } from '@/lib/calculator/transportModes';
import { getDateInfo } from '@/lib/dates/format';
import type { PickupJob } from '@/lib/pickup/records';
import { PICKUP_JOB_STATUS_LABELS } from '@/lib/pickup/statuses';
import { asText } from '@/lib/wire/record';
import { FormError } from '@/ui/forms/FormError';
import { IconButton } from '@/ui/IconButton';
import { FoldedPart } from '../FoldedPart';
import styles from './OutboxPanel.module.css';
import { type PickupOutboxItem, sendingText } from './outbox';

interface OutboxPanelProps {
  items: readonly PickupOutboxItem[];
  /** On its way right now, for a minute and more over a weak link. */
  sending: PickupOutboxItem | null;
  /** As the server last told them. */
  jobs: readonly PickupJob[];
  /**
   * Work of the page itself, such as sending; the panel adds its own running action to it.
   */
  busy: boolean;
  /** The jobs may have changed since. */
  stale: boolean;
  /**
   * Takes the full list that replaces `items`, not a change to it. A rejection ends up as the
   * error text above the marks.
   */
  onSave: (items: readonly PickupOutboxItem[]) => Promise<unknown>;
  onSync: () => Promise<void>;
  onRefresh: () => Promise<void>;
}

const HINT =
  'Отправьте сохранённые отметки. При конфликте сверьте данные точки. Фото останутся на устройстве до отправки или вашего удаления.';

/** The marks that only this device has. They are sent, aimed at a newer version or deleted by the driver alone. */
export function OutboxPanel({ items, sending, jobs, stale, onSave, onSync, onRefresh, ...page }: OutboxPanelProps) {
  const { busyKey, error, run } = useAction();
  // `page` is the rest of the props, here just `busy`, so the local name can stand for both
  // sources together.
  const busy = page.busy || busyKey !== null;
  // Must stay below the hook call: the list can become empty while the panel is mounted, and React
  // needs the same hooks in every render.
  if (items.length === 0) return null;

  // Compares with the stop id in the body; `item.id` is a request id and would match no job.
  // Undefined when the loaded jobs do not include the stop.
  const jobOf = ({ body }: PickupOutboxItem) => jobs.find(({ id }) => id === body.id);
  const remove = (item: PickupOutboxItem) => {
    const question = 'Удалить локальную отметку вместе с фото? Сначала убедитесь, что результат сохранён на сервере.';
    // Compares by object identity, so `item` has to come from the `items` of this same render.
    if (askUser(question)) void run(item.id, () => onSave(items.filter((other) => other !== item)));
  };
  // Turns a refused mark into a fresh one for the job's current version: a mark made for version 4
  // while the server holds version 6 is stored with version 6, its note and photos unchanged.
  // Nothing is sent here; the mark waits for the next sync.
  const aimAtVersion = (item: PickupOutboxItem, job: PickupJob) => {
    // The question spells out address, status and version, because accepting it applies the old
    // mark to a stop that may have changed since.
    const known = `${job.data.address}, статус «${statusText(job)}», версия ${job.version}`;
    if (!askUser(`На сервере: ${known}. Применить сохранённую отметку с фото к этой версии?`)) return;
    // Leaves out the old refusal, so the mark is kept as one that has not been tried. This `error`
    // is the item's and shadows the one from `useAction`.
    const { error, status, ...mark } = item;
    // A new id makes this a new command; under the old one it could be taken for a repeat of the
    // refused command. It goes into both `id` and `requestId`, which have to be equal.
    const id = randomUuid();
    const renewed = { ...mark, id, body: { ...mark.body, requestId: id, version: job.version } };
    // Replaces the mark in its place, since marks are sent in list order and a later one of the
    // same stop may build on it.
    void run(item.id, () => onSave(items.map((other) => (other === item ? renewed : other))));
  };

  return (
    <section className={`q-card ${styles.panel}`} aria-label="Сохранённые отметки">
      <h2>Ожидают отправки: {items.length}</h2>
      <p role="status">{sending ? sendingText(sending) : HINT}</p>
      <div className={styles.buttons}>
        <Button disabled={busy} data-one-press onClick={() => void onSync()}>
          Отправить отметки
        </Button>
        <Button variant="default" disabled={busy} onClick={() => void onRefresh()}>
          Обновить данные для сверки
        </Button>
      </div>
      <FormError>{error}</FormError>
      <FoldedPart isStep title="Сохранённые отметки" open={items.some(({ status }) => status !== undefined)}>
        <ul className={styles.marks}>
          {items.map((item) => {
            const job = jobOf(item);
            // Only a version conflict can be re-aimed, only against jobs that are not stale, and
            // only while the stop is still open: a job that is picked up, partial or a problem
            // gets no button. The check of `job?.status` also tells TypeScript that `job` is
            // defined in the click handler.
            const canAim = item.status === 409 && !stale && (job?.status === 'pending' || job?.status === 'arrived');
            return (
              <li key={item.id}>
                <KeptMark item={item} job={job} />
                {canAim && (
                  <Button
                    variant="default"
                    px="xs"
                    disabled={busy}
                    data-one-press
                    onClick={() => aimAtVersion(item, job)}
                  >
                    Подтвердить новую версию для отправки
                  </Button>
                )}
                <IconButton
                  title="Удалить локальную отметку"
                  className={styles.delete}
                  disabled={busy}
                  data-one-press
                  onClick={() => remove(item)}
                >
                  <IconTrash size={20} stroke={1.75} />
                </IconButton>
              </li>
            );
          })}
        </ul>
      </FoldedPart>
    </section>
  );
}

/**
 * Puts the stored mark beside what the server says of the stop. The address comes from the job,
 * else from where the mark was made, else the stop id stands in. Body fields are untyped stored
 * values, so they are converted before they are shown.
 */
function KeptMark({ item, job }: { item: PickupOutboxItem; job: PickupJob | undefined }) {
  const { body, context, error } = item;
  const photos = readPhotos(body.photos);
  const note = asText(body.note);
  return (
    <>
      <b>{item.title}</b>
      <p>{job?.data.address || context?.address || `Точка ${body.id}`}</p>
      {context && (
        <p>
          {cityLabel(context.city)} · Дата маршрута: {getDateInfo(context.date).text}
        </p>
      )}
      <p>
        Сохранено: {asText(body.actual_places) || '—'} мест · фото: {photos.length}
      </p>
      {note && <p>{note}</p>}
      {photos.length > 0 && (
        <details>
          <summary>Просмотреть сохранённые фото</summary>
          {photos.map((photo, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the same photo may be there twice
            <img key={index} src={photo} alt={`Фото груза ${index + 1}`} />
          ))}
        </details>
      )}
      {error && <p className={styles.error}>{error}</p>}
      {job && (
        <p>
          На сервере: {statusText(job)}, версия {job.version}; заказчик: {job.data.customerName}.
        </p>
      )}
      {!job && error && <p>Выберите дату и город этой точки, затем обновите данные для сверки.</p>}
    </>
  );
}

/**
 * A status without a label is shown as it is.
 */
const statusText = ({ status }: PickupJob): string => PICKUP_JOB_STATUS_LABELS[status] ?? status;

/**
 * Gives the stored JPEG data URLs and drops every other entry; a value that is no array gives
 * none. The photo count shown is the length of this filtered list.
 */
function readPhotos(stored: unknown): string[] {
  if (!Array.isArray(stored)) return [];
  return stored.filter((photo) => typeof photo === 'string' && photo.startsWith('data:image/jpeg;base64,'));
}
