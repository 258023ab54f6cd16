import { useEffect, useRef, useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import { FormError } from '@/ui/forms/FormError';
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
  /** The first field of its form. */
  autoFocus?: boolean;
}

/** Looks something up in a directory and offers what it has found. */
export function DirectorySearch<Entry>(props: DirectorySearchProps<Entry>) {
  const { label, placeholder, find, textOf, noneText, onPick } = props;
  const [found, setFound] = useState<Entry[] | null>(null);
  /** How often an entry was taken. Each time the search begins anew: its words are not the choice. */
  const [taken, setTaken] = useState(0);
  const boxRef = useRef<HTMLDivElement>(null);
  // The pressed entry is gone. The field itself would bring up a phone's keyboard.
  useEffect(() => {
    if (taken > 0) boxRef.current?.querySelector('button')?.focus({ preventScroll: true });
  }, [taken]);
  const { busyKey, error, run } = useAction();
  const search = (text: string) =>
    run('find', async () => {
      setFound(null);
      setFound(await find(text));
    });
  return (
    <div ref={boxRef} className={styles.search}>
      <FindField
        key={taken}
        label={label}
        placeholder={placeholder}
        autoFocus={props.autoFocus && taken === 0}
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
