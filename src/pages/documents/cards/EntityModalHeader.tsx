import { IconTruck } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { CardLayerHead } from '@/ui/CardLayerHead';
import { DocumentActions } from './DocumentActions';

interface EntityModalHeaderProps {
  badge: string;
  onClose: () => void;
  onShare?: () => void;
  isFavorite?: boolean;
  onToggleFavorite?: () => void;
  icon?: ReactNode;
}

export function EntityModalHeader({ badge, onClose, icon, ...actions }: EntityModalHeaderProps) {
  return (
    <CardLayerHead
      icon={icon ?? <IconTruck size={24} stroke={1.75} color="var(--q-accent-text)" aria-hidden="true" />}
      badge={badge}
      onClose={onClose}
    >
      <DocumentActions {...actions} />
    </CardLayerHead>
  );
}
