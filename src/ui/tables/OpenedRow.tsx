import { IconChevronDown } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { openingProps } from '../lists/openingProps';
import { cargoEntranceMotion } from '../motion';
import { CELL, ROW } from './tableRoles';
import styles from './tables.module.css';

interface OpenedRowProps {
  /** What the row's first cell shows. */
  name: ReactNode;
  rowIndex: number;
  /** It has just been opened, and comes in. */
  entering: boolean;
  onEntered: () => void;
  onClose: (pressed: HTMLElement) => void;
  closeHint: string;
  children: ReactNode;
}

/**
 * What stands below an open row. Its name lies behind the row and stays when that scrolls away: a thousand lines further
 * down one still sees whose they are, and closes them. The keyboard and screen readers have the row itself.
 */
export function OpenedRow(props: OpenedRowProps) {
  const { name, rowIndex, entering, onEntered, onClose, closeHint, children } = props;
  return (
    <tr {...ROW} aria-rowindex={rowIndex} className={styles.opened}>
      <td {...CELL} className={entering ? cargoEntranceMotion.className : undefined} onAnimationEnd={onEntered}>
        <div aria-hidden="true" className={styles.stayingName} {...openingProps(onClose, closeHint)}>
          <IconChevronDown size={16} stroke={2} />
          {/* A link in it has its twin in the row. */}
          <div inert>{name}</div>
        </div>
        {children}
      </td>
    </tr>
  );
}
