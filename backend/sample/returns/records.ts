import type { SavedWorkbook } from '@/lib/returns/savedForm';
import type { Store } from '../store';

export type FileRole = 'otpravka' | 'ul_prio1' | 'ul_prio2';

export interface ReturnsFile {
  id: number;
  role: FileRole;
  name: string;
  /** "" when the name has none. */
  ulNumber: string;
  bytes: () => Promise<Uint8Array<ArrayBuffer>>;
}

/** One processing of a shipment. Everybody who works with returns sees all of them. */
export interface ReturnsJob {
  id: number;
  title: string;
  createdAt: string;
  status: 'new' | 'ready' | 'error';
  ownerLogin: string;
  errorMessage?: string;
  files: readonly ReturnsFile[];
  /** Null until there is a result. */
  workbook: (() => SavedWorkbook) | null;
}

export interface Carrier {
  id: number;
  name: string;
  legalAddress: string;
  inn: string;
  kpp: string;
  loadingAddress: string;
  unloadingAddress: string;
}

/** A word that stops goods in every new session of its owner. */
export interface GlobalStopWord {
  id: number;
  ownerLogin: string;
  word: string;
  result: string;
  matchMode: 'exact' | 'partial';
}

export interface ReturnsDesk {
  jobs: Store<ReturnsJob>;
  carriers: Store<Carrier>;
  stopWords: Store<GlobalStopWord>;
}
