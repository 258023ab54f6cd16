import { useCallback, useState } from 'react';
import { useUnsavedWork } from '@/lib/forms/unsavedWork';
import type { BillingDrafts } from './billingRows';

export interface KeptBillingDrafts {
  drafts: BillingDrafts;
  /** Does nothing any more once something else has been chosen. */
  changeDrafts: (change: (old: BillingDrafts) => BillingDrafts) => void;
}

const NO_DRAFTS: BillingDrafts = new Map();

/**
 * The sums of the billing journal that are not sent yet. They outlive a look at another tab or day, and go when another
 * range or city is chosen. `choice` is what people have chosen: "неделя" is another week at midnight, and nobody has typed
 * its sums anew.
 */
export function useBillingDrafts(choice: object): KeptBillingDrafts {
  const key = JSON.stringify(choice);
  const [kept, setKept] = useState({ key, drafts: NO_DRAFTS });
  if (kept.key !== key) setKept({ key, drafts: NO_DRAFTS });
  useUnsavedWork(kept.drafts.size > 0);
  const changeDrafts = useCallback<KeptBillingDrafts['changeDrafts']>(
    (change) => setKept((old) => (old.key === key ? { key, drafts: change(old.drafts) } : old)),
    [key],
  );
  return { drafts: kept.drafts, changeDrafts };
}
