import type { CSSProperties } from 'react';
import './QuarnBrandLogo.css';

export const BRAND_LETTERS = ['Q', 'U', 'A', 'R', 'N'] as const;

const LETTER_DELAY_S = 0.14;

interface QuarnBrandLogoProps {
  className?: string;
  /** Pixels, or any CSS length. The letters fill this width. */
  maxWidth?: CSSProperties['maxWidth'];
}

/** The painted brand word. Its letters arrive one after another and take the colour of the text around them. */
export function QuarnBrandLogo({ className = '', maxWidth = 240 }: QuarnBrandLogoProps) {
  return (
    <div className={`quarn-brand-logo ${className}`} style={{ maxWidth }} role="img" aria-label="QUARN">
      <span className="quarn-brand-logo__word" aria-hidden="true">
        {BRAND_LETTERS.map((letter, position) => (
          <span
            key={letter}
            className="quarn-brand-logo__letter"
            style={{ animationDelay: `${Number((position * LETTER_DELAY_S).toFixed(2))}s` }}
          >
            {letter}
          </span>
        ))}
      </span>
    </div>
  );
}
