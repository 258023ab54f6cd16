import { IconX } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { AppBadge } from '../AppBadge';
import { IconButton } from '../IconButton';
import styles from './CardLayerHead.module.css';

interface CardLayerHeadProps {
  icon: ReactNode;
  /** In which role the user sees the document. */
  badge?: string;
  onClose: () => void;
  /** Buttons before the one that closes the card. */
  children?: ReactNode;
}

/** Head of a card in a `CardLayer`; stays at the top while the card scrolls. */
export function CardLayerHead({ icon, badge, onClose, children }: CardLayerHeadProps) {
  return (
    <div className={styles.head}>
      {icon}
      {badge && <AppBadge tone="role">{badge}</AppBadge>}
      <span className={styles.buttons}>
        {children}
        <IconButton title="Закрыть" onClick={onClose} data-autofocus>
          <IconX size={20} stroke={1.75} />
        </IconButton>
      </span>
    </div>
  );
}
