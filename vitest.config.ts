import { playwright } from '@vitest/browser-playwright';
import { defineConfig, mergeConfig } from 'vitest/config';
import { findChromium } from './scripts/chromium.mjs';
import viteConfig from './vite.config.ts';

/** Wide enough for a machine that is busy with other work; a fault shows by what is missing, not by the clock. */
const PATIENCE = { testTimeout: 60_000, hookTimeout: 60_000, expect: { poll: { timeout: 20_000 } } };

/** Rules run in Node. Screens run in Chromium, with `fetch` answered by the sample back end. */
export default mergeConfig(
  viteConfig,
  defineConfig({
    // What somebody has set for a deployment must not decide about a test.
    envDir: false,
    test: {
      projects: [
        {
          extends: true,
          test: {
            ...PATIENCE,
            name: 'rules',
            environment: 'node',
            include: ['{src,backend,build}/**/*.test.ts', '{lint,scripts}/*.test.mjs'],
          },
        },
        {
          extends: true,
          // All packages are found before the first test: a late one would reload the page in the middle of a test.
          optimizeDeps: { entries: ['src/**/*.{ts,tsx}', '!src/**/*.test.ts'] },
          test: {
            ...PATIENCE,
            name: 'screens',
            include: ['src/**/*.test.tsx'],
            setupFiles: ['src/testing/setup.ts'],
            browser: {
              enabled: true,
              headless: true,
              connectTimeout: 5 * 60_000,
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
