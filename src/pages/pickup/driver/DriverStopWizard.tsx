/*
 * Shows one stop and takes the driver through the work there. The outer component derives the
 * draft key and starts the inner one afresh for each stop; the inner one holds the draft and hands
 * `update`, `addPhotos` and `send` down to `DriverStopStep`. A mark goes out through `act` with
 * the version of the job, and one that ends the stop clears the draft once it is accepted. Until
 * the stored draft has been read there is just a spinner, and a draft that is outdated against the
 * job locks the step until the driver confirms.
 */
import { Button } from '@mantine/core';
import { IconPhone } from '@tabler/icons-react';
import { useEffect, useRef } from 'react';
import { useAction } from '@/lib/async/useAction';
import { askUser } from '@/lib/browser/ask';
import { randomUuid } from '@/lib/browser/randomId';
import { getDateInfo } from '@/lib/dates/format';
import { compressPhotoToDataUrl } from '@/lib/files/compressPhoto';
import { jobWindowText } from '@/lib/pickup/jobRules';
import type { PickupJob } from '@/lib/pickup/records';
import { CallLink } from '@/ui/CallLink';
import { FormError } from '@/ui/forms/FormError';
import { Spinner } from '@/ui/Spinner';
import { PickupJobNumber } from '../badges';
import { pickupPlacesText } from '../cargoRules';
import { FoldedPart } from '../FoldedPart';
import { volumeText, weightText } from '../job/PickupJobSummary';
import type { PickupRpcRequest } from '../pickupClient';
import type { PickupAct } from '../pickupContext';
import { DriverStopStep } from './DriverStopStep';
import styles from './DriverStopWizard.module.css';
import {
  driverDraftKey,
  initialDriverDraft,
  isDriverDraftOutdated,
  isDriverStopDraftDirty,
  MOST_PHOTOS,
  needsDriverReview,
  stateSeen,
} from './driverDraft';
import { StopNotes } from './StopNotes';
import { useDriverStopDraft } from './useDriverStopDraft';

interface DriverStopWizardProps {
  login: string;
  /** The current stop as the server has it, without the marks that wait on the device. */
  job: PickupJob;
  /** The driver has marked the arrival, and it waits on the device (`findQueuedArriveMark`). */
  isArrivalKept: boolean;
  /** Place among the stops of the route, from 0. */
  index: number;
  total: number;
  busy: boolean;
  /** A mark of this stop is on its way, maybe from before the driver left the page. */
  isSending: boolean;
  /**
   * What it resolves to decides over the draft: after false the input is kept for another try.
   */
  act: PickupAct;
  /** For what is to be said when the stop is done and its wizard closed. */
  showError: (message: string) => void;
  /** The stop holds input that is not sent yet: nobody should leave it without a word. */
  onDraftChange: (hasInput: boolean) => void;
}

/** The work at one stop, a step at a time. What the driver enters stays on the device until it is sent. */
export function DriverStopWizard({ login, ...stop }: DriverStopWizardProps) {
  const draftKey = driverDraftKey(login, stop.job.id);
  // Nothing of one stop may show at the next.
  return <StopWizard key={draftKey} draftKey={draftKey} {...stop} />;
}

/**
 * Counts on `draftKey` and `job` belonging to the same stop for as long as it is mounted, which
 * the `key` set above ensures. Without that, busy state and errors would carry over to the next
 * stop.
 */
