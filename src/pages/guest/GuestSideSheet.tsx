import { IconX } from '@tabler/icons-react';
import { type ComponentPropsWithRef, createContext, type ReactNode, use, useEffect, useId, useRef } from 'react';
import { IconButton } from '@/ui/IconButton';
import styles from './GuestSideSheet.module.css';

interface Sheet {
  open: boolean;
  onOpenChange: (open: boolean) => void;
  id: string;
}

const SheetContext = createContext<Sheet>({ open: false, onOpenChange: () => {}, id: '' });

/** A modal panel at the window's edge. The pieces below make it up: portal, overlay, panel, header, title, description. */
export function GuestSideSheet({ open, onOpenChange, children }: Omit<Sheet, 'id'> & { children: ReactNode }) {
  const id = useId();
  return <SheetContext value={{ open, onOpenChange, id }}>{children}</SheetContext>;
}

/** Lifts the sheet over the page and makes the page dead meanwhile; the focus returns to the opener by itself. */
export function GuestSideSheetPortal({
  className = '',
  children,
  ...rest
}: Omit<ComponentPropsWithRef<'dialog'>, 'ref'>) {
  const { open, onOpenChange, id } = use(SheetContext);
  const dialog = useRef<HTMLDialogElement>(null);
  useEffect(() => {
    if (open) dialog.current?.showModal();
    else dialog.current?.close();
  }, [open]);
  return (
    <dialog
      {...rest}
      ref={dialog}
      className={`${styles.portal} ${className}`}
      aria-labelledby={`${id}-title`}
      aria-describedby={`${id}-description`}
      // The platform closes it on Escape.
      onClose={() => open && onOpenChange(false)}
    >
      {children}
    </dialog>
  );
}

export function GuestSideSheetOverlay({ className = '', ...rest }: ComponentPropsWithRef<'div'>) {
  const { onOpenChange } = use(SheetContext);
  return (
    // biome-ignore lint/a11y: a press beside the panel is a shortcut; the close button and Escape do the same
    <div {...rest} className={`${styles.overlay} ${className}`} onClick={() => onOpenChange(false)} />
  );
}

interface PanelProps extends ComponentPropsWithRef<'div'> {
  side?: 'right' | 'left';
}

export function GuestSideSheetPanel({ side = 'right', className = '', children, ...rest }: PanelProps) {
  const { onOpenChange } = use(SheetContext);
  return (
    <div {...rest} className={`${styles.panel} ${className}`} data-side={side}>
      {children}
      <IconButton title="Закрыть" className={styles.close} onClick={() => onOpenChange(false)}>
        <IconX size={20} stroke={1.75} aria-hidden="true" />
      </IconButton>
    </div>
  );
}

export function GuestSideSheetHeader({ className = '', ...rest }: ComponentPropsWithRef<'div'>) {
  return <div {...rest} className={`${styles.header} ${className}`} />;
}

export function GuestSideSheetTitle({ children, ...rest }: ComponentPropsWithRef<'h2'>) {
  const { id } = use(SheetContext);
  return (
    <h2 {...rest} id={`${id}-title`}>
      {children}
    </h2>
  );
}

export function GuestSideSheetDescription(props: ComponentPropsWithRef<'p'>) {
  const { id } = use(SheetContext);
  return <p {...props} id={`${id}-description`} />;
}
