import { Button, type ButtonProps } from '@mantine/core';

interface DeskButtonProps extends Omit<ButtonProps, 'disabled'> {
  /** Nothing can be pressed now. */
  off: boolean;
  title?: string;
  onPress: () => unknown;
}

/** A button that keeps the focus while it is off: in a long journal nobody should have to find the place again. */
export function DeskButton({ off, onPress, ...rest }: DeskButtonProps) {
  return (
    <Button
      data-one-press
      variant="default"
      {...rest}
      data-disabled={off || undefined}
      aria-disabled={off}
      onClick={() => {
        if (!off) void onPress();
      }}
    />
  );
}
