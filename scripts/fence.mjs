// Checks every import against the floors of the house, every request for somebody who judges its answer, and the kit's
// controls for their style sheets.
import { readdirSync, readFileSync } from 'node:fs';
import { join, relative, sep } from 'node:path';
import { findFaults } from '../lint/fence.mjs';
import { ROOT } from './prepare.mjs';

const files = ['src', 'backend']
  .flatMap((folder) => readdirSync(join(ROOT, folder), { recursive: true, withFileTypes: true }))
  .map((entry) => relative(ROOT, join(entry.parentPath, entry.name)).split(sep).join('/'))
  .filter((path) => /\.(?:tsx?|css)$/.test(path))
  .map((path) => [path, readFileSync(join(ROOT, path), 'utf8')]);
const faults = findFaults(files);
for (const fault of faults) console.error(fault);
if (faults.length) process.exit(1);
console.log(`${files.length} files keep to their floors.`);
