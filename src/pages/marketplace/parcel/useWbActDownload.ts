/*
 * Fetches the acceptance act of a shipment and saves it as a file. The row's key goes to useAction
 * as the busy key, which tells the table whose act is on its way, and problems are thrown inside
 * the action. Each answered attempt is recorded before its outcome is judged, so a refusal can be
 * looked up as well.
 */
import { useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAction } from '@/lib/async/useAction';
import { normalizeMarketplaceCargoNumber } from '@/lib/cargo/cargoNumber';
import { formatShortDateTime } from '@/lib/dates/format';
import { DOC_TYPE_METHODS, fetchDocumentWithDebug } from '@/lib/download/documentDownload';
import { saveBlobFile } from '@/lib/download/saveFile';
import { DOWNLOAD_PATH } from '@/lib/http/endpoints';
import type { WireRecord } from '@/lib/wire/record';

/** Acceptance acts of shipments, with a record of the last attempt for whoever has to find out why there is none. */
export function useWbActDownload(auth: AuthRecord, report: (message: string | null) => void) {
  // Null until a first attempt has been answered; each later one replaces it.
  const [lastAttempt, setLastAttempt] = useState<WireRecord | null>(null);
  const { busyKey, run } = useAction(report);

  const downloadWbAct = (shipment: string, rowKey: string) =>
    run(
      rowKey,
      async () => {
        // Normalized before the check, so a number that comes to nothing is refused here. This and
        // the login check throw before the record is written, and the previous attempt stays.
        const number = normalizeMarketplaceCargoNumber(shipment);
        if (!number) throw new Error('Нет номера перевозки (колонка «Перевозка QUARN»)');
        if (!auth.login || !auth.password) throw new Error('Требуется авторизация для скачивания АПП');
        report(null);
        const result = await fetchDocumentWithDebug(auth, { metod: DOC_TYPE_METHODS.АПП ?? 'АПП', number });
        const error = result.ok ? '' : result.error;
        // Has to come before the check for a blob, or failed attempts would leave no record.
        // Status 0 is taken for a network failure.
        setLastAttempt({
          at: formatShortDateTime(Date.now(), { seconds: true }),
          requestUrl: DOWNLOAD_PATH,
          requestBody: result.debug.client_body ?? {},
          responseStatus: result.status,
          responseBody: { ok: result.ok, error, fileName: result.fileName ?? '' },
          responseText: error,
          networkError: result.status === 0 ? error || 'Ошибка сети' : '',
        });
        if (!result.blob) throw new Error(error || 'Документ АПП не найден');
        // Without a name in the answer, shipment 123 is saved as АПП_000000123.pdf.
        await saveBlobFile(result.blob, result.fileName ?? `АПП_${number}.pdf`);
      },
      'Ошибка скачивания АПП',
    );
  return { downloadWbAct, downloadingKey: busyKey, lastAttempt };
}
