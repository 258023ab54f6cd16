import { isTooLarge } from '@/lib/claims/claimFiles';
import { CLAIM_MAX_PHOTOS } from '@/lib/claims/claimModel';

// Each says what is wrong with the chosen files, or null.

export function photoCountFault(count: number): string | null {
  return count > CLAIM_MAX_PHOTOS ? 'Можно прикрепить не более 10 фото' : null;
}

export function pdfSizeFault(documents: readonly File[]): string | null {
  return documents.some(isTooLarge) ? 'Размер одного PDF не должен превышать 5MB' : null;
}
