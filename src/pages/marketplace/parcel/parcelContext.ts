import { createContext, useContext } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import type { WbStep } from '../wbRecords';

/** What the cells of the summary share; their columns stay the same while an act is on its way. */
export interface WbParcelActions {
  auth: AuthRecord;
  openTimeline: (number: string, steps: readonly WbStep[]) => void;
  downloadAct: (number: string, rowKey: string) => void;
  /** The row whose act is being fetched. */
  downloadingKey: string | null;
}

export const WbParcelContext = createContext<WbParcelActions | null>(null);

export function useWbParcelActions(): WbParcelActions {
  const actions = useContext(WbParcelContext);
  if (!actions) throw new Error('Only within the marketplace section');
  return actions;
}
