/*
 * Draws the Tabler plane as a labelled image: `title`, «Авиа» unless given, serves as both
 * accessible name and tooltip, while size, class and style go straight to the icon.
 */
import { IconPlane } from '@tabler/icons-react';
import type { CSSProperties } from 'react';

interface PlaneIconProps {
  width?: number | string;
  height?: number | string;
  className?: string;
  style?: CSSProperties;
  /** The accessible name, also shown as a tooltip. */
  title?: string;
}

export function PlaneIcon({ width = 24, height = 24, title = 'Авиа', className, style }: PlaneIconProps) {
  return (
    <IconPlane
      width={width}
      height={height}
      className={className}
      style={style}
      stroke={1.75}
      role="img"
      aria-label={title}
      title={title}
    />
  );
}
