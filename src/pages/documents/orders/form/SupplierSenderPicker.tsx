/*
 * Lets the user name the sender either from the supplier directory or by typing a tax number,
 * whose company name is then looked up. The parent owns the sender; the picker keeps only which of
 * the two sets of fields is shown. Each set is mounted anew when it is shown, so its search text
 * or typed number starts blank. A sender's isFound mark says that its name came with its number,
 * and it decides whether the name survives an edit of that number.
 */
import { Button, TextInput } from '@mantine/core';
import { IconX } from '@tabler/icons-react';
import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { useDebouncedValue } from '@/lib/async/useDebouncedValue';
import { fetchPartyByInn } from '@/lib/calculator/client';
import { worded } from '@/lib/calculator/worded';
import { filterSupplierOptions, findSupplierOption, type SupplierOption } from '@/lib/expenses/supplierOptions';
import { useSupplierOptions } from '@/lib/expenses/useSupplierOptions';
import { Card } from '@/ui/Card';
import { FormError } from '@/ui/forms/FormError';
import { SuggestField } from '@/ui/forms/SuggestField';
import { IconButton } from '@/ui/IconButton';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { Spinner } from '@/ui/Spinner';
import { isCompleteInn, type OrderSender } from './orderForm';
import styles from './orderForm.module.css';

interface SupplierSenderPickerProps {
  auth: AuthRecord;
  value: OrderSender;
  onChange: (sender: OrderSender) => void;
}

const NOBODY: OrderSender = { inn: '', companyName: '' };

/** Who sends: a company of the supplier directory, or any other by its tax number. */
export function SupplierSenderPicker({ auth, value, onChange }: SupplierSenderPickerProps) {
  // The directory comes later than a form that is gone on with: its sender stands as it was entered.
  const [isManual, setIsManual] = useState(value.inn !== '' || value.companyName !== '');
  // False until the user switches, so the picker does not take the focus when the form first
  // appears.
  const [isSwitched, setIsSwitched] = useState(false);
  const switchTo = (manual: boolean) => {
    setIsManual(manual);
    setIsSwitched(true);
    // A switch drops the sender, so nothing chosen in one set of fields lingers unseen behind the
    // other.
    onChange(NOBODY);
  };
  const choose = (sender: OrderSender) => {
    // The directory does not know every number, and no order goes without one.
    setIsManual(sender.inn === '' && sender.companyName !== '');
    onChange(sender);
  };
  return (
    <Card title="Отправитель">
      <p className={styles.note}>Выберите из справочника поставщиков или укажите ИНН вручную</p>
      {isManual ? (
        <ManualSender auth={auth} value={value} onChange={onChange} focused={isSwitched} />
      ) : (
        <DirectorySender auth={auth} value={value} onChange={choose} focused={isSwitched} />
      )}
      <Button variant="transparent" className={styles.link} onClick={() => switchTo(!isManual)}>
        {isManual ? 'Выбрать из справочника поставщиков' : 'Указать другой ИНН'}
      </Button>
    </Card>
  );
}

interface SenderFieldsProps extends SupplierSenderPickerProps {
  /** Somebody has just asked for these fields: the first one has the focus. */
  focused: boolean;
}

/**
 * Moves the focus after the field is mounted, because the ref is still null during rendering. In
 * the directory this focus also opens the list.
 */
function useFocusedField(focused: boolean) {
  const field = useRef<HTMLInputElement>(null);
  useEffect(() => {
    if (focused) field.current?.focus();
  }, [focused]);
  return field;
}

const MOST_SHOWN = 200;

const labelOf = ({ name, inn }: Pick<SupplierOption, 'name' | 'inn'>) => (inn ? `${name} · ${inn}` : name);

