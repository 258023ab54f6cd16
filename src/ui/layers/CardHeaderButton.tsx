import { Loader } from '@mantine/core';
import type { ReactNode } from 'react';
import { IconButton } from '../IconButton';

interface CardHeaderButtonProps {
  title: string;
  icon: ReactNode;
  onPress: () => void;
  /** Shows a spinner and takes no press. */
  busy?: boolean;
}

/** An icon button on a card or row that is pressable as a whole: the press stays with the button. */
export function CardHeaderButton({ title, icon, onPress, busy = false }: CardHeaderButtonProps) {
  return (
    <IconButton
      data-one-press
      title={title}
      aria-busy={busy}
      onClick={(event) => {
        event.stopPropagation();
        if (!busy) onPress();
      }}
    >
      {busy ? <Loader size={18} color="currentColor" /> : icon}
    </IconButton>
  );
}
