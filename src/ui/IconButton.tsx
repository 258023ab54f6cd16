import type { ComponentPropsWithRef } from 'react';
import styles from './IconButton.module.css';

interface IconButtonProps extends ComponentPropsWithRef<'button'> {
  title: string;
}

/** A button that shows only an icon; its title is also its accessible name. */
export function IconButton({ title, className = '', ...rest }: IconButtonProps) {
  return (
    <button type="button" title={title} aria-label={title} className={`${styles.button} ${className}`} {...rest} />
  );
}