function DirectorySender({ auth, value, onChange, focused }: SenderFieldsProps) {
  const { options, loading, error, reload } = useSupplierOptions(auth);
  // Null means the list is closed, and an empty string that it is open with nothing typed yet. One
  // state holds both, so a search text cannot outlive the open list.
  const [search, setSearch] = useState<string | null>(null);
  const isOpen = search !== null;
  // A click on the field can bring both a focus and a click event, so text that is already typed
  // must be kept on the second call.
  const open = () => setSearch((old) => old ?? '');
  const field = useFocusedField(focused);
  // The cut comes after the filter, so a supplier beyond the first 200 can still be reached by
  // typing more of its name or number.
  const found = useMemo(() => filterSupplierOptions(options, search ?? '').slice(0, MOST_SHOWN), [options, search]);
  // Derived from the sender on each render and not stored, so clearing the sender empties the
  // field as well.
  const chosen = findSupplierOption(options, { inn: value.inn, name: value.companyName });
  const nothing = options.length === 0 ? 'Справочник поставщиков пуст или не загружен' : 'Ничего не найдено';
  return (
    <>
      <SuggestField
        label="Из справочника поставщиков"
        placeholder={
          loading ? 'Загрузка справочника…' : isOpen ? 'Поиск: наименование или ИНН…' : 'Выберите поставщика'
        }
        listLabel="Поставщики"
        query={search ?? (chosen ? labelOf(chosen) : '')}
        onType={setSearch}
        ref={field}
        onFocus={open}
        onClick={open}
        suggestions={found}
        keyOf={({ key }) => key}
        textOf={labelOf}
        note={loading ? 'Загрузка…' : found.length === 0 ? nothing : ''}
        open={isOpen}
        onClose={() => setSearch(null)}
        onChoose={({ inn, name }) => {
          setSearch(null);
          // A supplier without a number is not marked as found. Its name therefore stays when the
          // user goes on to type the number in the manual fields.
          onChange({ inn, companyName: name, isFound: inn !== '' });
        }}
        rightSection={
          chosen && (
            <IconButton title="Очистить отправителя" onClick={() => onChange(NOBODY)}>
              <IconX size={16} stroke={2} />
            </IconButton>
          )
        }
      />
      {error && <InlineErrorAlert message={error} retryText="Повторить" onRetry={reload} />}
      {chosen && (
        <p className={styles.chosen}>
          <b>{chosen.name}</b>
          {chosen.inn && <span>ИНН {chosen.inn}</span>}
        </p>
      )}
    </>
  );
}

const LONGEST_INN = 12;

function ManualSender({ auth, value, onChange, focused }: SenderFieldsProps) {
  const field = useFocusedField(focused);
  // Only a number that is typed here is looked up: a name entered before stays.
  const [typedInn, setTypedInn] = useState('');
  // True while the name field holds text typed since the last change of the number; it keeps a
  // late answer from overwriting that text.
  const [isNamed, setIsNamed] = useState(false);
  const lookup = usePartyLookup(auth, typedInn, (found) => {
    // Whoever types the name while it is looked up knows better.
    if (!isNamed) onChange(found);
  });
  return (
    <>
      <TextInput
        ref={field}
        label="ИНН отправителя"
        placeholder="10 или 12 цифр"
        inputMode="numeric"
        autoComplete="off"
        value={value.inn}
        onChange={(event) => {
          // Non-digits go before the cut, so separators do not use up the 12 places: "50-43 91"
          // becomes "504391".
          const inn = event.currentTarget.value.replace(/\D/g, '').slice(0, LONGEST_INN);
          setTypedInn(inn);
          // A new number makes the lookup welcome again, even if a name was typed for the previous
          // one.
          setIsNamed(false);
          // A found name belongs to the old number and goes with it, while a name typed by hand
          // stays until a lookup finds another. The new sender carries no isFound mark in either
          // case.
          onChange({ inn, companyName: value.isFound ? '' : value.companyName });
        }}
      />
      {lookup.loading ? (
        <Spinner height="small" label="Загружаем наименование…" />
      ) : (
        <FormError>{lookup.error}</FormError>
      )}
      {value.inn !== '' && (
        <TextInput
          label="Наименование"
          placeholder="Заполнится по ИНН или введите вручную"
          value={value.companyName}
          onChange={(event) => {
            const companyName = event.currentTarget.value;
            // Emptying the name lets an answer that is still on its way fill it in.
            setIsNamed(companyName !== '');
            onChange({ inn: value.inn, companyName });
          }}
        />
      )}
    </>
  );
}

const TYPING_PAUSE_MS = 500;

/** Finds the name to a tax number when nobody has typed for a moment. */
function usePartyLookup({ login, password }: AuthRecord, inn: string, onFound: (sender: OrderSender) => void) {
  // The lookup follows the settled number, which lags behind the typed one by the pause. While the
  // two differ, neither an answer nor an error for the settled number is shown to the caller.
  const settled = useDebouncedValue(inn, TYPING_PAUSE_MS);
  const isTypedOut = inn === settled;
  const isComplete = isCompleteInn(settled);
  // An incomplete number passes null in place of a loader, so no request is made for it.
  const { data, error, loading } = useLatestLoad(
    isComplete ? () => worded(fetchPartyByInn({ login, password }, settled), 'Не удалось найти организацию') : null,
    [login, password, settled],
  );
  // An effect event reads the current typing state and callback without making them reasons for
  // the effect to run. Suppose a digit is deleted and typed again within 500 ms: the settled
  // number and its data never change, but isTypedOut turns false and then true, and the second
  // turn hands the found name over again.
  const take = useEffectEvent((found: typeof data) => {
    // Somebody may be typing on.
    if (found && isTypedOut) onFound({ inn: found.party.inn, companyName: found.party.fullName, isFound: true });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a figure may be typed and taken back while the answer comes
  useEffect(() => take(data), [data, isTypedOut]);
  // An empty field is no mistake, and a partial number counts as one only after the typing has
  // paused.
  const isShort = settled !== '' && !isComplete && isTypedOut;
  return { loading, error: isShort ? 'ИНН: 10 цифр (ЮЛ) или 12 (ИП)' : isTypedOut ? error : null };
}
