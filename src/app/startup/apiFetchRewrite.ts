import { normalizeOrigin } from '@/lib/http/origins';
import { NATIVE_SHELL_SCHEMES } from '@/lib/settings';

/** Inside the native shell the page itself stands on `localhost`, and so do addresses built from its own. */
const LOCAL_API_URL = new RegExp(
  `^(?:(?:${NATIVE_SHELL_SCHEMES.join('|')})//localhost|https?://localhost(?::\\d+)?)(/api(?:[/?#].*)?)$`,
  'i',
);

/** Sends API addresses to the API's own origin; any other address stays as it is. */
export function rewriteApiUrl(url: string, apiOrigin: string): string {
  const origin = normalizeOrigin(apiOrigin);
  if (!origin || url.startsWith(`${origin}/api`)) return url;
  if (url === '/api' || url.startsWith('/api/')) return origin + url;
  const localPath = LOCAL_API_URL.exec(url)?.[1];
  return localPath ? origin + localPath : url;
}

/** Lets the whole application ask for `/api/...`, wherever the page was loaded from. */
export function installApiFetchRewrite(apiOrigin: string): void {
  const platformFetch = window.fetch.bind(window);
  window.fetch = async (input, init) => {
    if (input instanceof Request) {
      const url = rewriteApiUrl(input.url, apiOrigin);
      return platformFetch(url === input.url ? input : await redirectRequest(input, url), init);
    }
    const address = String(input);
    const url = rewriteApiUrl(address, apiOrigin);
    return platformFetch(url === address ? input : url, init);
  };
}

/** The same request to another address. Its body is read first: as a stream it could not be sent over every connection. */
async function redirectRequest(request: Request, url: string): Promise<Request> {
  const { method, headers, credentials, cache, redirect, referrerPolicy, integrity, keepalive, signal } = request;
  const body = method === 'GET' || method === 'HEAD' ? undefined : await request.blob();
  return new Request(url, {
    method,
    headers,
    body,
    credentials,
    cache,
    redirect,
    referrerPolicy,
    integrity,
    keepalive,
    signal,
  });
}
