/*
 * Draws the card where an admin tries out translations: the state of the service keys on top, then
 * the text to translate, the buttons that send it and the raw answer. The component keeps no state
 * of its own. Input, flags and answer come in with the sandbox object, and typing, retrying and
 * sending go back through that object's functions.
 */
import { Button, Textarea } from '@mantine/core';
import { FormError } from '@/ui/forms/FormError';
import { ConsoleCard } from '../../controls/ConsoleCard';
import styles from './integrations.module.css';
import { RawAnswer } from './RawAnswer';
import { KeyLine, ServiceKeyStatus } from './ServiceKeyStatus';
import { TRANSLATION_SAMPLE_TEXT } from './translation';
import type { TranslationSandbox } from './useTranslationSandbox';

/**
 * Pairs of the mode that is sent and the label of its button, in the order shown. `as const` keeps
 * the modes literal, so a click passes on one of three known words and not just any string.
 */
const MODES = [
  ['direct', 'Yandex напрямую'],
  ['productNames', 'Как productNames'],
  ['fivepost', 'Как 5 POST (с артикулом)'],
] as const;

export function TranslationSandboxCard(sandbox: TranslationSandbox) {
  // `yandexConfigured` has three states. Null shows a dash in all three status lines, even the one
  // about the folder, and keeps the mode buttons disabled just as false does, because they test
  // `!yandexConfigured`. Filling in the examples needs no key, so that button waits only for a
  // running request.
  const { yandexConfigured, yandexFolderConfigured, yandexLoading, setYandexInput, runYandexTranslate } = sandbox;
  return (
    <ConsoleCard
      title="Yandex Translate песочница"
      note="Проверка перевода en→ru для 5 POST. Ключи берутся с сервера API, не из браузера."
    >
      <ServiceKeyStatus error={sandbox.yandexStatusError} onRetry={sandbox.reloadYandexStatus}>
        <KeyLine name="YANDEX_TRANSLATE_API_KEY" isConfigured={yandexConfigured} hint={sandbox.yandexKeyHint} />
        <p>
          YANDEX_FOLDER_ID:{' '}
          {yandexConfigured === null
            ? '—'
            : yandexFolderConfigured
              ? sandbox.yandexFolderHint || 'задан'
              : 'не задан (может понадобиться для прав API-ключа)'}
        </p>
        <p>
          Провайдер 5 POST:{' '}
          <b>{yandexConfigured === null ? '—' : yandexConfigured ? 'Yandex Translate' : 'не настроен'}</b>
        </p>
      </ServiceKeyStatus>
      <Textarea
        aria-label="Строки для перевода"
        className={styles.raw}
        resize="vertical"
        rows={5}
        spellCheck={false}
        placeholder={'jewelry components\nusb adapter\n0460 jewelry components'}
        value={sandbox.yandexInput}
        onChange={(event) => setYandexInput(event.currentTarget.value)}
      />
      <div className={styles.row}>
        <Button variant="default" disabled={yandexLoading} onClick={() => setYandexInput(TRANSLATION_SAMPLE_TEXT)}>
          Примеры 5 POST
        </Button>
        {MODES.map(([mode, text]) => (
          <Button
            key={mode}
            variant="default"
            disabled={yandexLoading || !yandexConfigured}
            onClick={() => void runYandexTranslate(mode)}
          >
            {text}
          </Button>
        ))}
        <span role="status">{yandexLoading && 'Запрос...'}</span>
      </div>
      <FormError>{sandbox.yandexError}</FormError>
      <RawAnswer label="Ответ Yandex Translate" value={sandbox.yandexResult} />
    </ConsoleCard>
  );
}
