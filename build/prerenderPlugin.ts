import { createHash } from 'node:crypto';
import { mkdir, mkdtemp, readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build, type Plugin, type ResolvedConfig, type Rolldown } from 'vite';

const SCREENS = 'src/pages/guest/GuestAuthShell.tsx';
const VISIT_COUNTER = 'src/startPage/trackCurrentPageOnce.ts';
const FONTS = /golos-text-(?:cyrillic|latin)-wght-normal-[^/]*\.woff2$/;

/** Files in `public/` that hold `%NAMES%` of settings. */
const TEMPLATES = ['robots.txt', 'sitemap.xml', 'llms.txt', 'openapi/public-quote.yaml'];

const CONTENT_SOURCES = [
  'src/pages/guest/GuestCalculatorIntro.tsx',
  'src/pages/QuarnCalculatorPage.tsx',
  'src/pages/guest/guestWarehouseContent.ts',
  'src/pages/guest/guestFaqContent.ts',
  'src/pages/guest/guestPartnersContent.ts',
  'src/pages/guest/guestWhyChooseContent.ts',
];

/**
 * Writes the public pages beside the start page as files that can be read before a script runs, or without one,
 * and the files for crawlers with them.
 */
export function prerenderGuestPages(): Plugin {
  let config: ResolvedConfig;
  return {
    name: 'quarn:prerender-guest-pages',
    apply: 'build',
    configResolved(resolved) {
      config = resolved;
    },
    generateBundle: {
      // After the start page, of which the pages are copies.
      order: 'post',
      async handler(_options, bundle) {
        const write = (fileName: string, source: string) => this.emitFile({ type: 'asset', fileName, source });
        const site = await loadScreens(config);

        const startPage = bundle['index.html'];
        if (startPage?.type !== 'asset') throw new Error('There is no start page to copy');
        const shell = withGuestAssets(String(startPage.source), bundle, config.base);
        for (const { file, head, markup } of site.drawGuestPages()) write(file, fillShell(shell, head, markup));
        write('404.html', `<!doctype html>${site.drawNotFoundPage()}`);

        for (const file of TEMPLATES) {
          const template = await readFile(join(config.publicDir, file), 'utf8');
          write(file, fillOpenTexts(template, site.OPEN_TEXTS));
        }
        write('public-analytics.js', `import '${config.base}${chunkOf(bundle, VISIT_COUNTER).fileName}';\n`);
        write('content-source-manifest.json', JSON.stringify(await sourceManifest(config.root), null, 2));
      },
    },
  };
}

/** The screens as a program for Node, with the class names and settings of the bundle. */
async function loadScreens({ root, mode, envDir, envPrefix, resolve, define, cacheDir }: ResolvedConfig) {
  await mkdir(cacheDir, { recursive: true });
  // Inside the project, where the libraries that stay outside are found.
  const folder = await mkdtemp(join(cacheDir, 'prerender-'));
  try {
    await build({
      configFile: false,
      root,
      mode,
      envDir,
      envPrefix,
      define,
      resolve: { alias: resolve.alias },
      // Node would read all of the icons' thousands of files.
      ssr: { noExternal: ['@tabler/icons-react'] },
      logLevel: 'error',
      build: {
        ssr: 'build/prerenderGuest.tsx',
        outDir: folder,
        copyPublicDir: false,
        rolldownOptions: { output: { entryFileNames: 'screens.mjs' } },
      },
    });
    const screens: typeof import('./prerenderGuest.tsx') = await import(pathToFileURL(join(folder, 'screens.mjs')).href);
    return screens;
  } finally {
    await rm(folder, { recursive: true });
  }
}

function fillOpenTexts(template: string, texts: Record<string, string>): string {
  return template.replace(/%([A-Z_]+)%/g, (place, name: string) => texts[name] ?? place);
}

async function sourceManifest(root: string) {
  const digests = CONTENT_SOURCES.map(async (path) => {
    const digest = createHash('sha256').update(await readFile(join(root, path)));
    return [path, digest.digest('hex')];
  });
  return { version: 1, built_at: new Date().toISOString(), sources: Object.fromEntries(await Promise.all(digests)) };
}

function chunkOf(bundle: Rolldown.OutputBundle, source: string): Rolldown.OutputChunk {
  const chunk = Object.values(bundle).find((file) => file.type === 'chunk' && file.facadeModuleId?.endsWith(source));
  if (chunk?.type !== 'chunk') throw new Error(`${source} has no bundle of its own`);
  return chunk;
}

function withGuestAssets(startPage: string, bundle: Rolldown.OutputBundle, base: string): string {
  const scripts = new Set<string>();
  const styles = new Set<string>();
  const add = (name: string) => {
    const chunk = bundle[name];
    if (chunk?.type !== 'chunk' || scripts.has(name)) return;
    scripts.add(name);
    chunk.imports.forEach(add);
    for (const sheet of chunk.viteMetadata?.importedCss ?? []) styles.add(sheet);
  };
  add(chunkOf(bundle, SCREENS).fileName);
  const links = [
    ...Object.keys(bundle).filter((n) => FONTS.test(n)).map((n) => `<link rel="preload" as="font" type="font/woff2" crossorigin href="${base}${n}">`),
    ...[...styles].filter((n) => !startPage.includes(n)).map((n) => `<link rel="stylesheet" crossorigin href="${base}${n}">`),
    ...[...scripts].filter((n) => !startPage.includes(n)).map((n) => `<link rel="modulepreload" crossorigin href="${base}${n}">`),
  ];
  return startPage
    .replace('<html lang="ru">', '<html lang="ru" class="guest-mode light-mode" data-public-prerender="true">')
    .replace(/<title>.*?<\/title>/s, '')
    .replace(/<meta\s+name="description".*?>/s, '')
    .replace(/<meta [^>]*id="quarn-[^>]*>/g, '')
    .replace('</head>', `${links.join('\n')}</head>`);
}

function fillShell(shell: string, head: string, markup: string): string {
  return shell.replace('</head>', () => `${head}</head>`).replace('<div id="root"></div>', () => `<div id="root">${markup}</div>`);
}
