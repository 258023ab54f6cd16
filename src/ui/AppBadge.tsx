/*
 * Draws a short label in a span. The tone is passed on only as the data-tone attribute, and
 * className is added to the badge's own class, not put in its place.
 */
import type { CSSProperties, ReactNode } from 'react';
import styles from './AppBadge.module.css';

export type BadgeTone = 'default' | 'info' | 'success' | 'ready' | 'warning' | 'danger' | 'purple' | 'role' | 'neutral';

interface AppBadgeProps {
  tone?: BadgeTone;
  className?: string;
  style?: CSSProperties;
  title?: string;
  children: ReactNode;
}

export function AppBadge({ tone = 'default', className = '', style, title, children }: AppBadgeProps) {
  return (
    <span className={`${styles.badge} ${className}`} data-tone={tone} style={style} title={title}>
      {children}
    </span>
  );
}
