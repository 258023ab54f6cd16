import { Button } from '@mantine/core';
import { type ReactNode, useState } from 'react';
import { IconButton } from '@/ui/IconButton';
import styles from './InlineConfirmButton.module.css';

interface InlineConfirmButtonProps {
  /** What the closed button shows. */
  children: ReactNode;
  prompt: string;
  confirmLabel: string;
  cancelLabel?: string;
  onConfirm: () => Promise<unknown>;
  disabled?: boolean;
  variant?: 'danger' | 'primary' | 'plain' | 'link';
  /** The name of a button that shows only an icon. */
  iconLabel?: string;
}

const LOOKS = {
  danger: { color: 'red' },
  primary: {},
  plain: { variant: 'default' },
  link: { variant: 'transparent', px: 0 },
};

/** A button that turns into its question. */
export function InlineConfirmButton({ children, prompt, confirmLabel, onConfirm, ...rest }: InlineConfirmButtonProps) {
  const { disabled = false, variant = 'primary', iconLabel, cancelLabel = 'Отмена' } = rest;
  const [state, setState] = useState<'closed' | 'open' | 'cancelled'>('closed');

  if (state !== 'open') {
    const button = { disabled, autoFocus: state === 'cancelled', onClick: () => setState('open') };
    return iconLabel ? (
      <IconButton title={iconLabel} {...button}>
        {children}
      </IconButton>
    ) : (
      <Button {...LOOKS[variant]} {...button}>
        {children}
      </Button>
    );
  }

  const confirm = async () => {
    try {
      await onConfirm();
    } finally {
      setState('closed');
    }
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: a question with its two answers, not a group of fields
    <div className={styles.question} role="group" aria-label={prompt}>
      <p>{prompt}</p>
      <Button
        {...LOOKS[variant === 'danger' ? variant : 'primary']}
        disabled={disabled}
        data-one-press
        onClick={() => void confirm()}
      >
        {confirmLabel}
      </Button>
      {/* The harmless answer takes the focus: Enter pressed twice must delete nothing. */}
      <Button variant="default" autoFocus disabled={disabled} onClick={() => setState('cancelled')}>
        {cancelLabel}
      </Button>
    </div>
  );
}
