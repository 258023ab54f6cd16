import { TextInput, type TextInputProps } from '@mantine/core';
import { type KeyboardEvent, useId, useRef, useState } from 'react';
import { useOutsidePress } from '@/lib/browser/events';
import styles from './SuggestField.module.css';

type InputOptions =
  'label' | 'id' | 'type' | 'placeholder' | 'error' | 'autoFocus' | 'onFocus' | 'onClick' | 'rightSection' | 'ref';

export interface SuggestFieldProps<Item> extends Pick<TextInputProps, InputOptions> {
  query: string;
  onType: (text: string) => void;
  suggestions: readonly Item[];
  keyOf: (suggestion: Item) => string;
  textOf: (suggestion: Item) => string;
  /** Name of the list for screen readers. */
  listLabel: string;
  /** Stands in place of the suggestions: progress, a failure or that there are none. */
  note?: string;
  open: boolean;
  /** An arrow key while the list is closed. */
  onArrow?: () => void;
  onClose: () => void;
  onChoose: (suggestion: Item) => void;
}

/** A text field with suggestions below it; the focus stays in the field while the arrow keys go through them. */
export function SuggestField<Item>(props: SuggestFieldProps<Item>) {
  const { query, onType, suggestions, keyOf, textOf, listLabel, note = '', open, ...rest } = props;
  const { onArrow, onClose, onChoose, ...input } = rest;
  /** The suggestion that the arrow keys have reached; it stays the same one when others come in before it. */
  const [reachedKey, setReachedKey] = useState<string | null>(null);
  const box = useRef<HTMLDivElement>(null);
  const listId = useId();
  useOutsidePress(box, onClose, open);

  const options = open && !note ? suggestions : [];
  const reached = options.findIndex((suggestion) => keyOf(suggestion) === reachedKey);
  const active = options[reached];
  const choose = (suggestion: Item) => {
    setReachedKey(null);
    onChoose(suggestion);
  };
  const move = (event: KeyboardEvent) => {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (step && options.length > 0) {
      event.preventDefault();
      const from = reached < 0 && step < 0 ? 0 : reached;
      const next = options[(from + step + options.length) % options.length];
      if (next !== undefined) setReachedKey(keyOf(next));
    } else if (step && !open) {
      onArrow?.();
    } else if (event.key === 'Enter') {
      // A form around the field must not go out while something is still being searched.
      event.preventDefault();
      if (active !== undefined) choose(active);
    } else if (event.key === 'Escape' && open) {
      // The first Escape closes the suggestions; only the next one reaches a dialog around the field.
      event.preventDefault();
      event.stopPropagation();
      onClose();
    }
  };

  return (
    <div ref={box} className={styles.field}>
      <TextInput
        role="combobox"
        autoComplete="off"
        aria-autocomplete="list"
        aria-expanded={open}
        aria-controls={open ? listId : undefined}
        aria-activedescendant={active !== undefined ? `${listId}-${reached}` : undefined}
        {...input}
        value={query}
        onChange={(event) => {
          setReachedKey(null);
          onType(event.currentTarget.value);
        }}
        onKeyDown={move}
        onBlur={onClose}
      />
      {open && (
        // The field keeps the focus, also while the panel is scrolled by its bar. What scrolls would be a stop of the Tab
        // key, and gone as soon as it is reached.
        // biome-ignore lint/a11y/noStaticElementInteractions: nothing happens here by mouse alone
        <div className={styles.panel} tabIndex={-1} onMouseDown={(event) => event.preventDefault()}>
          {note && (
            <p className={styles.note} role="status">
              {note}
            </p>
          )}
          <div id={listId} role="listbox" aria-label={listLabel}>
            {options.map((suggestion, position) => (
              // biome-ignore lint/a11y/useKeyWithClickEvents: the keys are handled by the field, which keeps the focus
              <div
                key={keyOf(suggestion)}
                id={`${listId}-${position}`}
                role="option"
                aria-selected={position === reached}
                tabIndex={-1}
                ref={(element) => {
                  if (position === reached) element?.scrollIntoView({ block: 'nearest' });
                }}
                onClick={() => choose(suggestion)}
              >
                {textOf(suggestion)}
              </div>
            ))}
          </div>
        </div>
      )}
    </div>
  );
}
