import { MantineThemeProvider } from '@mantine/core';
import {
  createContext,
  type KeyboardEvent,
  type MouseEvent,
  type ReactNode,
  useCallback,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { dropdownsWithin } from './dropdownsWithin';
import { addLayer, hasOpenMenu, isDoublePress, isMenuKey, isTopLayer } from './layers';
import styles from './ModalDialog.module.css';

interface ModalDialogProps {
  /** Accessible name. */
  title: string;
  onClose: () => void;
  /** Something is being sent: the dialog stays until its answer is there. */
  busy?: boolean;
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

/** What had the focus when a dialog opened. */
const openers = new WeakMap<Element, Element>();

/** The dialog that this one was opened from may have closed first: then it is what had opened that one. */
function focusOpener(dialog: Element) {
  let opener = openers.get(dialog);
  while (opener && !opener.isConnected) {
    const gone = opener.closest('dialog');
    opener = gone ? openers.get(gone) : undefined;
  }
  if (opener instanceof HTMLElement) opener.focus();
}

/** Whether the dialog around a part is busy and cannot be closed. */
export const DialogBusy = createContext(false);

/**
 * A dialog over everything, open as long as it is rendered. The platform makes the rest of the page dead and lays it
 * below, whatever its z-index: menus, date pickers and further cards opened from here have to be drawn inside.
 */
export function ModalDialog({ title, onClose, busy = false, className = '', children }: ModalDialogProps) {
  const [dialog, setDialog] = useState<HTMLDialogElement | null>(null);
  const pressedInside = useRef(false);
  const closesMenu = useRef(false);
  const [openedAt] = useState(() => performance.now());
  const theme = useMemo(() => dropdownsWithin(() => dialog), [dialog]);
  const close = () => {
    if (!busy) onClose();
  };

  /** Modal before anything is drawn in it: over another dialog a field with `autoFocus` could not take the focus else. */
  const openEmpty = useCallback((element: HTMLDialogElement | null) => {
    if (element && !element.open) {
      if (document.activeElement) openers.set(element, document.activeElement);
      element.showModal();
    }
    setDialog(element);
  }, []);

  useLayoutEffect(() => {
    if (!dialog) return;
    if (!dialog.open) dialog.showModal();
    const removeLayer = addLayer(dialog);
    if (!dialog.contains(document.activeElement) || document.activeElement === dialog) {
      focusableWithin(dialog)[0]?.focus();
    }
    return () => {
      removeLayer();
      dialog.close();
      focusOpener(dialog);
    };
  }, [dialog]);

  const handleKey = (event: KeyboardEvent<HTMLDialogElement>) => {
    const box = event.currentTarget;
    if (event.defaultPrevented || !isTopLayer(box)) return;
    if (event.key === 'Escape') {
      // The key itself is stopped: after a cancelled `cancel` event the next Escape would close the dialog for good.
      event.preventDefault();
      if (!isMenuKey(event)) close();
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
    if (event.target !== event.currentTarget || startedInside || closesMenu.current) return;
    if (isDoublePress(event, openedAt)) return;
    const box = event.currentTarget.getBoundingClientRect();
    const isInBox =
      event.clientX >= box.left &&
      event.clientX <= box.right &&
      event.clientY >= box.top &&
      event.clientY <= box.bottom;
    if (!isInBox || className === 'modal-overlay') close();
  };

  return (
    <dialog
      ref={openEmpty}
      tabIndex={-1}
      aria-label={title}
      aria-busy={busy}
      data-scroll-box
      className={`${styles.dialog} ${className}`}
      onKeyDown={handleKey}
      onPointerDownCapture={(event) => {
        closesMenu.current = hasOpenMenu(event.currentTarget);
      }}
      onMouseDown={(event) => {
        pressedInside.current = event.target !== event.currentTarget;
      }}
      onClick={handleClick}
      onCancel={(event) => {
        // A file field's own `cancel` bubbles up to here.
        if (event.target !== event.currentTarget) return;
        event.preventDefault();
        if (isTopLayer(event.currentTarget)) close();
      }}
      onClose={(event) => {
        // The platform has closed it by itself; whether it goes is the parent's decision.
        if (event.target !== event.currentTarget || event.currentTarget.open) return;
        event.currentTarget.showModal();
        close();
      }}
    >
      {dialog && (
        <DialogBusy value={busy}>
          <MantineThemeProvider theme={theme}>{children}</MantineThemeProvider>
        </DialogBusy>
      )}
    </dialog>
  );
}
