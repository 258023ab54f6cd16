/*
 * Hands the lists their customer scope and search text through React context, so that components
 * in between need not pass them on.
 */
import { createContext, type ReactNode, useContext } from 'react';

export interface ListContextValue {
  /** Service mode: the lists cover all customers. */
  useServiceRequest: boolean;
  /** The header's search text, in lower case. */
  searchText: string;
  activeInn: string;
  activeCustomerName: string;
  showCustomerColumn: boolean;
}

/**
 * Outside a provider the hook returns these values instead of throwing.
 */
const ListContext = createContext<ListContextValue>({
  useServiceRequest: false,
  searchText: '',
  activeInn: '',
  activeCustomerName: '',
  showCustomerColumn: true,
});

export function ListContextProvider({ value, children }: { value: ListContextValue; children: ReactNode }) {
  // A new value object re-renders every reader, even when its fields are equal.
  return <ListContext value={value}>{children}</ListContext>;
}

export function useListContext(): ListContextValue {
  return useContext(ListContext);
}
