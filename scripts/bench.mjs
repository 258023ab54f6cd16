// Measures the built portal against its budgets, with 20,000 shipments: `npm run bench`, or one section: `npm run bench documents`.
import { spawn } from 'node:child_process';
import { findChromium } from './chromium.mjs';
import {
  ensureBuild,
  ensureChromium,
  ensureFreePort,
  ensureNode,
  ensurePackages,
  ROOT,
  withoutSettings,
} from './prepare.mjs';

// The checks stand in this order because each one ends the process with its own message, and the
// cheap ones come before the install and the build.
ensureNode();
ensureChromium();
ensurePackages();
// The settings' `VITE_` names go in blank, so the figures don't depend on somebody's `.env`.
ensureBuild(withoutSettings());

const PORT = await ensureFreePort();
const BASE = `http://127.0.0.1:${PORT}`;

const server = spawn(process.execPath, ['dist-server/server.js'], {
  cwd: ROOT,
  stdio: 'ignore',
  env: { ...process.env, PORT: String(PORT), QUARN_SHIPMENTS: '20000' },
});
let failed = false;
try {
  // `spawn` returns before the server listens. The wait is inside `try`, so a server that stays
  // silent is still killed.
  await answering(BASE);
  const { SECTIONS } = await import('../bench/sections.mjs');
  const [, , only = ''] = process.argv;
  // Without an argument `only` is empty, which every title includes, so all sections run.
  for (const [title, measure] of Object.entries(SECTIONS)) {
    if (title.toLowerCase().includes(only.toLowerCase()))
      print(title, await measure(BASE, findChromium({ whole: true })));
  }
} finally {
  // A living child would keep this process from ending.
  server.kill();
}
process.exitCode = failed ? 1 : 0;

function print(title, figures) {
  console.log(`\n${title}`);
  for (const { name, value, unit, budget } of figures) {
    // Frames last whole refreshes of the screen: three of them are 50 ms, give or take a rounding.
    const over = budget !== undefined && Math.round(value) > budget;
    // Rounded first, 50.4 keeps to a budget of 50 and 50.6 exceeds it. A later good figure doesn't
    // clear the flag.
    failed ||= over;
    const limit = budget === undefined ? '' : `  budget ${budget} ${unit}${over ? '  EXCEEDED' : ''}`;
    console.log(`  ${name.padEnd(56)}${shown(value).padStart(8)} ${unit.padEnd(3)}${limit}`);
  }
}

async function answering(address) {
  // About ten seconds of pauses in all. Any response counts, even an error status, as `fetch`
  // rejects only when no answer comes.
  for (let attempt = 0; attempt < 100; attempt += 1) {
    try {
      await fetch(address);
      return;
    } catch {
      await new Promise((resolve) => setTimeout(resolve, 100));
    }
  }
  throw new Error('The server does not answer');
}

function shown(value) {
  // `Number` drops idle zeros: 0.5 stays 0.5 rather than 0.500, and 12.6 becomes 13.
  return String(value < 1 ? Number(value.toFixed(3)) : Math.round(value));
}
