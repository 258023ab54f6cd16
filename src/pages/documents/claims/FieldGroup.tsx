import { type ReactNode, useId } from 'react';
import styles from './FieldGroup.module.css';

interface FieldGroupProps {
  title: string;
  /** At the end of the title's line. */
  aside?: ReactNode;
  children: ReactNode;
}

/** Controls that answer one question, under a title like that of a field. */
export function FieldGroup({ title, aside, children }: FieldGroupProps) {
  const titleId = useId();
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset's legend cannot be laid out like the other labels
    <div role="group" aria-labelledby={titleId} className={styles.group}>
      <div className={styles.head}>
        <h3 id={titleId}>{title}</h3>
        {aside}
      </div>
      {children}
    </div>
  );
}

interface PickGroupProps extends Omit<FieldGroupProps, 'aside'> {
  /** How many files are chosen. */
  count: number;
  /** More than this is too many. */
  most?: number;
}

/** Buttons that choose files, with the number of the chosen ones. */
export function PickGroup({ count, most = Number.POSITIVE_INFINITY, ...group }: PickGroupProps) {
  const status = (
    <span role="status" data-over={count > most}>
      {count > 0 ? `Выбрано: ${count}` : 'Файлы не выбраны'}
    </span>
  );
  return <FieldGroup {...group} aside={status} />;
}
