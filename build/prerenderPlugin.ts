/*
 * Once the bundle exists in memory, builds a second program from the screens, runs it in Node and
 * emits each drawn page as a copy of the start page with its own head, markup and inlined styles.
 * loadScreens() supplies the markup, guestAssets() walks the bundle for scripts, sheets and fonts,
 * and fillStartPage() joins them. The same handler emits the 404 page, the filled templates, a
 * script for the visit counter and a manifest of source digests. A missing chunk, asset or source
 * file throws and so stops the build.
 */
import { createHash } from 'node:crypto';
import { mkdir, mkdtemp, readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build, type Plugin, type ResolvedConfig, type Rolldown } from 'vite';
import { fillStartPage, type GuestAssets } from './prerenderShell.ts';

/**
 * chunkOf() compares these paths with the end of a chunk's entry module, so when a file moves, its
 * path here must change too.
 */
const START = 'index.html';
const SCREENS = 'src/pages/guest/GuestAuthShell.tsx';
const VISIT_COUNTER = 'src/startPage/trackCurrentPageOnce.ts';
const FONTS = /golos-text-(?:cyrillic|latin)-wght-normal-[^/]*\.woff2$/;

/** Files in `public/` that hold `%NAMES%` of settings. */
const TEMPLATES = ['robots.txt', 'sitemap.xml', 'llms.txt', 'openapi/public-quote.yaml'];

/**
 * Paths from the project root whose digests go into content-source-manifest.json. If a file is
 * gone, readFile rejects and the build fails.
 */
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

        const startPage = textOf(bundle, 'index.html');
        for (const page of site.drawGuestPages()) {
          const parts = [START, SCREENS, ...(page.livePart ? [page.livePart] : [])];
          const assets = guestAssets(bundle, parts, startPage, config.base);
          // The copies' own styles go in front, so the application's rules win where layer and
          // specificity are equal. They enter only the inlined text, not the list of sheets to
          // load.
          assets.styles = site.COPY_STYLES + assets.styles;
          write(page.file, fillStartPage(startPage, page, assets));
        }
        write('404.html', `<!doctype html>${site.drawNotFoundPage()}`);

        for (const file of TEMPLATES) {
          const template = await readFile(join(config.publicDir, file), 'utf8');
          write(file, fillOpenTexts(template, site.OPEN_TEXTS));
        }
        // Keeps one name across builds and only imports the counter's chunk, whose own name comes
        // from the bundler.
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
    // The import has to finish inside the try, because finally deletes the folder that the program
    // is read from. Once loaded, it lives in memory.
    const screens: typeof import('./prerenderGuest.tsx') = await import(
      pathToFileURL(join(folder, 'screens.mjs')).href
    );
    return screens;
  } finally {
    await rm(folder, { recursive: true });
  }
}

function fillOpenTexts(template: string, texts: Record<string, string>): string {
  // A name without a setting stays as it stands, percent signs included. The replacement is a
  // function, so a $ in a value has no special meaning.
  return template.replace(/%([A-Z_]+)%/g, (place, name: string) => texts[name] ?? place);
}

async function sourceManifest(root: string) {
  const digests = CONTENT_SOURCES.map(async (path) => {
    const digest = createHash('sha256').update(await readFile(join(root, path)));
    return [path, digest.digest('hex')];
  });
  return { version: 1, built_at: new Date().toISOString(), sources: Object.fromEntries(await Promise.all(digests)) };
}

/**
 * Finds the chunk whose entry module ends with the given path. A module that the bundler has
 * merged into another chunk is no facade, so it ends in the error below.
 */
function chunkOf(bundle: Rolldown.OutputBundle, source: string): Rolldown.OutputChunk {
  const chunk = Object.values(bundle).find((file) => file.type === 'chunk' && file.facadeModuleId?.endsWith(source));
  if (chunk?.type !== 'chunk') throw new Error(`${source} has no bundle of its own`);
  return chunk;
}

/** The files of these parts in the order in which the application would load them. */
function guestAssets(bundle: Rolldown.OutputBundle, parts: string[], startPage: string, base: string): GuestAssets {
  const scripts = new Set<string>();
  const sheets = new Set<string>();
  // Walks static imports depth first. A chunk is noted before its imports, which also ends cycles,
  // but its sheets come after theirs: if A imports B, the scripts are A, B and the sheets B's,
  // A's, so A's rules can override B's.
  const add = (name: string) => {
    const chunk = bundle[name];
    if (chunk?.type !== 'chunk' || scripts.has(name)) return;
    scripts.add(name);
    chunk.imports.forEach(add);
    for (const sheet of chunk.viteMetadata?.importedCss ?? []) sheets.add(sheet);
  };
  for (const part of parts) add(chunkOf(bundle, part).fileName);

  const address = (name: string) => base + name;
  return {
    fonts: Object.keys(bundle)
      .filter((name) => FONTS.test(name))
      .map(address),
    styleSheets: [...sheets].map(address),
    styles: [...sheets].map((name) => textOf(bundle, name)).join('\n'),
    scripts: [...scripts].map(address).filter((script) => !startPage.includes(script)),
  };
}

function textOf(bundle: Rolldown.OutputBundle, name: string): string {
  const file = bundle[name];
  if (file?.type !== 'asset') throw new Error(`${name} is not in the bundle`);
  return String(file.source);
}