function StopWizard(props: Omit<DriverStopWizardProps, 'login'> & { draftKey: string }) {
  const { draftKey, job, isArrivalKept, index, total, busy, isSending, act, showError, onDraftChange } = props;
  const stored = useDriverStopDraft(draftKey, initialDriverDraft(job));
  const { draft, ready, saving, storageError, update, noteSending, clear } = stored;
  const { busyKey, error, run } = useAction();
  const hasInput = isDriverStopDraftDirty(draft);
  const isOutdated = isDriverDraftOutdated(draft, job);
  // `busy` comes from the page and `busyKey` from the wizard's own actions; either one locks the
  // inputs.
  const isBlocked = busy || busyKey !== null;

  // Photos that are still being compressed are not in the draft yet. Without the second condition
  // a driver with no other input could leave in that moment without being asked.
  const isUnfinished = hasInput || busyKey === 'photos';
  useEffect(() => {
    onDraftChange(isUnfinished);
    // Also runs before each new value is reported, so the parent hears false and then true when
    // input begins.
    return () => onDraftChange(false);
  }, [isUnfinished, onDraftChange]);

  // Takes all the chosen photos or none: one that cannot be compressed rejects the whole
  // `Promise.all`, and the draft is left as it was.
  const addPhotos = (files: File[]) =>
    run('photos', async () => {
      // Checked before the costly compression: 2 held and 2 chosen make 4, which is refused at a
      // limit of 3.
      if (draft.photos.length + files.length > MOST_PHOTOS) throw new Error(`Можно приложить до ${MOST_PHOTOS} фото`);
      const added = await Promise.all(files.map(compressPhotoToDataUrl));
      // Adds to the photos that `update` hands in, not to those of the render in which the
      // compression began.
      update(({ photos }) => ({ photos: [...photos, ...added] }));
    });

  const send = (command: PickupRpcRequest, title: string) =>
    run('send', async () => {
      // An arrival leaves the stop open, so it notes no request id in the draft and does not clear
      // it.
      const endsStop = command.action !== 'arrive';
      // An id noted by an attempt whose outcome was not learned is used again, so the repeat goes
      // out as the same request. An arrival draws a new id each time.
      const requestId = (endsStop && draft.sentAs) || randomUuid();
      // Has to come before `act`: if the page is closed while the mark is under way, the id must
      // already be noted.
      if (endsStop) noteSending(requestId);
      // The three fields stand after the spread, so they win over the same fields in the command.
      const isDone = await act({ ...command, id: job.id, version: job.version, requestId }, title, true);
      if (!endsStop) return;
      // The attempt has come to a known end, so its id is dropped and the next press draws a new
      // one.
      if (!isDone) return noteSending(undefined);
      // The mark is through by now, so a failed clean-up must not look like a failed send. It goes
      // to `showError`, not to `run`, whose error would show inside the wizard.
      await clear().catch(() => showError('Отметка отправлена, но старый черновик не удалось удалить с устройства.'));
    });

  const deleteDraft = () => {
    if (!askUser('Удалить введённые места, комментарий и фотографии этой точки?')) return;
    void run('delete', () =>
      clear().catch(() => {
        // Here the wizard stays open, so the failure is thrown to `run` and shown below the step.
        throw new Error('Не удалось удалить черновик. Попробуйте ещё раз.');
      }),
    );
  };

  // Stands after all the hooks, which React needs in the same order on each render. Showing the
  // step earlier would let the driver type into a draft that the stored one is about to replace.
  if (!ready) return <Spinner height="small" label="Восстанавливаем черновик точки…" />;
  return (
    <section className={`q-card ${styles.wizard}`} aria-label={`Точка ${index + 1} из ${total}`}>
      <StopHead job={job} place={`Точка ${index + 1} из ${total}`} />
      {needsDriverReview(draft) && (
        <p className={styles.warning}>
          Старый черновик: проверьте дату и данные перед отправкой. Фото сохранены; удаление доступно только по вашему
          подтверждению.
        </p>
      )}
      <StopContacts job={job} />
      <StopCargo job={job} />
      <StopNotes data={job.data} />
      {isOutdated && <OutdatedNotice disabled={isBlocked} onChecked={() => update(() => stateSeen(job))} />}
      <DriverStopStep
        job={job}
        draft={draft}
        hasArrived={job.status === 'arrived' || isArrivalKept}
        disabled={isBlocked || isOutdated}
        isPreparing={busyKey === 'photos'}
        isSending={isSending || busyKey === 'send'}
        update={update}
        addPhotos={addPhotos}
        send={send}
      />
      <FormError>{error}</FormError>
      <FormError>{storageError || null}</FormError>
      {hasInput && (
        <div className={styles.draft}>
          {!storageError && <p>{saving ? 'Сохраняем черновик…' : 'Черновик сохранён на этом устройстве'}</p>}
          <Button variant="subtle" color="gray" disabled={isBlocked} data-one-press onClick={deleteDraft}>
            Удалить черновик
          </Button>
        </div>
      )}
    </section>
  );
}

/** Stands where the driver works, for nothing goes on without it. */
function OutdatedNotice({ disabled, onChecked }: { disabled: boolean; onChecked: () => void }) {
  const ref = useRef<HTMLDivElement>(null);
  // Runs on mount and again when `disabled` changes. With 'nearest' the page does not move if the
  // notice is already in view.
  useEffect(() => {
    // Behind a changed route that is to be confirmed first, there is nothing to see yet.
    if (!disabled) ref.current?.scrollIntoView({ block: 'nearest' });
  }, [disabled]);
  return (
    <div ref={ref} className={styles.warning} role="alert">
      <p>Диспетчер обновил точку. Ваш ввод сохранён. Проверьте адрес, груз и документы перед отправкой.</p>
      <Button px="xs" disabled={disabled} data-one-press onClick={onChecked}>
        Проверил изменения — продолжить
      </Button>
    </div>
  );
}

function StopHead({ job, place }: { job: PickupJob; place: string }) {
  const { senderName, customerName, address } = job.data;
  return (
    <header className={styles.head}>
      <PickupJobNumber number={job.job_number} />
      <p>
        {place} · {jobWindowText(job)}
      </p>
      <h2>{senderName}</h2>
      <p>Заказчик: {customerName || 'Нет данных'}</p>
      <address>{address}</address>
    </header>
  );
}

function StopContacts({ job }: { job: PickupJob }) {
  // A contact whose phone is blank cannot be called and is left out; if none remains, the block
  // goes too.
  const contacts = job.data.contacts.filter(({ phone }) => phone.trim());
  if (contacts.length === 0) return null;
  return (
    <div className={styles.contacts}>
      {contacts.map(({ name, phone, extension }) => (
        <CallLink key={`${name} ${phone} ${extension}`} phone={phone}>
          <IconPhone size={20} stroke={1.75} aria-hidden="true" />
          <span>
            Позвонить: {name || 'отправитель'}
            {extension && ` · доб. ${extension}`}
            <small>{phone}</small>
          </span>
        </CallLink>
      ))}
    </div>
  );
}

function StopCargo({ job }: { job: PickupJob }) {
  // Empty warehouse hours give way to the time window of the job. A document with an empty date
  // loses the « от » as well, leaving just «Счёт» and the number.
  const { weightKg, volumeM3, warehouseHours, documents, requirements } = job.data;
  return (
    <FoldedPart title="Груз и документы">
      <p>{`${pickupPlacesText(job.data)} · ${weightText(weightKg)} · ${volumeText(volumeM3)}`}</p>
      <p>Склад: {warehouseHours || jobWindowText(job)}</p>
      {documents.map(({ number, date }) => (
        <p key={`${number} ${date}`}>{`Счёт ${number}${date && ` от ${getDateInfo(date).text}`}`}</p>
      ))}
      {requirements && <p className={styles.text}>{requirements}</p>}
    </FoldedPart>
  );
}
