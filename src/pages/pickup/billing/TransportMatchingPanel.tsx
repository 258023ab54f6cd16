/*
 * Lets the user search for transports and tie one or several of them to a pickup. The candidates,
 * the selection and the row come in together as one matching, and each change goes out as a
 * complete new list through onSelect, so nothing is kept here. The order of that list matters: its
 * first number is the transport that the invoice goes by.
 */
import { NativeSelect } from '@mantine/core';
import { ruNumber } from '@/lib/format/numbers';
import { FieldHint, LabeledCheckbox } from '../editor/fields';
import { FindField } from '../FindField';
import { BillingPanel } from './BillingPanel';
import styles from './billing.module.css';
import { DeskButton } from './DeskButton';
import type { TransportCandidate, TransportMatching } from './matching';

interface TransportMatchingPanelProps {
  matching: TransportMatching;
  busy: boolean;
  onFind: (search: string) => void;
  /**
   * Gets the whole new selection, not just the number that changed.
   */
  onSelect: (numbers: readonly string[]) => void;
  onSave: () => void;
  onClose: () => void;
}

/** Ties a pickup to the transports that carry its cargo. */
export function TransportMatchingPanel(props: TransportMatchingPanelProps) {
  const { matching, busy, onFind, onSelect, onSave, onClose } = props;
  // A selected number need not be among the candidates, for instance when the search did not find
  // it. It then has no checkbox, and the button with its number further down is the way to remove
  // it.
  const { row, candidates, selected } = matching;
  // Builds a new list and leaves the selection in the props as it was.
  const without = (number: string) => selected.filter((other) => other !== number);
  return (
    <BillingPanel
      label="Сопоставить перевозку"
      title={`Сопоставить перевозку · ${row.jobNumber}`}
      busy={busy}
      onClose={onClose}
      buttons={
        <DeskButton variant="filled" off={busy || selected.length === 0} onPress={onSave}>
          Сохранить сопоставление
        </DeskButton>
      }
    >
      <FieldHint>
        Выберите одну или несколько перевозок этого заказчика. Места, вес и объём будут суммированы для расчёта забора.
      </FieldHint>
      <FindField
        label="Поиск перевозки"
        placeholder="Номер перевозки, заявки, отправитель или получатель"
        busy={busy}
        onFind={onFind}
      />
      <fieldset className={styles.candidates} disabled={busy}>
        <legend>Перевозки · выбрано {selected.length}</legend>
        {candidates.map((transport) => {
          const { number } = transport;
          // A ticked transport is added at the end, so the one for the invoice stays first.
          // Unticking the first makes the next one take its place: 9, 2 becomes 2. The select
          // below moves its choice to the front instead: picking 2 out of 9, 2 gives 2, 9.
          return (
            <LabeledCheckbox
              key={number}
              name={`Перевозка ${number}`}
              label={transportLine(transport)}
              checked={selected.includes(number)}
              onChange={(checked) => onSelect(checked ? [...selected, number] : without(number))}
            />
          );
        })}
        {candidates.length === 0 && <p>Перевозки не найдены. Измените поиск или обновите журнал перевозок.</p>}
      </fieldset>
      {selected.length > 0 && (
        <div className={styles.buttons}>
          Выбраны:{' '}
          {selected.map((number) => (
            <DeskButton
              key={number}
              size="xs"
              off={busy}
              aria-label={`Убрать перевозку ${number}`}
              onPress={() => onSelect(without(number))}
            >
              {number} ×
            </DeskButton>
          ))}
        </div>
      )}
      {selected.length > 1 && (
        <>
          <NativeSelect
            label="Перевозка для счёта"
            disabled={busy}
            value={selected[0]}
            data={selected.map((number) => ({ value: number, label: `№ ${number}` }))}
            onChange={({ currentTarget: { value } }) => onSelect([value, ...without(value)])}
          />
          <FieldHint>
            Общая стоимость забора будет передана в 1С один раз по этой перевозке. Автоматическая отправка для
            нескольких перевозок отключена — сумму нужно проверить и выставить вручную.
          </FieldHint>
        </>
      )}
    </BillingPanel>
  );
}

/**
 * Null is an unknown figure and becomes a dash, while 0 is printed.
 */
const orDash = (value: number | null): string => (value === null ? '—' : ruNumber(value, 3));

/**
 * The date is cut to its first ten characters, which drops a time behind it: 2026-03-01T08:00
 * shows as 2026-03-01. Unknown figures keep their unit, as in "— кг", so the parts stay in line
 * between candidates.
 */
function transportLine(transport: TransportCandidate): string {
  const { number, date, sender, receiver, orderNumber, places, weight, volume } = transport;
  return [
    `№ ${number}`,
    date.slice(0, 10),
    `${sender} → ${receiver}`,
    `заявка ${orderNumber || '—'}`,
    `мест: ${orDash(places)}`,
    `${orDash(weight)} кг`,
    `${orDash(volume)} м³`,
  ].join(' · ');
}
