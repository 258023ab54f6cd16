/*
 * Edits the cargo of an order, either as places with sizes or as rows taken from an attached
 * workbook, with one switch between the two. The cargo state belongs to the parent and is changed
 * by functions of its old value; reading, translating and making places is left to
 * `useOrderImports`, which writes through the same callback. Rows belong to the file and the
 * settings they were made from, so a change to either clears them.
 */
import { Button, NativeSelect, TextInput } from '@mantine/core';
import { boxPreset, placeFromBoxPreset } from '@/lib/calculator/boxes';
import type { ChargeableSummary } from '@/lib/calculator/chargeableWeight';
import type { Direction } from '@/lib/calculator/transportModes';
import type { OrderAuthScope } from '@/lib/orders/orderApi';
import { Card } from '@/ui/Card';
import { CalcPlacesEditor } from '@/ui/calculator/CalcPlacesEditor';
import { ChargeableLine } from '@/ui/calculator/ChargeableLine';
import { FilePick } from '@/ui/forms/FilePick';
import { FormError } from '@/ui/forms/FormError';
import { NumberField } from '@/ui/forms/NumberField';
import { SwitchRow } from '@/ui/forms/SwitchRow';
import { OrderJournalTable } from '@/ui/orders/OrderJournalTable';
import { NO_ROWS, type OrderCargoState } from './orderForm';
import styles from './orderForm.module.css';
import { useOrderImports } from './useOrderImports';

interface OrderCargoAttachmentCardProps {
  authScope: OrderAuthScope;
  direction: Direction;
  /** Of the parcel partner, whose order files are read. */
  isFivepostCustomer: boolean;
  state: OrderCargoState;
  /**
   * Takes a function and not a finished state, because results of an import arrive later than they
   * were asked for and have to be laid over whatever has been entered since.
   */
  onChange: (update: (old: OrderCargoState) => OrderCargoState) => void;
  chargeableHint: ChargeableSummary;
}

/**
 * Built once from the same preset that the places editor is given as its default, so the sizes and
 * the marked preset agree.
 */
const NEW_PLACE = placeFromBoxPreset(boxPreset('M'));

/** What is sent: places with their sizes, or what a workbook lists. */
export function OrderCargoAttachmentCard(props: OrderCargoAttachmentCardProps) {
  const { authScope, direction, isFivepostCustomer, state, onChange, chargeableHint } = props;
  // Called here and not in `Attachment`, which is unmounted when the switch goes off: messages and
  // imports in progress outlast that.
  const imports = useOrderImports({ scope: authScope, direction, state, onChange });
  // Lays the given fields over the newest cargo and leaves the others as they are.
  const change = (part: Partial<OrderCargoState>) => onChange((old) => ({ ...old, ...part }));
  return (
    <Card title="Груз">
      <SwitchRow
        label="Прикрепить заявку"
        note={isFivepostCustomer ? undefined : 'УПД или файл заявки для оформления'}
        checked={state.attachEnabled}
        onToggle={() => onChange((old) => ({ ...old, attachEnabled: !old.attachEnabled }))}
      />
      {state.attachEnabled ? (
        <Attachment {...props} imports={imports} />
      ) : (
        <>
          <CalcPlacesEditor
            places={state.places}
            onChange={(places) => change({ places })}
            activePresetIdx={state.activePresetIdx}
            onPresetIdxChange={(activePresetIdx) => change({ activePresetIdx })}
            defaultNewPlace={NEW_PLACE}
            defaultNewPreset="M"
          />
          <ChargeableLine cargo={chargeableHint} decimals={{ weight: 0, volume: 2 }} />
        </>
      )}
      <NumberField
        label="Объявленная стоимость, ₽"
        placeholder="Необязательно"
        value={state.declaredValueRub}
        onChange={(declaredValueRub) => change({ declaredValueRub })}
      />
    </Card>
  );
}

/**
 * The empty value is a real state: nothing chosen yet, so neither of the two pickers is shown.
 */
const ATTACH_MODES = [
  { value: '', label: '— Выберите —' },
  { value: 'file', label: 'Файл заявки (5 POST)' },
  { value: 'upd', label: 'УПД (Excel)' },
] as const;

interface AttachmentProps extends OrderCargoAttachmentCardProps {
  /**
   * Follows the hook's return type, so the two cannot drift apart.
   */
  imports: ReturnType<typeof useOrderImports>;
}

