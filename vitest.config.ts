import { readdirSync, readFileSync } from 'node:fs';
import { playwright } from '@vitest/browser-playwright';
import type { Plugin } from 'vite';
import { defineConfig, mergeConfig } from 'vitest/config';
import { findChromium } from './scripts/chromium.mjs';
import viteConfig from './vite.config.ts';

/** Wide enough for a machine that is busy with other work; a fault shows by what is missing, not by the clock. */
const PATIENCE = { testTimeout: 60_000, hookTimeout: 60_000, expect: { poll: { timeout: 20_000 } } };

/** Rules and screens begin at noon of this working day in Moscow, whatever day and time zone the machine has. */
const TEST_DAY = process.env.TEST_DAY || '2026-05-20';
const TIME_ZONE = 'Europe/Moscow';
process.env.TZ = TIME_ZONE;

const RULES = ['{src,backend,build}/**/*.test.ts', '{lint,scripts}/*.test.mjs'];

/** Rules that replace a module, a global or the clock, which the next file in the same process would find. */
const RULES_ALONE = ['src', 'backend', 'build', 'lint', 'scripts']
  .flatMap((folder) => readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => `${folder}/${file}`))
  .map((file) => file.replaceAll('\\', '/'))
  .filter((file) => /\.test\.m?[jt]s$/.test(file))
  .filter((file) =>
    /\bvi\.(?:doMock|mock|resetModules|setSystemTime|spyOn|stubEnv|stubGlobal|useFakeTimers)\(/.test(
      readFileSync(file, 'utf8'),
    ),
  );

/** Their source maps are three quarters of what each screen would load. */
const withoutPackageMaps: Plugin = {
  name: 'without-package-maps',
  enforce: 'post',
  transform: (code, id) => (id.includes('/node_modules/') ? { code, map: { mappings: '' } } : null),
};

/** The package holds thousands of icons, five megabytes that each screen would read: it loads those that it shows. */
const singleIcons: Plugin = {
  name: 'single-icons',
  enforce: 'pre',
  transform(code, id) {
    if (!/\/src\/.*\.tsx?$/.test(id)) return null;
    return code.replace(/^import \{([^}]*)\} from '@tabler\/icons-react';/gm, (_, names: string) =>
      names.replace(/(type )?(\w+)(?: as (\w+))?,?/g, (_name, type, icon, alias = icon) =>
        type ? '' : `import ${alias} from '@tabler/icons-react/icons/${icon}';`,
      ),
    );
  },
};

/** Rules run in Node. Screens run in Chromium, with `fetch` answered by the sample back end. */
export default mergeConfig(
  viteConfig,
  defineConfig({
    // What somebody has set for a deployment must not decide about a test.
    envDir: false,
    test: {
      // It is read here only, not in the project.
      browser: { connectTimeout: 5 * 60_000 },
      provide: { beginning: `${TEST_DAY}T12:00` },
      // The clock is the first of them: the rest reads it while it loads.
      setupFiles: ['src/testing/clock.ts'],
      sequence: { setupFiles: 'list' },
      projects: [
        {
          extends: true,
          test: {
            ...PATIENCE,
            name: 'rules',
            environment: 'node',
            include: RULES,
            exclude: RULES_ALONE,
            // Each process loads a module once, not once a file: that is a quarter of the work.
            isolate: false,
          },
        },
        { extends: true, test: { ...PATIENCE, name: 'rules alone', environment: 'node', include: RULES_ALONE } },
        {
          extends: true,
          plugins: [withoutPackageMaps, singleIcons],
          // All packages are found before the first test: a late one would reload the page in the middle of a test.
          optimizeDeps: { entries: ['src/**/*.{ts,tsx}', '!src/**/*.test.ts'], exclude: ['@tabler/icons-react'] },
          test: {
            ...PATIENCE,
            name: 'screens',
            include: ['src/**/*.test.tsx'],
            setupFiles: ['src/testing/setup.ts'],
            browser: {
              enabled: true,
              headless: true,
              screenshotFailures: false,
              provider: playwright({
                // A test is over before the optimizing compilers have earned what they cost.
                launchOptions: {
                  args: ['--js-flags=--no-turbofan --no-maglev'],
                  executablePath: findChromium() ?? undefined,
                },
                contextOptions: { timezoneId: TIME_ZONE },
              }),
              instances: [{ browser: 'chromium' }],
              viewport: { width: 1280, height: 800 },
            },
          },
        },
      ],
    },
  }),
);
