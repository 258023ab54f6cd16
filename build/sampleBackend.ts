/*
 * Runs the sample back end inside the development server, so that pages and `/api/` share one
 * origin. The config hook reads the settings first, and the request handler later passes them to
 * the back end; requests for other addresses go on to the next handler.
 */
import { getRequestListener } from '@hono/node-server';
import type { Hono } from 'hono';
import { loadEnv, type Plugin } from 'vite';

/** The development server answers `/api/` with the sample back end; editing the back end starts it anew. */
export function sampleBackend(): Plugin {
  let settings: Record<string, string> = {};
  return {
    name: 'quarn-sample-backend',
    // Tests answer requests themselves.
    apply: (_config, { command, mode }) => command === 'serve' && mode !== 'test',
    config(config, { mode }) {
      settings = loadEnv(mode, config.root ?? process.cwd(), ['PORT', 'QUARN_']);
      // Number(undefined) is NaN, so without PORT this gives undefined and Vite takes its default.
      return { server: { port: Number(settings.PORT) || undefined } };
    },
    configureServer(server) {
      let loaded: object | null = null;
      let listener: ReturnType<typeof getRequestListener> | null = null;
      server.middlewares.use(async (request, response, next) => {
        if (!request.url?.startsWith('/api/')) return next();
        try {
          // Asked for on each request: Vite returns the same module object until a file behind it
          // changes, and a new object leads to a new listener.
          const module = await server.ssrLoadModule('/backend/app.ts');
          if (module !== loaded || !listener) {
            loaded = module;
            const { readBackendSettings } = await server.ssrLoadModule('/backend/settings.ts');
            const app: Hono = module.createBackend(readBackendSettings(settings));
            listener = getRequestListener(app.fetch);
          }
          await listener(request, response);
        } catch (failure) {
          next(failure);
        }
      });
    },
  };
}
