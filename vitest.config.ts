import { playwright } from '@vitest/browser-playwright';
import { defineConfig, mergeConfig } from 'vitest/config';
import { findChromium } from './scripts/chromium.mjs';
import viteConfig from './vite.config.ts';

/** Rules run in Node. Screens run in Chromium, with `fetch` answered by the sample back end. */
export default mergeConfig(
  viteConfig,
  defineConfig({
    test: {
      projects: [
        {
          extends: true,
          test: { name: 'rules', environment: 'node', include: ['{src,backend,build}/**/*.test.ts'] },
        },
        {
          extends: true,
          // Found late, a dependency would reload the page in the middle of a test.
          optimizeDeps: {
            include: [
              'react-dom',
              'react-dom/client',
              'swr',
              '@tabler/icons-react',
              '@mantine/core',
              '@mantine/hooks',
              '@tanstack/react-virtual',
              'dompurify',
              'leaflet',
              '@capacitor/app',
              '@capacitor/core',
              '@capacitor/filesystem',
              '@capacitor/push-notifications',
              '@capacitor/share',
              'capacitor-secure-storage-plugin',
            ],
          },
          test: {
            name: 'screens',
            include: ['src/**/*.test.tsx'],
            setupFiles: ['src/testing/setup.ts'],
            browser: {
              enabled: true,
              headless: true,
              screenshotFailures: false,
              provider: playwright({ launchOptions: { executablePath: findChromium() ?? undefined } }),
              instances: [{ browser: 'chromium' }],
              viewport: { width: 1280, height: 800 },
            },
          },
        },
      ],
    },
  }),
);
