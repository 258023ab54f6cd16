/*
 * Shows the chosen customers in a box and lets them be picked, removed one by one or cleared. It
 * keeps no choice of its own: the customers come in as props, and each press calls back to the
 * parent, which has to pass the new list. What it does look after is the keyboard focus, which
 * goes to the box before a pressed button can disappear.
 */
import { Button, Input } from '@mantine/core';
import { IconX } from '@tabler/icons-react';
import { useId, useRef } from 'react';
import { IconButton } from '@/ui/IconButton';
import type { CustomerDirectoryEntry } from '../../customerDirectory';
import styles from './customerFields.module.css';

interface SelectedCustomersFieldProps {
  customers: readonly CustomerDirectoryEntry[];
  /** Names of customers by tax number. */
  names: ReadonlyMap<string, string>;
  /** Stands between the label and the customers. */
  note?: string;
  /**
   * Off unless asked for; even then a customer with an empty email gets no extra line.
   */
  showEmail?: boolean;
  /** Opens the picker. */
  onPick: () => void;
  /**
   * The tax number identifies a customer here and is also the React key, so it must not occur
   * twice in the list.
   */
  onRemove: (inn: string) => void;
  onClear: () => void;
}

/** The customers a user works for. */
export function SelectedCustomersField(props: SelectedCustomersFieldProps) {
  const { customers, names, note, showEmail = false, onPick, onRemove, onClear } = props;
  const box = useRef<HTMLButtonElement>(null);
  // Prefix for the ids that tie labels and descriptions to their controls. It differs for each
  // mounted field, so several fields on one page do not point at each other's texts.
  const id = useId();
  // The pressed button goes with what it removes; the keyboard goes on from the box.
  const thenToBox = (action: () => void) => {
    // Comes before the action, while the pressed button still exists; if the button went away with
    // the focus on it, the keyboard user would lose their place.
    box.current?.focus();
    action();
  };

  return (
    <Input.Wrapper
      role="group"
      aria-labelledby={`${id}-label`}
      className={styles.field}
      label="Заказчик"
      labelElement="div"
      labelProps={{ id: `${id}-label` }}
    >
      {note && <p className={styles.note}>{note}</p>}
      <div className={styles.choice}>
        <div className={styles.box}>
          {/* Lies under the customers and takes every press beside their crosses. */}
          <button
            ref={box}
            type="button"
            className={styles.pick}
            aria-label="Выбрать заказчика"
            aria-describedby={`${id}-chosen`}
            onClick={onPick}
          />
          <div id={`${id}-chosen`}>
            {customers.length === 0 && <p className={styles.none}>Не выбран</p>}
            {customers.map(({ inn, customer_name, email }) => {
              // An empty name in the map counts as missing, hence || and not ??. If customer_name
              // is empty too, the number stands alone.
              const name = names.get(inn) || customer_name;
              return (
                <div key={inn} className={styles.chosen}>
                  <p id={`${id}-${inn}`}>
                    {name ? `${name} · ${inn}` : inn}
                    {showEmail && email && <small>{email}</small>}
                  </p>
                  <IconButton
                    title="Удалить заказчика"
                    aria-describedby={`${id}-${inn}`}
                    data-one-press
                    onClick={() => thenToBox(() => onRemove(inn))}
                  >
                    <IconX size={16} stroke={2} />
                  </IconButton>
                </div>
              );
            })}
          </div>
        </div>
        <Button variant="default" onClick={onPick}>
          Подбор
        </Button>
        {customers.length > 0 && (
          <Button variant="subtle" data-one-press onClick={() => thenToBox(onClear)}>
            Очистить
          </Button>
        )}
      </div>
    </Input.Wrapper>
  );
}
