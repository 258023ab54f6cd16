/*
 * A button that reports a press through onOpen; its caller decides when it is disabled.
 */
import { Button } from '@mantine/core';

interface SverkaOrderButtonProps {
  disabled: boolean;
  onOpen: () => void;
}

export function SverkaOrderButton({ disabled, onOpen }: SverkaOrderButtonProps) {
  return (
    <Button disabled={disabled} onClick={onOpen}>
      Заказать Акт сверки
    </Button>
  );
}
