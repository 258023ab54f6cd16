import { availableParallelism } from 'node:os';
import { defineConfig, devices } from '@playwright/test';
import { findChromium } from './scripts/chromium.mjs';

/** `npm test` looks for a free one, so that two copies of the project can test at once. */
const PORT = process.env.JOURNEYS_PORT ?? '4317';
const DESKTOP = { ...devices['Desktop Chrome'], viewport: { width: 1280, height: 800 } };
const LONG = /sendings\.spec\.ts/;

/** Journeys through the built portal, served with the sample back end. */
export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  reporter: 'list',
  // The sample back end and the browser's own processes need the rest. Six at most: a container may count cores it isn't given.
  workers: Math.ceil(Math.min(availableParallelism(), 8) * 0.75),
  // Wide enough for a loaded machine; a fault shows by what is missing, not by the clock.
  timeout: 180_000,
  expect: { timeout: 30_000 },
  use: {
    baseURL: `http://127.0.0.1:${PORT}`,
    locale: 'ru-RU',
    timezoneId: 'Europe/Moscow',
    launchOptions: { executablePath: findChromium() ?? undefined },
  },
  projects: [
    // They wait a minute for a queue. Begun last, they would hold up the end.
    { name: 'desktop, first', use: DESKTOP, testMatch: LONG },
    { name: 'desktop', use: DESKTOP, testIgnore: [LONG, /phone\.spec\.ts/] },
    { name: 'phone', use: { ...devices['Pixel 7'] }, testMatch: /phone\.spec\.ts/ },
  ],
  webServer: {
    command: 'node dist-server/server.js',
    url: `http://127.0.0.1:${PORT}/`,
    // The browser's time zone: late in the evening both must mean the same day by "today".
    env: { PORT, TZ: 'Europe/Moscow' },
    reuseExistingServer: false,
    timeout: 180_000,
  },
});
