/*
 * One extra service as a list item, with a field for each thing that can be changed. The row holds
 * no state: each control merges its change into the service it was given and hands the result to
 * onChange. The sum and the percentage are both shown and kept whichever kind of price is chosen,
 * so switching the kind loses neither.
 */
import { NativeSelect } from '@mantine/core';
import { CheckBox } from '@/ui/forms/CheckBox';
import { TapSwitch } from '@/ui/forms/TapSwitch';
import styles from './calculatorTariffs.module.css';
import { DeleteRowButton } from './DeleteRowButton';
import { useFieldLock } from './fieldLock';
import { NumberCell } from './NumberCell';
import { TextCell } from './TextCell';
import type { ExtraService } from './tariffModel';

/**
 * The select returns a plain string; looking it up in this list narrows it to a known kind of
 * price.
 */
const PRICING = [
  { value: 'fixed', label: 'Фикс' },
  { value: 'percent_of_declared_value', label: '%' },
] as const;

interface ExtraServiceRowProps {
  service: ExtraService;
  /** As it is saved. */
  stored: ExtraService | undefined;
  onChange: (service: ExtraService) => void;
  onDelete: () => void;
}

/**
 * With no saved service both figures are marked as changed, and an emptied one becomes 0.
 */
export function ExtraServiceRow({ service, stored, onChange, onDelete }: ExtraServiceRowProps) {
  const isLocked = useFieldLock();
  const { code, label, enabled, default_on, pricing_type, amount_rub, percent } = service;
  // Starts from the service of this render, so two calls in one handler would lose the first
  // change; pass all fields together.
  const set = (fields: Partial<ExtraService>) => onChange({ ...service, ...fields });
  return (
    <li className={styles.service} data-off={!enabled}>
      <span title={enabled ? 'Включено' : 'Выключено'}>
        <TapSwitch
          label={`Предлагать: ${label}`}
          checked={enabled}
          disabled={isLocked}
          onToggle={() => set({ enabled: !enabled })}
        />
      </span>
      <code>{code}</code>
      <TextCell label={`Название услуги ${code}`} value={label} onChange={(text) => set({ label: text })} />
      <NativeSelect
        aria-label={`Вид цены: ${label}`}
        data={PRICING}
        disabled={isLocked}
        value={pricing_type}
        onChange={({ currentTarget: { value } }) =>
          set({ pricing_type: PRICING.find((known) => known.value === value)?.value })
        }
      />
      <NumberCell
        label={`Сумма, ₽: ${label}`}
        unit="₽"
        value={amount_rub}
        stored={stored?.amount_rub}
        onChange={(value = 0) => set({ amount_rub: value })}
      />
      <NumberCell
        label={`Процент: ${label}`}
        unit="%"
        value={percent}
        stored={stored?.percent}
        onChange={(value = 0) => set({ percent: value })}
      />
      <CheckBox
        name={`По умолчанию: ${label}`}
        checked={default_on}
        onChange={(checked) => !isLocked && set({ default_on: checked })}
      >
        по умолч.
      </CheckBox>
      <DeleteRowButton label={label} onDelete={onDelete} />
    </li>
  );
}
