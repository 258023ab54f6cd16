import { fileURLToPath } from 'node:url';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';
import { buildInfo } from './build/buildInfo.ts';
import { prerenderGuestPages } from './build/prerenderPlugin.ts';
import { sampleBackend } from './build/sampleBackend.ts';
import { startPageScripts } from './build/startPageScripts.ts';

const folder = (path: string) => fileURLToPath(new URL(path, import.meta.url));

export default defineConfig({
  plugins: [react(), startPageScripts(), buildInfo(), prerenderGuestPages(), sampleBackend()],
  build: {
    rolldownOptions: {
      // The last entry counts visits of pages that are read before the application runs, or without it. The public site is
      // an entry only for the groups below: what it needs then counts as `$initial`.
      input: ['index.html', 'src/pages/guest/GuestAuthShell.tsx', 'src/startPage/trackCurrentPageOnce.ts'],
      output: {
        codeSplitting: {
          // Left alone, the bundler writes a file for each set of screens that share something. A first visit loaded up to
          // 170 of them, and a tenth of what it transferred were headers and what small files lose in compression.
          groups: [
            // All that the counter of visits may load.
            { name: 'visits', test: /[\\/]src[\\/]lib[\\/]analytics[\\/]/, priority: 2 },
            // The frame needs nearly all of what guests need; screens keep files of their own.
            { name: 'start', tags: ['$initial'], test: /[\\/](?:node_modules|src[\\/](?:lib|ui))[\\/]/, priority: 1 },
            // Large modules stay apart, for the sake of screens that do without them.
            { name: 'common', minShareCount: 7, maxModuleSize: 3500 },
          ],
        },
      },
    },
  },
  // Packed into one file, a worker would load what only few workbooks need.
  worker: { format: 'es' },
  resolve: { alias: { '@backend': folder('./backend'), '@': folder('./src') } },
});
