/*
 * Joins the sections of the pickup form to one shared draft that lives in useJobForm; the
 * component itself holds no state. Sections get their values from that draft and send changes back
 * through patch, setDraft or the form's own change functions, so a change in one section is seen
 * by the others at the next render: a new sender INN, for example, reaches the earlier addresses
 * and the contact search. Saving runs from the dialog through save, which then tells the parent
 * page about results that its current view would not show.
 */
import type { Account } from '@/lib/accounts/types';
import { BLANK_PICKUP_CONTACT, BLANK_PICKUP_PLACE } from '@/lib/pickup/jobData';
import { readPlainNumber } from '@/lib/wire/numbers';
import { OptionalNumberField } from '@/ui/forms/NumberField';
import { PickupJobNumber } from '../badges';
import { EditorDialog } from '../editor/EditorDialog';
import { FieldHint, FieldRow, LabeledInput } from '../editor/fields';
import { FoldedPart } from '../FoldedPart';
import { InlineConfirmButton } from '../InlineConfirmButton';
import type { PickupCall } from '../pickupClient';
import { CustomerBillingFields } from './CustomerBillingFields';
import { DirectoryPicker } from './DirectoryPicker';
import { EditableRows } from './EditableRows';
import { type JobFormStart, withCustomer, withSenderDefaults, withSiteInstructions } from './jobDraft';
import styles from './jobEditor.module.css';
import { PackagingKindField } from './PackagingKindField';
import { PickupAddressSection } from './PickupAddressSection';
import { PickupScheduleEditor } from './PickupScheduleEditor';
import { PlaceCountField } from './PlaceCountField';
import { withPickedContact } from './placeStates';
import { SenderContactPicker } from './SenderContactPicker';
import { SenderDefaultsPanel } from './SenderDefaultsPanel';
import { SiteInstructionsChecklist } from './SiteInstructionsChecklist';
import { UnloadPlaceSection } from './UnloadPlaceSection';
import { useCustomerPickupPoints } from './useCustomerPickupPoints';
import { type JobForm, useJobForm } from './useJobForm';
import { WarehouseHoursField } from './WarehouseHoursField';

/**
 * Extends JobFormStart so that the starting point of the form (job, copyFrom, city, date) and the
 * page's callbacks come in as one flat set of props. The component takes them apart again before
 * it starts the form.
 */
interface PickupJobEditorProps extends JobFormStart {
  /**
   * Its login goes to useJobForm, and the whole account goes to the lookup of the customer's
   * pickup points.
   */
  account: Account;
  /**
   * The one way to the server for this form: saving, both directory pickers, the sender's earlier
   * addresses and the contact search all go through it. SenderDefaultsPanel lists it among its
   * load dependencies, so a parent should pass the same function from render to render, or that
   * list may load again.
   */
  call: PickupCall;
  /** The job was saved, or the form given up. */
  done: () => void;
  /** One save has made several jobs. */
  onCreatedMany: (count: number) => void;
  /** The job is on another day than the one that is being planned, where nobody would see it. */
  onSavedElsewhere: (sender: string, day: string) => void;
}

