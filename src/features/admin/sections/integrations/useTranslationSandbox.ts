/*
 * Holds the text, the key status and the last answer of the Yandex translation sandbox. The status
 * loads by token, and a translation takes the lines of the current input when it is called.
 */
import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import {
  fetchTranslationSandboxStatus,
  linesToTranslate,
  runTranslationSandbox,
  type TranslationMode,
} from './translation';

export function useTranslationSandbox(token: string) {
  const status = useLatestLoad(token ? () => fetchTranslationSandboxStatus(token) : null, [token], []);
  // A failed status load makes everything below unknown or empty, whatever data is left.
  const known = status.error === null ? status.data : null;
  const [yandexInput, setYandexInput] = useState('jewelry components\nusb adapter');
  const [yandexResult, setYandexResult] = useState('');
  const { busyKey, error, run } = useAction();

  const runYandexTranslate = async (mode: TranslationMode) => {
    if (!token) return;
    // The check for lines stands inside the action, so its message goes the same way as a failed
    // request. It comes before the result is cleared: with nothing to translate the last answer
    // stays, while a failed request leaves the result empty.
    const translate = async () => {
      const lines = linesToTranslate(yandexInput);
      if (lines.length === 0) throw new Error('Введите хотя бы одну строку для перевода');
      setYandexResult('');
      setYandexResult(JSON.stringify(await runTranslationSandbox(token, mode, lines), null, 2));
    };
    await run(mode, translate, 'Ошибка перевода');
  };

  return {
    /** null: not known yet. */
    yandexConfigured: known?.yandexConfigured ?? null,
    yandexKeyHint: known?.yandexKeyHint ?? '',
    yandexFolderConfigured: known?.folderIdConfigured ?? false,
    yandexFolderHint: known?.folderIdHint ?? '',
    yandexStatusError: status.error,
    reloadYandexStatus: status.reload,
    yandexLoading: busyKey !== null,
    yandexError: error,
    /** The last answer as text. */
    yandexResult,
    yandexInput,
    setYandexInput,
    runYandexTranslate,
  };
}

export type TranslationSandbox = ReturnType<typeof useTranslationSandbox>;
