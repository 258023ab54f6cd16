import { MantineThemeProvider } from '@mantine/core';
import { type KeyboardEvent, type MouseEvent, type ReactNode, useLayoutEffect, useMemo, useRef, useState } from 'react';
import styles from './ModalDialog.module.css';

interface ModalDialogProps {
  /** Accessible name. */
  title: string;
  onClose: () => void;
  /** With "modal-overlay" the dialog fills the window and any press beside its content closes it. */
  className?: string;
  children: ReactNode;
}

const FOCUSABLE = 'button, input, select, textarea, a[href], summary, [tabindex]';

function focusableWithin(dialog: HTMLElement): HTMLElement[] {
  return [...dialog.querySelectorAll<HTMLElement>(FOCUSABLE)].filter(
    (element) => element.tabIndex >= 0 && !element.matches(':disabled') && element.checkVisibility(),
  );
}

/** Lets the kit's own dropdowns open inside the dialog, past its edge where they need the room. */
function dropdownsWithin(dialog: HTMLElement | null) {
  // A function, because the kit would merge the elements of nested dialogs field by field.
  const portal = () => ({ target: dialog });
  const popover = { floatingStrategy: 'fixed' };
  return { components: { Portal: { defaultProps: portal }, Popover: { defaultProps: popover } } };
}

/**
 * A dialog over everything, open as long as it is rendered. The platform makes the rest of the page dead and lays it
 * below, whatever its z-index: menus, date pickers and further cards opened from here have to be drawn inside.
 */
export function ModalDialog({ title, onClose, className = '', children }: ModalDialogProps) {
  const [dialog, setDialog] = useState<HTMLDialogElement | null>(null);
  const [focusedBefore] = useState(() => document.activeElement);
  const pressedInside = useRef(false);
  const theme = useMemo(() => dropdownsWithin(dialog), [dialog]);

  useLayoutEffect(() => {
    if (!dialog) return;
    const focused = document.activeElement;
    const chosen = dialog.contains(focused) ? focused : null;
    const opener = chosen ? focusedBefore : focused;
    // Drawn open, so that a field with `autoFocus` could take the focus; now it becomes modal.
    dialog.removeAttribute('open');
    dialog.showModal();
    if (chosen instanceof HTMLElement) chosen.focus();
    return () => {
      dialog.close();
      if (opener instanceof HTMLElement && opener.isConnected) opener.focus();
    };
  }, [dialog, focusedBefore]);

  const handleKey = (event: KeyboardEvent<HTMLDialogElement>) => {
    const box = event.currentTarget;
    const target = event.target;
    // Keys of a dialog that was opened from this one arrive here too.
    if (event.defaultPrevented || !(target instanceof Element) || target.closest('dialog') !== box) return;
    if (event.key === 'Escape') {
      // The key itself is stopped: after a cancelled `cancel` event the next Escape would close the dialog for good.
      event.preventDefault();
      if (!target.closest('[data-mantine-stop-propagation]')) onClose();
    } else if (event.key === 'Tab') {
      const elements = focusableWithin(box);
      const [edge, other] = event.shiftKey ? [elements[0], elements.at(-1)] : [elements.at(-1), elements[0]];
      if (document.activeElement !== box && document.activeElement !== edge && edge) return;
      event.preventDefault();
      (other ?? box).focus();
    }
  };

  const handleClick = (event: MouseEvent<HTMLDialogElement>) => {
    // Marking text and letting go of the button outside must not throw a form away.
    const startedInside = pressedInside.current;
    pressedInside.current = false;
    if (event.target !== event.currentTarget || startedInside) return;
    const box = event.currentTarget.getBoundingClientRect();
    const isInBox =
      event.clientX >= box.left &&
      event.clientX <= box.right &&
      event.clientY >= box.top &&
      event.clientY <= box.bottom;
    if (!isInBox || className === 'modal-overlay') onClose();
  };

  return (
    <dialog
      ref={setDialog}
      open
      tabIndex={-1}
      aria-label={title}
      className={`${styles.dialog} ${className}`}
      onKeyDown={handleKey}
      onMouseDown={(event) => {
        pressedInside.current = event.target !== event.currentTarget;
      }}
      onClick={handleClick}
      onCancel={(event) => {
        // A file field's own `cancel` bubbles up to here.
        if (event.target !== event.currentTarget) return;
        event.preventDefault();
        onClose();
      }}
      onClose={(event) => {
        // The platform has closed it by itself; whether it goes is the parent's decision.
        if (event.target !== event.currentTarget || event.currentTarget.open) return;
        event.currentTarget.showModal();
        onClose();
      }}
    >
      {dialog && <MantineThemeProvider theme={theme}>{children}</MantineThemeProvider>}
    </dialog>
  );
}
