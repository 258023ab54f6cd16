import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:net';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { parseEnv } from 'node:util';
import { findChromium, HEADLESS_SHELL } from './chromium.mjs';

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
export function runTool(name, args, env, timeout = STEP_LIMIT_MS) {
  run(process.execPath, [toolPath(name), ...args], env, timeout);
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

function fail(text) {
  console.error(text);
  process.exit(1);
}

/** Whether the tools run on it. On others some of them end in a bare syntax error. */
export function isNodeSupported(version) {
  const [major, minor] = version.split('.').map(Number);
  return major === 20 ? minor >= 19 : major > 22 || (major === 22 && minor >= 12);
}

export function ensureNode() {
  const { node } = process.versions;
  if (!isNodeSupported(node)) fail(`Node.js 20.19 or newer of 20, or 22.12 or newer is needed, this is ${node}.`);
}

/** Where a server is to listen; told before anything is built. Without a wish it is any free port. */
export async function ensureFreePort(wanted = 0) {
  const server = createServer();
  try {
    await new Promise((resolve, reject) => server.once('error', reject).listen(wanted, '127.0.0.1', resolve));
  } catch (error) {
    fail(error.code === 'EADDRINUSE' ? `Port ${wanted} is taken. Name another one in PORT.` : error.message);
  }
  const { port } = server.address();
  await new Promise((resolve) => server.close(resolve));
  return port;
}

export function ensurePackages() {
  const lock = join(ROOT, 'package-lock.json');
  if (isInstalled(lock)) return;
  console.log('Installing packages…');
  run('npm', ['ci', '--include=dev', '--no-audit', '--no-fund', '--loglevel=error']);
  writeFileSync(INSTALLED_MARK, readFileSync(lock));
}

function isInstalled(lock) {
  if (existsSync(INSTALLED_MARK) && readFileSync(INSTALLED_MARK).equals(readFileSync(lock))) return true;
  // Somebody has installed them by hand: that leaves only the record of npm itself.
  const record = join(ROOT, 'node_modules/.package-lock.json');
  const isNewer = existsSync(record) && statSync(record).mtimeMs > statSync(lock).mtimeMs;
  return isNewer && existsSync(join(ROOT, 'node_modules/vite'));
}

export function ensureChromium() {
  const found = findChromium();
  if (process.env.CHROMIUM_PATH && !found) fail(`CHROMIUM_PATH names no program: ${process.env.CHROMIUM_PATH}`);
  if (process.env.CHROMIUM_PATH || found?.endsWith(HEADLESS_SHELL)) return;
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    console.log('Installing Chromium for the browser tests…');
    if (!found) run('apt-get', ['update', '-qq']);
    // Beside a whole browser it only saves time, and older systems don't have it.
    if (!installPackage(HEADLESS_SHELL, found ? 60_000 : 0) && !found) installPackage('chromium');
  }
  if (!findChromium()) fail('Chromium was not found. Install it, or name its path in CHROMIUM_PATH.');
}

/** Only the download may be cut short: an installation that is broken off leaves the system's packages half set up. */
function installPackage(name, downloadLimitMs = 0) {
  const patience = ['-o', 'Acquire::http::Timeout=15', '-o', 'Acquire::Retries=1', '-o', 'DPkg::Lock::Timeout=60'];
  const install = (options, timeout) =>
    spawnSync('apt-get', ['install', '-y', '-qq', '--no-remove', ...patience, ...options, name], {
      stdio: name === HEADLESS_SHELL ? 'ignore' : 'inherit',
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
      timeout,
    }).status === 0;
  return install(['--download-only'], downloadLimitMs) && install([], 0);
}

const SETTINGS = ['.env', '.env.local', '.env.production', '.env.production.local'];
const SOURCES = 'src docs public build backend index.html vite.config.ts vite.server.config.ts package-lock.json'
  .split(' ')
  .concat(SETTINGS);
const BUILT_MARK = join(ROOT, 'dist-server/.built-from');

/** Builds the portal and the sample server, unless nothing has changed since they were built. */
export function ensureBuild(env = {}) {
  const sources = sourcesMark(env);
  const isBuilt = [BUILT_MARK, join(ROOT, 'dist/index.html')].every(existsSync);
  if (isBuilt && readFileSync(BUILT_MARK, 'utf8') === sources) return;
  runTool('vite', ['build', '--logLevel', 'warn'], env);
  runTool('vite', ['build', '--logLevel', 'warn', '--config', 'vite.server.config.ts']);
  writeFileSync(BUILT_MARK, sources);
}

/** For checks, which must not work with the API or the texts of somebody's deployment: a blank setting is the default. */
export function withoutSettings() {
  const names = SETTINGS.flatMap(filesAt).flatMap((file) =>
    Object.keys(parseEnv(readFileSync(join(ROOT, file), 'utf8'))),
  );
  return Object.fromEntries(names.filter((name) => name.startsWith('VITE_')).map((name) => [name, '']));
}

/** Another one for every file that was changed, deleted or put back. */
function sourcesMark(env) {
  const mark = createHash('sha256').update(JSON.stringify(env));
  for (const path of SOURCES.flatMap(filesAt)) mark.update(`${path} ${statSync(join(ROOT, path)).mtimeMs}\n`);
  return mark.digest('hex');
}

/** The files of a folder and of those in it, or the file itself; with `/` on every system. */
export function filesAt(path) {
  const place = join(ROOT, path);
  if (!existsSync(place)) return [];
  if (!statSync(place).isDirectory()) return [path];
  return readdirSync(place)
    .sort()
    .flatMap((name) => filesAt(`${path}/${name}`));
}