function Attachment({ isFivepostCustomer, state, onChange, imports }: AttachmentProps) {
  const { isDealing, isReading, isTranslating } = imports;
  /** The places that were made belong to their file and its number of places: with another one they go. */
  const pickGoods = (part: Partial<Pick<OrderCargoState, 'fileUpd' | 'kolvoMest'>>) => {
    // Whatever was reported so far was about the previous file or number.
    imports.forgetMessages();
    // The order counts: the old state, then the rows emptied, then the new value. With 2 places
    // made and the number changed to 3, the rows go, the chosen file stays and `kolvoMest` becomes
    // '3'.
    onChange((old) => ({ ...old, ...NO_ROWS, ...part }));
  };
  // The order file is read for the partner's customers only, so others do not get to choose it.
  const modes = ATTACH_MODES.filter(({ value }) => value !== 'file' || isFivepostCustomer);
  // Removing a file goes the same way as choosing one, with null in its place. An order file
  // cannot be removed while it is being read. Translation is offered only while there are rows
  // with names left to translate, and needs the id of the saved batch; making places needs both a
  // number and a file.
  return (
    <>
      <NativeSelect
        label="Тип вложения"
        data={[...modes]}
        value={state.attachMode}
        onChange={(event) => {
          // Read before the update function runs, since `currentTarget` is only set while the
          // event is being handled. Looking the value up among the offered modes also narrows it
          // from a plain string to a known one.
          const attachMode = modes.find(({ value }) => value === event.currentTarget.value)?.value ?? '';
          imports.forgetMessages();
          // Both files go, not just the one of the mode being left, so a file that is no longer
          // shown cannot stay attached.
          onChange((old) => ({ ...old, ...NO_ROWS, attachMode, fileUpd: null, fileZayavki: null }));
        }}
      />
      {state.attachMode === 'file' && (
        <>
          <FilePick
            label={state.fileZayavki?.name ?? 'Загрузить файл'}
            hint="Excel 5 POST — сначала парсинг и таблица, затем кнопка «Перевести названия» (Yandex). PDF/CSV — только приложение."
            accept=".xlsx,.xls,.csv,.pdf"
            busy={isReading}
            onPick={([file]) => imports.pickOrderFile(file ?? null)}
          />
          {state.fileZayavki && !isReading && <RemoveFile onRemove={() => imports.pickOrderFile(null)} />}
          {state.fivepostRows.length > 0 && state.fivepostNeedsTranslation > 0 && (
            <Button
              variant="default"
              loading={isTranslating}
              disabled={isTranslating || !state.fivepostBatchId}
              data-one-press
              onClick={imports.translate}
            >
              Перевести названия ({state.fivepostNeedsTranslation})
            </Button>
          )}
          <p role="status" className={styles.note}>
            {isTranslating && state.fivepostNeedsTranslation > 0
              ? 'Перевод названий, подождите 1–3 мин…'
              : imports.info}
          </p>
        </>
      )}
      {state.attachMode === 'upd' && (
        <>
          <TextInput
            type="number"
            min={1}
            label="Кол-во мест"
            placeholder="Укажите кол-во мест"
            value={state.kolvoMest}
            onChange={({ currentTarget: { value } }) => pickGoods({ kolvoMest: value })}
          />
          <FilePick
            label={state.fileUpd?.name ?? 'Загрузить УПД'}
            accept=".xlsx,.xls"
            onPick={([file]) => pickGoods({ fileUpd: file ?? null })}
          />
          {state.fileUpd && <RemoveFile onRemove={() => pickGoods({ fileUpd: null })} />}
          <Button
            variant="default"
            loading={isDealing}
            disabled={isDealing || !state.kolvoMest || !state.fileUpd}
            data-one-press
            onClick={imports.createPlaces}
          >
            Создать места
          </Button>
        </>
      )}
      <FormError>{imports.error}</FormError>
      <OrderJournalTable fivepostRows={state.fivepostRows} legacyRows={state.tableRows} withoutCargo />
    </>
  );
}

function RemoveFile({ onRemove }: { onRemove: () => void }) {
  return (
    <Button variant="transparent" className={styles.link} data-one-press onClick={onRemove}>
      Убрать файл
    </Button>
  );
}
