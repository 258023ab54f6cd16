/*
 * Draws the inputs of an expense request and keeps none of their values itself. An edit goes to
 * `onChange` as an object holding just the changed field, so the caller has to merge it into the
 * old values and pass the result back as `value`. Plain inputs share the `text` helper, while
 * period, amount and transport type have handlers of their own. Department, employee and supplier
 * arrive as finished nodes and are given their place in the layout.
 */
import { NativeSelect, Textarea, TextInput } from '@mantine/core';
import { type ReactNode, useId } from 'react';
import type { ExpenseCategory } from '@/lib/expenses/expenseApi';
import { EXPENSE_VAT_RATES, type ExpenseRequest } from '@/lib/expenses/expenseRequest';
import { AmountInput } from '../forms/AmountInput';
import { MonthField } from '../forms/MonthField';
import styles from './ExpenseFields.module.css';

/**
 * Fields whose input text is stored as it comes, which lets one handler in `text` serve them.
 * `transportType` stays out because its text is first narrowed to one of two values.
 */
type TextFields = Pick<
  ExpenseRequest,
  'docNumber' | 'docDate' | 'period' | 'categoryId' | 'vatRate' | 'comment' | 'vehicleOrEmployee'
>;

/** What the fields hold; the amount as it is typed. */
export interface ExpenseFieldValues extends TextFields {
  amount: string;
  transportType: ExpenseRequest['transportType'];
}

interface ExpenseFieldsProps {
  value: ExpenseFieldValues;
  onChange: (fields: Partial<ExpenseFieldValues>) => void;
  /** Null while nobody knows them. */
  categories: readonly ExpenseCategory[] | null;
  /** Below the categories: why they did not come. */
  categoryNote?: ReactNode;
  /** Those that were named before. */
  vehicles: readonly string[];
  /** Chosen in another way by the requester than in the console. */
  department: ReactNode;
  employee: ReactNode;
  supplier: ReactNode;
}

/** The fields of an expense request, wherever it is edited. */
export function ExpenseFields(props: ExpenseFieldsProps) {
  const { value, onChange, categories, categoryNote, vehicles, department, employee, supplier } = props;
  // Ties the vehicle input to its datalist. Being unique per instance, it keeps two forms on one
  // page from sharing suggestions.
  const vehicleList = useId();
  // Builds the `value` and `onChange` to spread into an input. The computed key makes a one-entry
  // object: typing 17 into the document number reports `{ docNumber: '17' }`.
  const text = (name: keyof TextFields) => ({
    value: value[name],
    onChange: (event: { currentTarget: { value: string } }) => onChange({ [name]: event.currentTarget.value }),
  });
  // Vehicles are suggestions, so a name outside the list is accepted too; the names double as
  // React keys and must be distinct.
  return (
    <div className={styles.fields}>
      <div className={styles.row}>
        <TextInput label="№ документа" {...text('docNumber')} />
        <TextInput type="date" label="Дата документа" {...text('docDate')} />
        <MonthField label="Период" value={value.period} onChange={(period) => onChange({ period })} />
      </div>
      {department}
      <div className={styles.category}>
        <NativeSelect label="Статья расхода" withAsterisk data={categoryOptions(categories)} {...text('categoryId')} />
        {categoryNote}
      </div>
      <div className={styles.row}>
        <AmountInput
          label="Сумма (₽)"
          withAsterisk
          fault="Укажите сумму больше нуля"
          value={value.amount}
          onChange={(amount) => onChange({ amount })}
        />
        <NativeSelect
          label="НДС"
          data={EXPENSE_VAT_RATES.map((rate) => ({ value: rate, label: rate ? `${rate}%` : 'Без НДС' }))}
          {...text('vatRate')}
        />
        <NativeSelect
          label="Тип ТС"
          data={[
            { value: 'auto', label: 'Авто' },
            { value: 'ferry', label: 'Паром' },
          ]}
          value={value.transportType}
          onChange={(event) => onChange({ transportType: event.currentTarget.value === 'ferry' ? 'ferry' : 'auto' })}
        />
      </div>
      <TextInput
        label="Транспортное средство"
        placeholder="Выберите или введите номер / модель ТС"
        list={vehicleList}
        {...text('vehicleOrEmployee')}
      />
      <datalist id={vehicleList}>
        {vehicles.map((vehicle) => (
          <option key={vehicle}>{vehicle}</option>
        ))}
      </datalist>
      {employee}
      {supplier}
      <Textarea label="Комментарий" rows={2} {...text('comment')} />
    </div>
  );
}

/**
 * Puts an entry that is no category first in each case, so the select has something to show before
 * a choice. Null gives a dash, an empty list says there are none, and two categories give three
 * entries.
 */
function categoryOptions(categories: readonly ExpenseCategory[] | null) {
  if (!categories) return [{ value: '', label: '—' }];
  if (categories.length === 0) return [{ value: '', label: 'Нет статей для подразделения' }];
  return [{ value: '', label: 'Выберите…' }, ...categories.map(({ id, name }) => ({ value: id, label: name }))];
}
