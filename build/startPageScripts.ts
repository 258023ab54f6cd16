import { build, type Plugin, type ResolvedConfig } from 'vite';

const INLINE_SCRIPT = /<script data-inline="([^"#]+)#(\w+)"><\/script>/g;
const ENTRY = 'virtual:start-page-script';

/**
 * Fills `<script data-inline="/src/file.ts#start"></script>` with a classic script that holds the module, all it imports
 * and the call `start()`. Such a script runs while the page is parsed, long before any module of the application.
 */
export function startPageScripts(): Plugin {
  let config: ResolvedConfig;
  /** The development server sends the page again and again; the scripts change only with a file. */
  const filled = new Map<string, Promise<string>>();
  return {
    name: 'quarn:start-page-scripts',
    configResolved(resolved) {
      config = resolved;
    },
    configureServer(server) {
      server.watcher.on('all', () => filled.clear());
    },
    transformIndexHtml(html) {
      const page = filled.get(html) ?? fillInlineScripts(html, config);
      filled.set(html, page);
      return page;
    },
  };
}

export async function fillInlineScripts(html: string, config: ResolvedConfig): Promise<string> {
  const places = [...html.matchAll(INLINE_SCRIPT)];
  const scripts = await Promise.all(
    places.map(async ([place, file = '', start = '']) => ({ place, code: await bundleScript(file, start, config) })),
  );
  return scripts.reduce((page, { place, code }) => page.replace(place, () => `<script>${code}</script>`), html);
}

async function bundleScript(file: string, start: string, config: ResolvedConfig): Promise<string> {
  const result = await build({
    configFile: false,
    root: config.root,
    mode: config.mode,
    envDir: config.envDir,
    envPrefix: config.envPrefix,
    resolve: { alias: config.resolve.alias },
    logLevel: 'error',
    plugins: [
      {
        name: 'quarn:start-page-entry',
        resolveId: (id) => (id === ENTRY ? ENTRY : undefined),
        load: (id) => (id === ENTRY ? `import { ${start} } from ${JSON.stringify(file)};\n${start}();` : undefined),
      },
    ],
    build: {
      write: false,
      copyPublicDir: false,
      rolldownOptions: {
        input: ENTRY,
        output: { format: 'iife' },
        // A library that only the rest of an imported file needs would leave pieces of itself in every page.
        treeshake: { moduleSideEffects: false },
      },
    },
  });
  const [bundle] = [result].flat();
  const chunk = bundle && 'output' in bundle ? bundle.output[0] : undefined;
  if (!chunk) throw new Error(`No script came out of ${file}`);
  // The two texts that would end the script element or confuse its parser.
  return chunk.code.trim().replace(/<\/(script)|<!--/gi, (text) => text.replace('<', '\\x3C'));
}
