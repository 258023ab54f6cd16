/*
 * Gives the card its handlers for sharing and downloading, together with their busy states. Each
 * kind has its own runner, which is why they do not block one another. Errors take different ways:
 * those of sharing go to tellUser, those of downloading are returned for the card to show.
 */
import type { AuthRecord } from '@/lib/accounts/types';
import { useAction } from '@/lib/async/useAction';
import { tellUser } from '@/lib/browser/ask';
import { canonicalCargoNumber } from '@/lib/cargo/cargoNumber';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { DOC_TYPE_METHODS, downloadDocument } from '@/lib/download/documentDownload';
import { asText } from '@/lib/wire/record';
import { shareCargoCard } from './shareCargoCard';

/** Sharing and downloading: one document at a time, and the card can be shared meanwhile. */
export function useCardActions(item: Perevozka, auth: AuthRecord | null, showSums: boolean) {
  const sharing = useAction(tellUser);
  const downloading = useAction();
  const number = asText(item.Number);

  // Without a number this does nothing at all, whereas download tells the user.
  const share = () => {
    if (number) sharing.run('share', () => shareCargoCard(item, showSums), 'Ошибка при попытке поделиться');
  };

  const download = (type: string) => {
    // A type without an entry in the table is sent under its own name. The plain type is also the
    // busy key below, by which CargoDocuments knows which button is loading.
    const parameters = { metod: DOC_TYPE_METHODS[type] ?? type, number: canonicalCargoNumber(number) };
    if (number) downloading.run(type, () => downloadDocument(auth, parameters), 'Ошибка скачивания');
    else tellUser('Нет номера перевозки');
  };

  return {
    share,
    isSharing: sharing.busyKey !== null,
    download,
    /** The document that is being downloaded. */
    downloading: downloading.busyKey,
    downloadError: downloading.error,
  };
}
