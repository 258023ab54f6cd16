import { useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import { FormError } from '@/ui/FormError';
import { FieldHint } from '../editor/fields';
import { FindField } from '../FindField';
import styles from './jobEditor.module.css';

interface DirectorySearchProps<Entry> {
  label: string;
  placeholder: string;
  find: (text: string) => Promise<Entry[]>;
  textOf: (entry: Entry) => string;
  /** Stands in place of the entries when there are none. */
  noneText: string;
  onPick: (entry: Entry) => void;
}

/** Looks something up in a directory and offers what it has found. */
export function DirectorySearch<Entry>(props: DirectorySearchProps<Entry>) {
  const { label, placeholder, find, textOf, noneText, onPick } = props;
  const [found, setFound] = useState<Entry[] | null>(null);
  /** How often an entry was taken. Each time the search begins anew: its words are not the choice. */
  const [taken, setTaken] = useState(0);
  const { busyKey, error, run } = useAction();
  const search = (text: string) =>
    run('find', async () => {
      setFound(null);
      setFound(await find(text));
    });
  return (
    <div className={styles.search}>
      <FindField
        key={taken}
        label={label}
        placeholder={placeholder}
        busy={busyKey !== null}
        onFind={(text) => void search(text)}
      />
      <FormError>{error}</FormError>
      {found?.length === 0 && (
        <div role="status">
          <FieldHint>{noneText}</FieldHint>
        </div>
      )}
      {found && found.length > 0 && (
        <ul className={styles.found} aria-label={`${label}: найдено`}>
          {found.map((entry, position) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the list is replaced as a whole
            <li key={position}>
              <button
                type="button"
                className={styles.entry}
                onClick={() => {
                  setFound(null);
                  setTaken(taken + 1);
                  onPick(entry);
                }}
              >
                {textOf(entry)}
              </button>
            </li>
          ))}
        </ul>
      )}
    </div>
  );
}
