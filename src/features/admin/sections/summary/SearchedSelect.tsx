import { Input, NativeSelect } from '@mantine/core';
import { type KeyboardEvent, useDeferredValue, useId, useMemo, useRef, useState } from 'react';
import { formatWhole } from '@/lib/format/numbers';
import { searchPattern } from '@/lib/wire/searchText';
import { SearchInput } from '@/ui/forms/SearchInput';
import styles from './summary.module.css';

export interface Choice {
  value: string;
  text: string;
}

interface SearchedSelectProps {
  label: string;
  /** Made once for each list. */
  choices: readonly Choice[];
  /** It stays among the choices, whatever is searched for: else the field would say that nothing is chosen. */
  chosen: Choice | null;
  /** Stands where nothing is chosen. */
  nothing: string;
  searchPlaceholder: string;
  loading?: boolean;
  disabled?: boolean;
  onChoose: (value: string) => void;
}

/** A browser takes long to fill a field with thousands of choices, and nobody looks through them. */
const MOST_OFFERED = 200;

/** A choice from a long list, narrowed by what is typed above it. The Enter key goes on to what was found. */
export function SearchedSelect(props: SearchedSelectProps) {
  const { label, choices, chosen, nothing, searchPlaceholder, loading = false, disabled = false, onChoose } = props;
  const [search, setSearch] = useState('');
  const searched = useDeferredValue(search.trim());
  const found = useMemo(() => {
    const pattern = searchPattern(searched);
    return searched ? choices.filter(({ text }) => pattern.test(text)) : choices;
  }, [choices, searched]);
  const offered = found.slice(0, MOST_OFFERED);
  const isChosenMissing = chosen !== null && !offered.some(({ value }) => value === chosen.value);

  const id = useId();
  const select = useRef<HTMLSelectElement>(null);
  const goOn = (event: KeyboardEvent) => {
    if (event.key !== 'Enter') return;
    select.current?.focus();
    // Older browsers open it with the next key only.
    select.current?.showPicker?.();
  };
  return (
    <div className={styles.searched}>
      <Input.Label htmlFor={id}>{label}</Input.Label>
      {choices.length > 0 && (
        <SearchInput
          label={searchPlaceholder}
          placeholder={searchPlaceholder}
          disabled={loading}
          value={search}
          onChange={setSearch}
          onKeyDown={goOn}
        />
      )}
      <NativeSelect
        ref={select}
        id={id}
        disabled={disabled || loading}
        value={chosen?.value ?? ''}
        onChange={(event) => {
          setSearch('');
          onChoose(event.currentTarget.value);
        }}
      >
        <option value="">{nothing}</option>
        {isChosenMissing && <option value={chosen.value}>{chosen.text}</option>}
        {offered.map(({ value, text }) => (
          <option key={value} value={value}>
            {text}
          </option>
        ))}
        {found.length > offered.length && (
          <option disabled>… ещё {formatWhole(found.length - offered.length)}: уточните поиск</option>
        )}
      </NativeSelect>
      <p className={styles.found} role="status">
        {searched && (found.length > 0 ? `Найдено: ${formatWhole(found.length)}` : 'Ничего не найдено')}
      </p>
    </div>
  );
}
