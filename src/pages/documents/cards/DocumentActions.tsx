/*
 * Draws the share and favourite buttons of a document, each only if its handler is given. It keeps
 * no state: a press calls the handler, and the heart changes when the caller passes a new
 * `isFavorite`.
 */
import { IconHeart, IconHeartFilled, IconShare2 } from '@tabler/icons-react';
import { CardHeaderButton } from '@/ui/layers/CardHeaderButton';

interface DocumentActionsProps {
  onShare?: () => void;
  /**
   * Chooses between a filled heart that removes and an outlined one that adds; without a toggle
   * handler it has no effect.
   */
  isFavorite?: boolean;
  onToggleFavorite?: () => void;
}

/** What everybody can do with a document, wherever it is shown. */
export function DocumentActions({ onShare, isFavorite = false, onToggleFavorite }: DocumentActionsProps) {
  return (
    <>
      {onShare && (
        <CardHeaderButton title="Поделиться" onPress={onShare} icon={<IconShare2 size={20} stroke={1.75} />} />
      )}
      {onToggleFavorite && (
        <CardHeaderButton
          title={isFavorite ? 'Удалить из избранного' : 'В избранное'}
          onPress={onToggleFavorite}
          icon={
            isFavorite ? (
              <IconHeartFilled size={20} color="var(--q-favourite)" />
            ) : (
              <IconHeart size={20} stroke={1.75} />
            )
          }
        />
      )}
    </>
  );
}
