import { useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { tellUser } from '@/lib/browser/ask';
import { canonicalCargoNumber } from '@/lib/cargo/cargoNumber';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { DOC_TYPE_METHODS, downloadDocument } from '@/lib/download/documentDownload';
import { failureText } from '@/lib/http/errorTexts';
import { asText } from '@/lib/wire/record';
import { shareCargoCard } from './shareCargoCard';

/** Sharing and downloading. They share one busy mark: it shows what was started last. */
export function useCardActions(item: Perevozka, auth: AuthRecord, showSums: boolean) {
  const [busy, setBusy] = useState<string | null>(null);
  const [downloadError, setDownloadError] = useState('');
  const number = asText(item.Number);

  const share = async () => {
    if (!number) return;
    setBusy('share');
    await shareCargoCard(item, showSums);
    setBusy(null);
  };

  const download = async (type: string) => {
    if (!number) {
      tellUser('Нет номера перевозки');
      return;
    }
    setBusy(type);
    setDownloadError('');
    try {
      await downloadDocument(auth, { metod: DOC_TYPE_METHODS[type] ?? type, number: canonicalCargoNumber(number) });
    } catch (failure) {
      setDownloadError(failureText(failure, 'Ошибка скачивания'));
    }
    setBusy(null);
  };

  return { busy, downloadError, share, download };
}
