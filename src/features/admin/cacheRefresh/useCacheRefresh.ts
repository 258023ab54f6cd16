import { useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import { maskCredentials } from '@/lib/download/upstreamRequest';
import { errorTextFromBody, failureText as wordFailure } from '@/lib/http/errorTexts';
import { bearerHeaders, fetchJson } from '@/lib/http/request';
import { readNumber } from '@/lib/wire/numbers';
import { isRecord } from '@/lib/wire/record';
import { buildDebugError, buildDebugExchange, type DebugExchange, NO_EXCHANGE } from './debugExchange';

/** A refused refresh is an answer, too: what it says is shown. */
async function postRefresh(token: string, path: string, body?: object) {
  const { accepted, status, data, text } = await fetchJson(path, {
    method: 'POST',
    headers: bearerHeaders(token, body && { 'Content-Type': 'application/json' }),
    body: body && JSON.stringify(body),
  });
  return { accepted, status, data: isRecord(data) ? data : {}, text };
}

interface RefreshedCache {
  path: string;
  /** The field of the answer with the number of records. */
  countField: string;
  /** Shows what a refused refresh answered; else its message stands in place of that. */
  keepAnswer?: boolean;
}

interface RefreshRun {
  body?: object;
  /** Shown as the request where the answer doesn't tell it. Left out, nothing is shown of what was said. */
  fallbackRequest?: string;
  failureText: string;
  doneText?: (count: number) => string;
}

export interface CacheRefresh {
  busy: boolean;
  /** How the last refresh ended. */
  message: string | null;
  debug: DebugExchange;
  clearMessage: () => void;
  /** Gives whether it succeeded. */
  run: (refresh: RefreshRun) => Promise<boolean>;
}

/** Has the back end read one of its copies of the accounting system's lists anew. */
export function useCacheRefresh(token: string, { path, countField, keepAnswer = false }: RefreshedCache): CacheRefresh {
  const [message, setMessage] = useState<string | null>(null);
  const [debug, setDebug] = useState(NO_EXCHANGE);
  const { busyKey, run: start } = useAction(setMessage);

  const run = ({ body, fallbackRequest, failureText, doneText = updatedText }: RefreshRun) =>
    start('refresh', async () => {
      const show = (exchange: (request: string) => DebugExchange) => {
        if (fallbackRequest !== undefined) setDebug(exchange(fallbackRequest));
      };
      const fail = (message: string): never => {
        show((request) => buildDebugError(request, message));
        throw new Error(message);
      };
      setMessage(null);
      setDebug(NO_EXCHANGE);
      const answer = await postRefresh(token, path, body).catch((failure) => fail(wordFailure(failure, failureText)));
      const { accepted, status, text, data } = answer;
      const refusal = accepted ? null : maskCredentials(errorTextFromBody(data, failureText));
      if (refusal && !keepAnswer) fail(refusal);
      show((request) => buildDebugExchange(status, text, data, request));
      if (refusal) throw new Error(refusal);
      setMessage(doneText(readNumber(data[countField]) ?? 0));
    });

  return { busy: busyKey !== null, message, debug, clearMessage: () => setMessage(null), run };
}

const updatedText = (count: number) => `Обновлено: ${count} записей`;
