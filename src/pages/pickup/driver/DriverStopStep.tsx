/*
 * Shows the single step the driver has to do at a stop: arrive, count places, take photos,
 * confirm, or report a problem. The step is worked out from the draft, the arrival and the planned
 * count, and then looked up in a table of components. Steps do not call each other: they change
 * the draft through update, which leads to another step on the next render, or hand a finished
 * command to send. When the step changes, focus and scroll position follow it.
 */
import { Button } from '@mantine/core';
import { IconMinus, IconNavigation, IconPlus, IconTrash } from '@tabler/icons-react';
import { type ReactNode, useEffect, useRef } from 'react';
import { pickupJobPlaceCount } from '@/lib/pickup/jobRules';
import type { PickupJob } from '@/lib/pickup/records';
import { FilePick } from '@/ui/forms/FilePick';
import { IconButton } from '@/ui/IconButton';
import { pickupPlacesText } from '../cargoRules';
import { LabeledInput, LabeledTextArea } from '../editor/fields';
import { pickupMapRouteLink } from '../mapLinks';
import type { PickupRpcRequest } from '../pickupClient';
import styles from './DriverStopStep.module.css';
import {
  arePhotosDone,
  type DriverStep,
  type DriverStopDraft,
  driverStepNow,
  MOST_PHOTOS,
  needsReason,
  readTakenPlaces,
} from './driverDraft';

interface StepProps {
  job: PickupJob;
  draft: DriverStopDraft;
  /**
   * The change receives the latest draft and returns only the fields that differ, so quick changes
   * in a row do not overwrite each other.
   */
  update: (change: (old: DriverStopDraft) => Partial<DriverStopDraft>) => void;
  /**
   * Photos are being made ready; the photo button shows this and is busy meanwhile.
   */
  isPreparing: boolean;
  addPhotos: (files: File[]) => void;
  /** A mark is on its way, with photos for a minute or more. */
  isSending: boolean;
  /** Adds which job it is about. */
  send: (command: PickupRpcRequest, title: string) => void;
}

/** The one thing to do at the stop now. */
export function DriverStopStep(props: StepProps & { hasArrived: boolean; disabled: boolean }) {
  // These two are for the frame around the step; the rest is passed on to the step as it is.
  const { hasArrived, disabled, ...step } = props;
  // The step asked for in the draft is not used directly: driverStepNow weighs it against the
  // arrival and the plan.
  const now = driverStepNow(step.draft, { hasArrived, planned: pickupJobPlaceCount(step.job.data) });
  const ref = useRef<HTMLDivElement>(null);
  // Starts with the first step, so opening the stop moves neither focus nor screen; only a later
  // change does.
  const shown = useRef(now);
  // The pressed button is gone: keyboard and screen reader go on at the new step.
  useEffect(() => {
    if (shown.current === now) return;
    // Noted before the move, so the same step is not announced twice.
    shown.current = now;
    ref.current?.focus({ preventScroll: true });
    ref.current?.scrollIntoView({ block: 'nearest' });
  }, [now]);

  // Needs the capital letter, as JSX takes a lower-case name for an HTML element. Each step is a
  // component of its own, so its refs start anew when the driver returns to it.
  const Step = STEPS[now];
  // A disabled fieldset switches off all form controls inside it in one place. The navigation
  // button is a link, which a fieldset does not affect, so the driver can still find the way.
  return (
    <div ref={ref} className={styles.step} tabIndex={-1}>
      <fieldset disabled={disabled}>
        <Step {...step} />
      </fieldset>
    </div>
  );
}

/**
 * The Record type makes the compiler ask for an entry when a new step is added. The functions
 * below can be named here already because function declarations are hoisted.
 */
const STEPS: Record<DriverStep, (props: StepProps) => ReactNode> = {
  arrive: ArriveStep,
  pickup_places: PlacesStep,
  pickup_photos: PhotosStep,
  pickup_confirm: ConfirmStep,
  problem: ProblemStep,
};

/**
 * Navigation and the arrival mark are independent: the driver can report the arrival without
 * opening the map. While the mark is being sent, the loading state keeps the button from being
 * pressed again.
 */
function ArriveStep({ job, isSending, send }: StepProps) {
  return (
    <>
      <Button
        component="a"
        size="lg"
        variant="default"
        href={pickupMapRouteLink(job.data)}
        target="_blank"
        rel="noopener noreferrer"
        leftSection={<IconNavigation size={20} stroke={1.75} />}
      >
        Открыть навигацию
      </Button>
      <Button
        size="lg"
        loading={isSending}
        data-one-press
        onClick={() => send({ action: 'arrive' }, 'Прибыл на точку')}
      >
        Прибыл на точку
      </Button>
    </>
  );
}

