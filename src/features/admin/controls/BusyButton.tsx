import { Button, type ButtonProps, type ElementProps, Loader } from '@mantine/core';

interface BusyButtonProps extends ButtonProps, ElementProps<'button', keyof ButtonProps> {
  /** What the button started is under way; until it ends the button cannot be pressed. */
  busy: boolean;
  /** Stands beside the spinner; without it the spinner covers the button's text. */
  busyText?: string;
}

export function BusyButton({ busy, busyText, children, disabled, ...rest }: BusyButtonProps) {
  if (!busy || !busyText) {
    return (
      <Button data-one-press {...rest} disabled={disabled} loading={busy}>
        {children}
      </Button>
    );
  }
  return (
    <Button {...rest} disabled aria-busy leftSection={<Loader size="1rem" color="currentColor" />}>
      {busyText}
    </Button>
  );
}
