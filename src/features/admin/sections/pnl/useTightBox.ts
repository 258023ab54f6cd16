import { useMediaQuery } from '@/lib/browser/media';

/** Here the columns of a wide table have too little room. */
const TIGHT = '(min-width: 769px) and (max-width: 1279px)';

/** The `box` in which such a table scrolls sideways, where it has to. */
export function useTightBox(): string | undefined {
  return useMediaQuery(TIGHT) ? '70vh' : undefined;
}
