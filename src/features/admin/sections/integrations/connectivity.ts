/*
 * Checks the chain from browser to API to database and sums it up in one verdict.
 * `checkConnectivity` runs two probes from the browser and one admin request side by side, passes
 * the three results to `connectivityVerdict`, and packs everything into a JSON text.
 * `verdictOfReport` later takes the verdict out of that text again, so the report is all a caller
 * has to keep.
 */
import { errorTextFromBody, unexplainedText } from '@/lib/http/errorTexts';
import { getApiBaseUrl } from '@/lib/http/origins';
import { fetchJson } from '@/lib/http/request';
import { CONFIGURED_API_ORIGIN } from '@/lib/settings';
import { parseJson } from '@/lib/wire/json';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';
import { adminRequest } from '../../adminRequest';

/** How one address answered this browser; in the report as it stands. */
export interface ConnectivityProbeResult {
  name: 'partner_health' | 'auth_config_db';
  url: string;
  ok: boolean;
  status?: number;
  latencyMs: number;
  /** null when the answer is no JSON. */
  body?: unknown;
  /** Only without an answer. */
  error?: string;
}

export interface ConnectivityVerdict {
  /** Customers get their data. Worked out apart from the text, which may warn of something that only matters later. */
  ok: boolean;
  text: string;
}

/**
 * Shared by the failed partner probe and by an admin request that fails in spite of a good status.
 */
const NO_API_TEXT = 'Браузер не получает ответ от API — проверьте VITE_API_ORIGIN и деплой Functions.';

/** Follows the data's way from the database to this browser. Gives the report as indented JSON. */
export async function checkConnectivity(token: string): Promise<string> {
  const pageOrigin = window.location.origin;
  const apiOrigin = getApiBaseUrl();
  // The probes turn their failures into results, so only the admin request can reject here. When
  // it does, the whole check fails and there is no report, whatever the probes found.
  const [partner, authConfig, server] = await Promise.all([
    probe('partner_health', `${apiOrigin || pageOrigin}/api/partner/v1/health`),
    probe('auth_config_db', `${apiOrigin || pageOrigin}/api/auth-config`),
    fetchConnectivitySandbox(token),
  ]);
  const report = {
    checkedAt: new Date().toISOString(),
    summary: connectivityVerdict(partner, authConfig, server),
    frontend: {
      pageOrigin,
      apiOrigin,
      configuredApiOrigin: CONFIGURED_API_ORIGIN || null,
      sameOriginApi: pageOrigin !== '' && pageOrigin === apiOrigin,
    },
    clientProbes: [partner, authConfig],
    server,
  };
  return JSON.stringify(report, null, 2);
}

function fetchConnectivitySandbox(token: string): Promise<WireRecord> {
  return adminRequest(token, '/api/admin-connectivity-sandbox', {
    // A good status that still ends as a failure points to something other than the API answering,
    // such as a host's start page, so the text then names the missing API instead of the status.
    failure: (body, { ok, status }) => errorTextFromBody(body, ok ? NO_API_TEXT : unexplainedText(status)),
  });
}

/** Never fails: no answer is a result too. */
async function probe(name: ConnectivityProbeResult['name'], url: string): Promise<ConnectivityProbeResult> {
  const start = performance.now();
  const latency = () => Math.round(performance.now() - start);
  try {
    // `no-store` keeps the browser's cache out of it: a stored answer would prove nothing about
    // the connection now.
    const { accepted, status, isJson, data } = await fetchJson(url, { cache: 'no-store' });
    return { name, url, ok: accepted, status, latencyMs: latency(), body: isJson ? data : null };
  } catch (failure) {
    // An `Error` with an empty message falls through to `String(failure)`, which gives at least
    // its name.
    const error = (failure instanceof Error && failure.message) || String(failure);
    return { name, url, ok: false, latencyMs: latency(), error };
  }
}

const INCOMPLETE_ANSWER = 'Сервер ответил не полностью. Повторите проверку.';

type Reached = Pick<ConnectivityProbeResult, 'ok'>;

/**
 * Judges from the two probes and the server's own account. `ok` needs four things: the partner
 * probe answered, the database reached, and at least one company and one cargo row. The text names
 * the first problem in the order of the chain, so with neither database nor companies it speaks of
 * the database.
 */
export function connectivityVerdict(partner: Reached, authConfig: Reached, server: WireRecord): ConnectivityVerdict {
  const { database, env, samples } = server;
  // Absent parts would otherwise read as an unreachable database or empty tables and give a wrong
  // verdict. `env` is checked later, because it only affects the text.
  if (!isRecord(database) || !isRecord(samples)) throw new Error(INCOMPLETE_ANSWER);
  // Either witness is enough: the server's own check, or the sign-in settings probe that reached
  // this browser.
  const isDatabaseReached = database.ok === true || authConfig.ok;
  const hasCompanies = (readNumber(samples.accountCompanies) ?? 0) > 0;
  const hasCargo = (readNumber(samples.cachePerevozkiRows) ?? 0) > 0;

  // The order matters, each line relying on the ones before it having passed. The missing cron
  // secret comes last because data still arrives without it, so `ok` stays true beside that
  // warning.
  const text = () => {
    if (!partner.ok) return NO_API_TEXT;
    if (!isRecord(env)) throw new Error(INCOMPLETE_ANSWER);
    if (env.databaseUrlConfigured === false) return 'DATABASE_URL не задан на сервере API (Vercel env).';
    if (!isDatabaseReached) return asText(database.hint) || 'API не подключается к Postgres.';
    if (!hasCompanies) return 'БД доступна, но account_companies пуст — в приложении будет «Нет компаний».';
    if (!hasCargo) {
      return 'БД доступна, но cache_perevozki_rows пуст — грузы не появятся без cron refresh-cache.';
    }
    if (env.cronSecretConfigured === false) {
      return 'Цепочка работает. CRON_SECRET не задан на Vercel — авто-обновление кэша через cron не пойдёт.';
    }
    return 'Фронт → API → Postgres работают, данные в БД есть.';
  };
  return { ok: partner.ok && isDatabaseReached && hasCompanies && hasCargo, text: text() };
}

/** The verdict of a report, for the line above it. `ok` is null while there is none. */
export function verdictOfReport(report: string): { ok: boolean | null; text: string } {
  // Shown before the first check, when the report is still an empty text. Its text also serves a
  // report whose summary has none.
  const prompt = { ok: null, text: 'Нажмите «Проверить», чтобы прогнать цепочку фронт → API → БД.' };
  if (!report) return prompt;
  const parsed = parseJson(report);
  if (!isRecord(parsed) || !isRecord(parsed.summary)) {
    return { ok: null, text: 'Не удалось разобрать результат проверки.' };
  }
  const { ok, text } = parsed.summary;
  return { ok: typeof ok === 'boolean' ? ok : null, text: asText(text) || prompt.text };
}