function PlacesStep({ job, draft, update }: StepProps) {
  // At 0 there is no plan to agree with, so the button that takes over the planned count is
  // disabled.
  const planned = pickupJobPlaceCount(job.data);
  // Null when the typed text gives no usable count. The way on to the photos is then locked, while
  // the problem step stays open.
  const taken = readTakenPlaces(draft);
  // Stored as text because the draft holds what stands in the input. From 3, minus writes "2"; at
  // 1 minus is disabled; with no readable count plus starts from 0 and writes "1".
  const take = (places: number) => update(() => ({ actual: String(places) }));
  return (
    <>
      <p className={styles.plan}>План: {pickupPlacesText(job.data)}</p>
      <Button size="lg" variant="default" disabled={planned === 0} data-one-press onClick={() => take(planned)}>
        Забрано по плану: {planned}
      </Button>
      <div className={styles.places}>
        <LabeledInput
          label="Фактически забрано мест"
          inputMode="numeric"
          value={draft.actual}
          onChange={(actual) => update(() => ({ actual }))}
        />
        <IconButton title="На одно меньше" disabled={(taken ?? 0) <= 1} onClick={() => take((taken ?? 0) - 1)}>
          <IconMinus size={24} stroke={1.75} />
        </IconButton>
        <IconButton title="На одно больше" onClick={() => take((taken ?? 0) + 1)}>
          <IconPlus size={24} stroke={1.75} />
        </IconButton>
      </div>
      <Button size="lg" disabled={taken === null} onClick={() => update(() => ({ step: 'pickup_photos' }))}>
        Далее — фото груза
      </Button>
      <Button size="lg" variant="subtle" onClick={() => update(() => ({ step: 'problem' }))}>
        Не удалось забрать
      </Button>
    </>
  );
}

function PhotosStep({ job, draft, update, isPreparing, addPhotos }: StepProps) {
  const planned = pickupJobPlaceCount(job.data);
  // Removes by position and not by content, since the same photo may be there twice: taking place
  // 0 out of a, b, a leaves b, a.
  const remove = (place: number) => update(({ photos }) => ({ photos: photos.filter((_, other) => other !== place) }));
  const nextRef = useRef<HTMLButtonElement>(null);
  const count = draft.photos.length;
  // Begins with the photos already in the draft, so coming back to this step does not scroll.
  const shownCount = useRef(count);
  useEffect(() => {
    // Each photo pushes the way on below the window.
    if (count > shownCount.current) nextRef.current?.scrollIntoView({ block: 'nearest' });
    // Follows removals too: going from 3 to 2 does not scroll, but the next photo, back to 3,
    // does.
    shownCount.current = count;
  }, [count]);
  // At the limit the button for adding photos disappears. The note becomes a required reason when
  // needsReason says so, and arePhotosDone decides with the same draft and plan whether the driver
  // may go on.
  return (
    <>
      <p>Сделайте фото груза (до {MOST_PHOTOS}). Без фото продолжить нельзя.</p>
      {count > 0 && (
        <ul className={styles.photos}>
          {draft.photos.map((photo, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the same photo may be there twice
            <li key={place}>
              <img src={photo} alt={`Фото ${place + 1}`} />
              <IconButton title="Удалить фото" data-one-press onClick={() => remove(place)}>
                <IconTrash size={20} stroke={1.75} />
              </IconButton>
            </li>
          ))}
        </ul>
      )}
      {count < MOST_PHOTOS && (
        <FilePick
          label={isPreparing ? 'Подготовка фото…' : 'Добавить фото'}
          accept="image/*"
          capture="environment"
          multiple
          busy={isPreparing}
          onPick={addPhotos}
        />
      )}
      <LabeledTextArea
        label={
          needsReason(draft, planned) ? 'Причина расхождения с планом — обязательно' : 'Комментарий (необязательно)'
        }
        value={draft.note}
        onChange={(note) => update(() => ({ note }))}
      />
      <Button
        ref={nextRef}
        size="lg"
        disabled={!arePhotosDone(draft, planned)}
        onClick={() => update(() => ({ step: 'pickup_confirm' }))}
      >
        Далее — подтверждение
      </Button>
      <Button size="lg" variant="subtle" onClick={() => update(() => ({ step: 'pickup_places' }))}>
        Назад к местам
      </Button>
    </>
  );
}

function ConfirmStep({ draft, update, isSending, send }: StepProps) {
  const { note, photos } = draft;
  // Read from the draft again, so the number on the screen is the one that is sent as
  // actual_places.
  const places = readTakenPlaces(draft);
  // Nothing is cleared here after sending. Going back to the photos only changes the step, and the
  // count, note and photos stay in the draft.
  return (
    <>
      <p className={styles.plan}>
        Забрано <b>{places}</b> мест · фото: {photos.length}
      </p>
      <Button
        size="lg"
        loading={isSending}
        data-one-press
        onClick={() => send({ action: 'complete', actual_places: places, note, photos }, 'Выполнил — груз забран')}
      >
        Подтвердить: груз забран
      </Button>
      <Button size="lg" variant="subtle" onClick={() => update(() => ({ step: 'pickup_photos' }))}>
        Назад к фото
      </Button>
    </>
  );
}

/**
 * Uses the same note as the photo step, so text typed there is already filled in here, and the
 * other way round. The command carries only the note, which must hold more than spaces; the photos
 * are named in a warning because they are not sent.
 */
function ProblemStep({ draft: { note, photos }, update, isSending, send }: StepProps) {
  return (
    <>
      {photos.length > 0 && (
        <p className="q-warning">Фото ({photos.length}) с этой отметкой не отправляются и будут удалены.</p>
      )}
      <LabeledTextArea
        label="Что помешало забрать груз?"
        value={note}
        onChange={(text) => update(() => ({ note: text }))}
      />
      <Button
        size="lg"
        disabled={!note.trim()}
        loading={isSending}
        data-one-press
        onClick={() => send({ action: 'problem', note }, 'Результат по точке сохранён')}
      >
        Зафиксировать и продолжить
      </Button>
      <Button size="lg" variant="subtle" onClick={() => update(() => ({ step: 'pickup_places' }))}>
        Вернуться к забору
      </Button>
    </>
  );
}
