import { spawnSync } from 'node:child_process';
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { findChromium } from './chromium.mjs';

// Runs on a machine that has only Node and npm, so nothing here comes from node_modules.

export const ROOT = fileURLToPath(new URL('..', import.meta.url));
const INSTALLED_MARK = join(ROOT, 'node_modules/.installed-lock');

/** No build or test run takes this long, even on a busy machine; one that does hangs, and has to fail like any other. */
const STEP_LIMIT_MS = 45 * 60_000;

/** Runs a command in the project's folder and ends this process when it fails. */
export function run(command, args, env = {}, timeout = 0) {
  const { status, error } = spawnSync(command, args, {
    cwd: ROOT,
    stdio: 'inherit',
    env: { ...process.env, ...env },
    timeout,
  });
  if (error) console.error(error.message);
  if (status !== 0) process.exit(status ?? 1);
}

/** Runs a tool of the project, for example `vite`. */
export function runTool(name, args, env) {
  run(process.execPath, [toolPath(name), ...args], env, STEP_LIMIT_MS);
}

function toolPath(name) {
  const [folder, file = name] = {
    vite: ['vite', 'vite'],
    vitest: ['vitest', 'vitest'],
    tsc: ['typescript', 'tsc'],
    biome: ['@biomejs/biome', 'biome'],
    playwright: ['@playwright/test', 'playwright'],
  }[name];
  const { bin } = JSON.parse(readFileSync(join(ROOT, 'node_modules', folder, 'package.json'), 'utf8'));
  return join(ROOT, 'node_modules', folder, typeof bin === 'string' ? bin : bin[file]);
}

export function ensureNode() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major > 20 || (major === 20 && minor >= 19)) return;
  console.error(`Node.js 20.19 or newer is needed, this is ${process.versions.node}.`);
  process.exit(1);
}

export function ensurePackages() {
  const lock = readFileSync(join(ROOT, 'package-lock.json'), 'utf8');
  if (existsSync(INSTALLED_MARK) && readFileSync(INSTALLED_MARK, 'utf8') === lock) return;
  console.log('Installing packages…');
  run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error']);
  writeFileSync(INSTALLED_MARK, lock);
}

export function ensureChromium() {
  if (findChromium()) return;
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    console.log('Installing Chromium for the browser tests…');
    run('apt-get', ['update', '-qq']);
    run('apt-get', ['install', '-y', '-qq', 'chromium'], { DEBIAN_FRONTEND: 'noninteractive' });
    if (findChromium()) return;
  }
  console.error('Chromium was not found. Install it, or name its path in CHROMIUM_PATH.');
  process.exit(1);
}

/** Builds the portal and the sample server, unless both are newer than every source file. */
export function ensureBuild() {
  const built = join(ROOT, 'dist-server/server.js');
  const sources = 'src docs public build backend index.html vite.config.ts package-lock.json .env'.split(' ');
  if (existsSync(built) && statSync(built).mtimeMs > Math.max(...sources.map((path) => newest(join(ROOT, path)))))
    return;
  runTool('vite', ['build', '--logLevel', 'warn']);
  runTool('vite', ['build', '--logLevel', 'warn', '--config', 'vite.server.config.ts']);
}

function newest(path) {
  if (!existsSync(path)) return 0;
  const entry = statSync(path);
  if (!entry.isDirectory()) return entry.mtimeMs;
  return Math.max(0, ...readdirSync(path).map((name) => newest(join(path, name))));
}
