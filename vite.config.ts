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
    // The second entry counts visits of pages that are read before the application runs, or without it.
    rolldownOptions: { input: ['index.html', 'src/startPage/trackCurrentPageOnce.ts'] },
  },
  // Packed into one file, a worker would load what only few workbooks need.
  worker: { format: 'es' },
  resolve: { alias: { '@backend': folder('./backend'), '@': folder('./src') } },
});
