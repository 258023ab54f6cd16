import { existsSync, statSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { extname, join, resolve, sep } from 'node:path';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import { serve } from '@hono/node-server';
import { isKnownAppPath } from '@/lib/shell/paths';
import { createBackend } from './app';
import { SAMPLE_LOGINS, type SampleLogin } from './sample/logins';
import { readBackendSettings } from './settings';

// Serves a built portal and the sample back end on one address: node server.js [folder]
const SITE = resolve(process.argv[2] ?? 'dist');
const PORT = Number(process.env.PORT) || 4173;

const CONTENT_TYPES: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.map': 'application/json; charset=utf-8',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.txt': 'text/plain; charset=utf-8',
  '.webmanifest': 'application/manifest+json; charset=utf-8',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
  '.xml': 'application/xml; charset=utf-8',
  '.yaml': 'application/yaml; charset=utf-8',
};
const COMPRESSIBLE = /^(?:text|application)\/|svg/;

/** Pages that the build has drawn already; the two route pages lie in folders of their own. */
const DRAWN_PAGES: Record<string, string> = {
  '/': 'seo-shells/home.html',
  '/kalkulyator': 'seo-shells/kalkulyator.html',
  '/faq': 'seo-shells/faq.html',
  '/sklady': 'seo-shells/sklady.html',
  '/o-kompanii': 'seo-shells/o-kompanii.html',
  '/about': 'seo-shells/o-kompanii.html',
  '/app': 'seo-shells/app.html',
};

/** Only messengers may show the portal inside a page of theirs: any other one could lay its own buttons over it. */
const PAGE_POLICY =
  "frame-ancestors 'self' https://web.telegram.org https://web.max.ru; object-src 'none'; base-uri 'self'";

const backend = createBackend(readBackendSettings(process.env));

const server = serve(
  {
    port: PORT,
    hostname: '127.0.0.1',
    fetch: (request) => {
      const url = new URL(request.url);
      return url.pathname.startsWith('/api/') ? backend.fetch(request) : sitePage(request, url);
    },
  },
  () => console.log(greeting()),
);
server.on('error', (error: NodeJS.ErrnoException) => {
  const busy = error.code === 'EADDRINUSE';
  console.error(busy ? `Port ${PORT} is taken. Name another one in PORT.` : error.message);
  process.exit(1);
});

function sitePage(request: Request, url: URL): Promise<Response> {
  const path = decodePath(url.pathname);
  const bare = path.replace(/\/+$/, '') || '/';
  const file = bare !== '/' && extname(bare) && !bare.endsWith('.html') ? insideSite(bare) : null;
  if (file) return sendFile(request, file, 200);
  if (!isKnownAppPath(path)) return sendFile(request, insideSite('404.html') ?? insideSite('index.html'), 404);
  // An address with a tab is the signed-in portal's: it must not show the guest page first.
  const drawn = url.searchParams.has('tab') ? null : insideSite(DRAWN_PAGES[bare] ?? join(bare, 'index.html'));
  return sendFile(request, drawn ?? insideSite('index.html'), 200);
}

function decodePath(path: string): string {
  try {
    return decodeURIComponent(path);
  } catch {
    return path;
  }
}

/** The file of this name in the built folder; null when there is none or the name leads out of it. */
function insideSite(name: string): string | null {
  const file = join(SITE, name);
  return file.startsWith(SITE + sep) && existsSync(file) && statSync(file).isFile() ? file : null;
}

async function sendFile(request: Request, file: string | null, status: number): Promise<Response> {
  if (!file) return new Response('The portal has not been built: npm run build\n', { status: 503 });
  const type = CONTENT_TYPES[extname(file)] ?? 'application/octet-stream';
  const tag = `W/"${statSync(file).mtimeMs.toString(36)}"`;
  const headers = new Headers({
    'Content-Type': type,
    // Names under assets/ change with their contents.
    'Cache-Control': file.startsWith(join(SITE, 'assets') + sep) ? 'public, max-age=31536000, immutable' : 'no-cache',
    ETag: tag,
    Vary: 'Accept-Encoding',
    'X-Content-Type-Options': 'nosniff',
    ...(extname(file) === '.html' && { 'Content-Security-Policy': PAGE_POLICY }),
  });
  if (status === 200 && request.headers.get('if-none-match') === tag) {
    return new Response(null, { status: 304, headers });
  }
  const { body, encoding } = await encodedFile(file, type, request.headers.get('accept-encoding') ?? '');
  if (encoding) headers.set('Content-Encoding', encoding);
  headers.set('Content-Length', String(body.byteLength));
  return new Response(request.method === 'HEAD' ? null : new Uint8Array(body), { status, headers });
}

const compressed = new Map<string, Buffer>();

/** Compressed once for each version of the file. */
async function encodedFile(file: string, type: string, accepted: string) {
  if (!COMPRESSIBLE.test(type) || !accepted.includes('gzip')) return { body: await readFile(file), encoding: null };
  const version = `${file} ${statSync(file).mtimeMs}`;
  const body = compressed.get(version) ?? (await promisify(gzip)(await readFile(file)));
  compressed.set(version, body);
  return { body, encoding: 'gzip' };
}

function greeting(): string {
  const logins = Object.values<SampleLogin>(SAMPLE_LOGINS).map(({ login, password, purpose, secondFactor }) => {
    const code = secondFactor ? `; code ${secondFactor.code}` : '';
    return `  ${login.padEnd(28)}${password.padEnd(14)}${purpose}${code}`;
  });
  return ['', `QUARN: http://localhost:${PORT}`, '', 'Sample logins (login, password, who it is):', ...logins, ''].join(
    '\n',
  );
}
