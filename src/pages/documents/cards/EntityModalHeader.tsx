/*
 * Heads an open card: icon, badge and onClose go to CardLayerHead, while the sharing and favorite
 * props pass on to DocumentActions, which sits inside it.
 */
import type { ReactNode } from 'react';
import { CardLayerHead } from '@/ui/layers/CardLayerHead';
import { DocumentActions } from './DocumentActions';

interface EntityModalHeaderProps {
  icon: ReactNode;
  badge: string;
  onClose: () => void;
  onShare?: () => void;
  isFavorite?: boolean;
  onToggleFavorite?: () => void;
}

export function EntityModalHeader({ icon, badge, onClose, ...actions }: EntityModalHeaderProps) {
  return (
    <CardLayerHead icon={icon} badge={badge} onClose={onClose}>
      <DocumentActions {...actions} />
    </CardLayerHead>
  );
}
