import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';

const folder = (path: string) => fileURLToPath(new URL(path, import.meta.url));

/** The sample back end with its static file server, as one file for Node. */
export default defineConfig({
  resolve: { alias: { '@backend': folder('./backend'), '@': folder('./src') } },
  publicDir: false,
  build: { ssr: 'backend/server.ts', outDir: 'dist-server', emptyOutDir: true, target: 'node20' },
});
