import { IconSearch } from '@tabler/icons-react';
import { type Ref, useState } from 'react';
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
  const [typed, setTyped] = useState('');
  // Only the style sheet makes typed letters small. Written into the field, they would throw the caret about.
  const isTyped = typed.toLowerCase() === value;
  return (
    <search className={styles.search} data-open={open} inert={!open}>
      <div>
        <div className={styles.searchField}>
          <IconSearch size={20} stroke={1.75} aria-hidden="true" />
          <input
            ref={ref}
            type="search"
            aria-label="Поиск"
            autoCapitalize="none"
            placeholder={placeholder}
            data-small-letters={isTyped}
            value={isTyped ? typed : value}
            onChange={(event) => {
              setTyped(event.currentTarget.value);
              onChange(event.currentTarget.value.toLowerCase());
            }}
            onKeyDown={(event) => {
              if (event.key === 'Escape') onEscape();
            }}
          />
        </div>
      </div>
    </search>
  );
}
