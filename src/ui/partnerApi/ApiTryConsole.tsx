/*
 * Lets a reader edit a request of the partner API, send it from the page and read the answer. One
 * TryRequest in state holds all that can be edited; the address line, the tabs and the command to
 * copy are drawn from it, and edits are merged in through `change`. The login data go to
 * requestToSend at the moment of sending, whereas the command is prepared without them. useAction
 * carries the busy state and the error, and an answer is kept apart from both.
 */
import { Button, NativeSelect, PasswordInput, Textarea, TextInput } from '@mantine/core';
import { useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import { failureText } from '@/lib/http/errorTexts';
import { getApiBaseUrl } from '@/lib/http/origins';
import { sendRequest } from '@/lib/http/request';
import {
  type ApiRequestExample,
  exampleFields,
  hasBody,
  methodsOf,
  type PartnerApiCatalogItem,
  prepareRequest,
  requestSnippet,
  requestToSend,
  type TryAuth,
  type TryRequest,
  tryAddress,
} from '@/lib/partnerApi/tryRequest';
import { parseJson } from '@/lib/wire/json';
import { FormError } from '../forms/FormError';
import { SectionTabs } from '../SectionTabs';
import styles from './ApiTryConsole.module.css';
import { CopyButton } from './CopyButton';

interface ApiTryConsoleProps {
  item: PartnerApiCatalogItem;
  tryAuth: TryAuth;
  /**
   * Only the starting value of the key field; a later change of this prop does not reach the
   * request.
   */
  defaultBearer?: string;
  /** Login and company were filled in, and the guide says so. */
  autoTestPrefill?: boolean;
  onClose?: () => void;
}

type FieldTab = 'Params' | 'Headers' | 'Body' | 'Authorization';
const TABS = (['Params', 'Headers', 'Body', 'Authorization'] as const).map((key) => ({ key, text: key }));

/**
 * Used when the guide gives no example, so that the list of examples is not empty.
 */
const BASE_EXAMPLE: ApiRequestExample = { id: 'base', label: 'Базовый запрос' };

interface Answer {
  ok: boolean;
  status: number;
  milliseconds: number;
  /** As it is drawn: JSON indented. */
  text: string;
}

/** Edits a request of the guide, sends it and shows what comes back. Another method needs another `key`. */
export function ApiTryConsole({
  item,
  tryAuth,
  defaultBearer = '',
  autoTestPrefill = false,
  onClose,
}: ApiTryConsoleProps) {
  // A missing list and an empty one are treated alike: both give the single basic example.
  const examples = item.examples?.length ? item.examples : [BASE_EXAMPLE];
  const [example = BASE_EXAMPLE] = examples;
  const [exampleId, setExampleId] = useState(example.id);
  // Worked out on mount only, which is why another item needs a new key. The first method offered
  // is chosen, and the example comes last, so its fields win over those above.
  const [request, setRequest] = useState<TryRequest>(() => ({
    method: methodsOf(item)[0] ?? 'GET',
    path: item.path,
    bearer: defaultBearer,
    ...exampleFields(example, tryAuth),
  }));
  // Opens on the body when there is one to look at, otherwise on the query parameters.
  const [tab, setTab] = useState<FieldTab>(hasBody(request.method) && request.body ? 'Body' : 'Params');
  const [answer, setAnswer] = useState<Answer | null>(null);
  const { busyKey, error, run } = useAction();
  const change = (fields: Partial<TryRequest>) => setRequest((old) => ({ ...old, ...fields }));
  const origin = getApiBaseUrl();

  // Replaces only the fields that the example brings; a path typed before stays. An unknown id
  // falls back to the first example.
  const chooseExample = (id: string) => {
    const chosen = examples.find((one) => one.id === id) ?? example;
    setExampleId(chosen.id);
    change(exampleFields(chosen, tryAuth));
  };
  const send = () =>
    run('send', async () => {
      // The old answer goes first, so that an error is not shown next to the result of an earlier
      // request.
      setAnswer(null);
      // Stands outside the inner try on purpose: a field that cannot be read throws here, and its
      // own message, such as "Вкладка «Тело»: невалидный JSON", is shown instead of one about the
      // network.
      const { url, init } = requestToSend(origin, request, tryAuth);
      const start = performance.now();
      try {
        const response = await sendRequest(url, init);
        const text = await response.text();
        // Taken after the text has been read, so the time covers the whole answer and not just its
        // headers.
        const milliseconds = Math.round(performance.now() - start);
        const parsed = parseJson(text);
        // undefined means that the text is not JSON, and it is shown as it came. A JSON null is a
        // value of its own and is printed as null.
        const shown = parsed === undefined ? text : JSON.stringify(parsed, null, 2);
        // An error status such as 502 is an answer too and ends up here; the catch is for requests
        // that brought none or broke off while being read.
        setAnswer({ ok: response.ok, status: response.status, milliseconds, text: shown });
      } catch (failure) {
        // Thrown again with a readable text, because `run` is what turns a failure into the
        // `error` shown under the button.
        throw new Error(failureText(failure, 'Ошибка сети'));
      }
    });
  return (
    <section className={styles.console} aria-label={item.navLabel}>
      <div className={styles.address}>
        <NativeSelect
          aria-label="Метод запроса"
          data={methodsOf(item)}
          value={request.method}
          onChange={(event) => change({ method: event.currentTarget.value })}
        />
        <TextInput aria-label="URL" readOnly value={tryAddress(origin, { ...request, query: [] })} />
        {onClose && (
          <Button variant="default" onClick={onClose}>
            Закрыть
          </Button>
        )}
      </div>
      <TextInput label="Путь" value={request.path} onChange={(event) => change({ path: event.currentTarget.value })} />
      <NativeSelect
        label="Пример"
        data={examples.map(({ id, label }) => ({ value: id, label }))}
        value={exampleId}
        onChange={(event) => chooseExample(event.currentTarget.value)}
      />
      {item.note && <p>{item.note}</p>}
      {autoTestPrefill && !item.path.includes('/partner/') && (
        <p>{'Логин, пароль и ИНН подставлены из текущей сессии ({{LOGIN}}, {{PASSWORD}}, {{INN}} во вкладке Body).'}</p>
      )}
      <SectionTabs label="Части запроса" tabs={TABS} value={tab} onChoose={setTab} />
      <RequestField tab={tab} request={request} change={change} />
      <div>
        <Button disabled={busyKey !== null} data-one-press onClick={() => void send()}>
          {busyKey ? 'Отправка…' : 'Send'}
        </Button>
      </div>
      <FormError>{error}</FormError>
      {answer && <AnswerView answer={answer} />}
      <Snippet origin={origin} request={request} />
    </section>
  );
}

interface RequestFieldProps {
  tab: FieldTab;
  request: TryRequest;
  change: (fields: Partial<TryRequest>) => void;
}

/**
 * Parameters and key have editors of their own; body and headers share one text area and stay
 * plain text, so half-typed JSON can stand there until the request is sent.
 */
function RequestField({ tab, request, change }: RequestFieldProps) {
  if (tab === 'Params') return <QueryRows request={request} change={change} />;
  if (tab === 'Authorization') {
    return (
      <PasswordInput
        label="Bearer-ключ"
        autoComplete="off"
        value={request.bearer}
        onChange={(event) => change({ bearer: event.currentTarget.value })}
      />
    );
  }
  const field = tab === 'Body' ? 'body' : 'headers';
  return (
    <Textarea
      aria-label={tab}
      className={styles.code}
      spellCheck={false}
      rows={9}
      value={request[field]}
      onChange={(event) => change({ [field]: event.currentTarget.value })}
    />
  );
}

/**
 * Rows are copied on each edit and not changed in place. A row that is switched off stays in the
 * list with its name and value.
 */
function QueryRows({ request: { query }, change }: Omit<RequestFieldProps, 'tab'>) {
  // The position serves as the row's identity. That holds because rows are only added at the end,
  // never removed or reordered here.
  const edit = (place: number, fields: Partial<(typeof query)[number]>) =>
    change({ query: query.map((row, index) => (index === place ? { ...row, ...fields } : row)) });
  return (
    <div className={styles.query}>
      {query.map((row, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a row has no other name while it is typed
        <div key={place}>
          <input
            type="checkbox"
            aria-label={`Передавать ${row.name}`}
            checked={row.enabled}
            onChange={(event) => edit(place, { enabled: event.currentTarget.checked })}
          />
          <TextInput
            aria-label="Параметр"
            placeholder="Параметр"
            value={row.name}
            onChange={(event) => edit(place, { name: event.currentTarget.value })}
          />
          <TextInput
            aria-label="Значение"
            placeholder="Значение"
            value={row.value}
            onChange={(event) => edit(place, { value: event.currentTarget.value })}
          />
        </div>
      ))}
      <Button variant="default" onClick={() => change({ query: [...query, { name: '', value: '', enabled: true }] })}>
        Добавить параметр
      </Button>
    </div>
  );
}

/** An answer may be megabytes long. */
const SHOWN_LENGTH = 50_000;

/**
 * Cuts only what is drawn: of 60000 characters the first 50000 appear, with a note that gives both
 * numbers. A text of exactly 50000 is shown whole and without the note.
 */
function AnswerView({ answer: { ok, status, milliseconds, text } }: { answer: Answer }) {
  return (
    <div className={styles.answer} role="status">
      <p data-ok={ok}>
        {status} · {milliseconds} мс
      </p>
      <pre className="allow-text-select">{text.slice(0, SHOWN_LENGTH)}</pre>
      {text.length > SHOWN_LENGTH && (
        <p>
          Показано начало ответа: {SHOWN_LENGTH} из {text.length} знаков.
        </p>
      )}
    </div>
  );
}

/** The request as a command; without one while a field cannot be read. */
function Snippet({ origin, request }: { origin: string; request: TryRequest }) {
  let snippet: string;
  try {
    // Prepared anew on each render, so the command follows the fields as they are typed.
    snippet = requestSnippet(prepareRequest(origin, request));
  } catch {
    // No message here, since half-typed JSON is normal while editing; the same mistake is reported
    // when the request is sent.
    return null;
  }
  return (
    <div className={styles.answer}>
      <CopyButton text={snippet} variant="default">
        Скопировать команду
      </CopyButton>
      <pre className="allow-text-select">{snippet}</pre>
    </div>
  );
}
