// Installs what is missing, builds when something changed, and serves the portal with the sample back end.
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { parseEnv } from 'node:util';
import { ensureBuild, ensureFreePort, ensureNode, ensurePackages, ROOT, run } from './prepare.mjs';

ensureNode();
const file = join(ROOT, '.env');
const settings = { ...(existsSync(file) && parseEnv(readFileSync(file, 'utf8'))), ...process.env };
await ensureFreePort(Number(settings.PORT) || 4173);
ensurePackages();
ensureBuild();
run(process.execPath, ['dist-server/server.js'], settings);
