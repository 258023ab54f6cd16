import { IconSearch } from '@tabler/icons-react';
import type { ChangeEvent, Ref } from 'react';
import styles from './layout.module.css';

interface SearchFieldProps {
  open: boolean;
  placeholder: string;
  value: string;
  onChange: (text: string) => void;
  onEscape: () => void;
  ref: Ref<HTMLInputElement>;
}

/** The search below the header's row. It folds away and keeps its place in the page. */
export function SearchField({ open, placeholder, value, onChange, onEscape, ref }: SearchFieldProps) {
  return (
    <div className={styles.search} data-open={open} inert={!open}>
      <div>
        <div className={styles.searchField}>
          <IconSearch size={20} stroke={1.75} aria-hidden="true" />
          <input
            ref={ref}
            type="search"
            aria-label="Поиск"
            autoCapitalize="none"
            placeholder={placeholder}
            value={value}
            onChange={(event) => onChange(toSmallLetters(event))}
            onKeyDown={(event) => {
              if (event.key === 'Escape') onEscape();
            }}
          />
        </div>
      </div>
    </div>
  );
}

/** Written into the field here: left to React, the changed text would throw the caret to its end. */
function toSmallLetters({ currentTarget: field }: ChangeEvent<HTMLInputElement>): string {
  const text = field.value.toLowerCase();
  if (text !== field.value) {
    const { selectionStart, selectionEnd } = field;
    field.value = text;
    field.setSelectionRange(selectionStart, selectionEnd);
  }
  return text;
}
