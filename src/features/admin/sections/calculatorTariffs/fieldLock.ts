import { createContext, use } from 'react';

/** Whether the fields below can only be read for the moment. */
export const FieldLock = createContext(false);

export const useFieldLock = (): boolean => use(FieldLock);
