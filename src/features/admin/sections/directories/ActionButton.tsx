import type { ComponentProps } from 'react';
import { useAction } from '@/lib/async/useAction';
import { BusyButton } from '../../controls/BusyButton';
import type { ReportError } from '../../sectionTypes';

interface ActionButtonProps extends Omit<ComponentProps<typeof BusyButton>, 'busy' | 'onClick' | 'onError'> {
  action: () => unknown;
  /** Shown where the failure itself says nothing. */
  failureText: string;
  onError: ReportError;
}

/** A button that minds its own action, so that several rows of a table can be busy at once. */
export function ActionButton({ action, failureText, onError, ...button }: ActionButtonProps) {
  const { busyKey, run } = useAction(onError);
  return <BusyButton {...button} busy={busyKey !== null} onClick={() => void run('action', action, failureText)} />;
}