/** The dispatcher's form for one pickup: a new one, a copy of another, or one that waits for its driver. */
export function PickupJobEditor({ account, call, done, ...props }: PickupJobEditorProps) {
  // The two callbacks are taken out so that the rest is just what useJobForm starts from. A new
  // callback added to the props has to be taken out here too, or it travels into the form as part
  // of its start.
  const { onCreatedMany, onSavedElsewhere, ...start } = props;
  // With job set, an existing pickup is edited; otherwise copyFrom marks a copy, and neither of
  // them a blank new one. Where both are tested, job wins: it decides the title, replaces the head
  // for new jobs with the job number, turns off the schedule and leaves the customer field without
  // autofocus.
  const { job, copyFrom, city } = start;
  const form = useJobForm(account.login, start);
  // The day, the schedule and the site instructions stand beside data in the draft, not inside it,
  // as do the states of the two place sections. That is why their handlers go through setDraft or
  // form functions: patch takes only fields of data.
  const { data, siteInstructions, scheduleUi, day } = form.draft;
  // Use patch for plain fields of data, and setDraft where a change touches more or needs the
  // latest draft. Picking a customer, taking over earlier sender defaults and changing the
  // instructions go through helpers from jobDraft that turn the old draft into the new one, so
  // what follows from such a change is decided there and not in the markup.
  const { patch, setDraft } = form;
  // Loaded once here and handed to both the pickup address and the unloading place, so the two
  // sections work from the same customer and the same points.
  const points = useCustomerPickupPoints(account, city, data);

  // Handed to the dialog as onSave. Nothing is caught here, so a failed save rejects towards the
  // dialog and neither callback runs. It does not call done either: that goes to the dialog as
  // onClose.
  const save = async () => {
    const { count, firstDay } = await form.save(call);
    // The count goes first, so a series is reported only as a number, even when it begins on
    // another day. With a form opened for the 10th, count 3 gives onCreatedMany(3); count 1 with
    // firstDay on the 12th gives onSavedElsewhere with the sender's name and that day; count 1 on
    // the 10th gives no message, since the job is on the day in view.
    if (count > 1) onCreatedMany(count);
    else if (firstDay !== start.date) onSavedElsewhere(data.senderName, firstDay);
  };
  // Used only without a job; an existing pickup has its own title below.
  const newTitle = copyFrom ? 'Новый забор (копия)' : 'Новый забор';
  // The schedule editor may send either a finished state or a function of the old one, so its
  // handler tells the two apart and applies the function to the draft's own scheduleUi. The
  // coordinates are read from text by readPlainNumber before they enter data. A contact picked
  // from the directory is merged into the present list by withPickedContact and does not replace
  // the list.
  return (
    <EditorDialog title={job ? 'Редактировать забор' : newTitle} onClose={done} onSave={save}>
      {job ? (
        <div className={styles.number}>
          <PickupJobNumber number={job.job_number} />
        </div>
      ) : (
        <NewJobHead form={form} isCopy={copyFrom !== undefined} />
      )}
      <FieldHint>Обязательные поля отмечены *. Дополнительные сведения можно раскрыть по мере заполнения.</FieldHint>

      <FoldedPart isStep open title="Заказчик и отправитель">
        <DirectoryPicker
          label="Заказчик"
          kind="customer"
          autoFocus={!job}
          inn={data.customerInn}
          name={data.customerName}
          call={call}
          onChange={(customerInn, customerName) => setDraft((old) => withCustomer(old, { customerInn, customerName }))}
        />
        <DirectoryPicker
          label="Отправитель"
          kind="supplier"
          inn={data.senderInn}
          name={data.senderName}
          call={call}
          onChange={(senderInn, senderName) => patch({ senderInn, senderName })}
        />
      </FoldedPart>

      <FoldedPart isStep open title="Где и когда забрать">
        <LabeledInput
          label="Дата пикапа"
          type="date"
          required
          value={day}
          onChange={(text) => setDraft((old) => ({ ...old, day: text }))}
        />
        <FoldedPart title="Повторять забор по графику">
          <PickupScheduleEditor
            startDate={day}
            state={scheduleUi}
            onChange={(change) =>
              setDraft((old) => ({
                ...old,
                scheduleUi: typeof change === 'function' ? change(old.scheduleUi) : change,
              }))
            }
            disabled={job !== undefined}
          />
        </FoldedPart>
        <SenderDefaultsPanel
          senderInn={data.senderInn}
          city={city}
          call={call}
          onApply={(earlier) => setDraft((old) => withSenderDefaults(old, earlier, city))}
        />
        <PickupAddressSection
          points={points}
          data={data}
          patch={patch}
          state={form.draft.addressState}
          onChange={form.changeAddress}
          onComplete={form.completeAddress}
        />
        <WarehouseHoursField value={data.warehouseHours} onChange={(warehouseHours) => patch({ warehouseHours })} />
        <SiteInstructionsChecklist
          state={siteInstructions}
          onChange={(state) => setDraft((old) => withSiteInstructions(old, state))}
        />
        <LabeledInput
          label="Ссылка на схему проезда"
          type="url"
          value={data.directionsUrl}
          onChange={(directionsUrl) => patch({ directionsUrl })}
        />
        <FoldedPart title="Координаты точки на карте (необязательно)">
          <FieldRow>
            <LabeledInput
              label="Широта"
              type="number"
              step="any"
              value={data.latitude}
              onChange={(text) => patch({ latitude: readPlainNumber(text) })}
            />
            <LabeledInput
              label="Долгота"
              type="number"
              step="any"
              value={data.longitude}
              onChange={(text) => patch({ longitude: readPlainNumber(text) })}
            />
          </FieldRow>
        </FoldedPart>
        <h3 className={styles.heading}>Контакты</h3>
        <SenderContactPicker
          senderInn={data.senderInn}
          call={call}
          onPick={(contact) => patch({ contacts: withPickedContact(data.contacts, contact) })}
        />
        <EditableRows
          rows={data.contacts}
          onChange={(contacts) => patch({ contacts })}
          blank={BLANK_PICKUP_CONTACT}
          addText="+ Контакт"
          removeLabel="Удалить контакт"
        >
          {(contact, change) => (
            <>
              <FieldRow>
                <LabeledInput label="Контактное лицо" value={contact.name} onChange={(name) => change({ name })} />
                <LabeledInput
                  label="Телефон"
                  type="tel"
                  value={contact.phone}
                  onChange={(phone) => change({ phone })}
                />
              </FieldRow>
              <FieldRow>
                <LabeledInput
                  label="Добавочный"
                  value={contact.extension}
                  onChange={(extension) => change({ extension })}
                />
                <LabeledInput
                  label="Звонки / переписка"
                  value={contact.purpose}
                  onChange={(purpose) => change({ purpose })}
                />
              </FieldRow>
            </>
          )}
        </EditableRows>
      </FoldedPart>

      <FoldedPart isStep open title="Груз и погрузка">
        <h3 className={styles.heading}>Грузовые места</h3>
        <EditableRows
          rows={data.places}
          onChange={(places) => patch({ places })}
          blank={BLANK_PICKUP_PLACE}
          addText="+ Группа мест"
          removeLabel="Удалить группу мест"
        >
          {(place, change) => (
            <FieldRow>
              <PackagingKindField label="Упаковка" value={place.kind} onChange={(kind) => change({ kind })} />
              <PlaceCountField count={place.count} onChange={(count) => change({ count })} />
            </FieldRow>
          )}
        </EditableRows>
        <FieldRow>
          <OptionalNumberField
            label="Общий физический вес, кг"
            value={data.weightKg}
            onChange={(weightKg) => patch({ weightKg })}
          />
          <OptionalNumberField
            label="Общий физический объём, м³"
            value={data.volumeM3}
            onChange={(volumeM3) => patch({ volumeM3 })}
          />
        </FieldRow>
      </FoldedPart>

      <FoldedPart isStep open title="Место выгрузки">
        <UnloadPlaceSection points={points} state={form.draft.defaultPlaceState} onChange={form.changeUnload} />
      </FoldedPart>

      <FoldedPart isStep open={form.startsWithPapers} title="Стоимость и документы" tag="Дополнительно">
        <FieldRow>
          <LabeledInput
            label="Номер заявки"
            placeholder="Как в 1С / документах"
            value={data.zayavkaNumber}
            onChange={(zayavkaNumber) => patch({ zayavkaNumber })}
          />
          <LabeledInput
            label="№ перевозки (если известен)"
            value={data.cargoNumber}
            onChange={(cargoNumber) => patch({ cargoNumber })}
          />
        </FieldRow>
        <CustomerBillingFields data={data} patch={patch} />
        <h3 className={styles.heading}>Документы для получения груза</h3>
        <FieldHint>Счета отправителя, по которым нужно получить груз.</FieldHint>
        <EditableRows
          rows={data.documents}
          onChange={(documents) => patch({ documents })}
          blank={{ number: '', date: '' }}
          addText="+ Документ"
          removeLabel="Удалить документ"
        >
          {(document, change) => (
            <FieldRow>
              <LabeledInput
                label="Номер счёта / документа"
                value={document.number}
                onChange={(number) => change({ number })}
              />
              <LabeledInput
                label="Дата документа"
                type="date"
                value={document.date}
                onChange={(date) => change({ date })}
              />
            </FieldRow>
          )}
        </EditableRows>
      </FoldedPart>
    </EditorDialog>
  );
}

/**
 * Stands at the top of a pickup that is not saved yet, in the place where an existing one shows
 * its number. The copy warning depends on isCopy alone, while the draft status and the reset apply
 * to new and copied pickups alike.
 */
function NewJobHead({ form, isCopy }: { form: JobForm; isCopy: boolean }) {
  // The draft status is a live region, so a screen reader announces it when it changes. Starting
  // over throws away what was typed, so startOver runs only after the confirmation in place.
  return (
    <>
      <FieldHint>
        При сохранении будет присвоен уникальный номер забора (ZB-…). Номер заявки и перевозки — отдельно, по процессу
        приёмки и сплита.
      </FieldHint>
      {isCopy && (
        <p className="q-warning">
          Создаётся отдельный забор. Проверьте дату и количество оставшихся мест; исходная заявка сохранится.
        </p>
      )}
      <div className={styles.draft}>
        <p role="status">{form.draftStatus}</p>
        <InlineConfirmButton
          variant="link"
          prompt="Очистить введённые данные?"
          confirmLabel="Очистить"
          cancelLabel="Оставить"
          onConfirm={async () => form.startOver()}
        >
          Начать заново
        </InlineConfirmButton>
      </div>
    </>
  );
}
