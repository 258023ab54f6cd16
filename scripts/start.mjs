// Installs what is missing, builds when something changed, and serves the portal with the sample back end.
import { existsSync } from 'node:fs';
import { ensureBuild, ensureNode, ensurePackages, run } from './prepare.mjs';

ensureNode();
ensurePackages();
ensureBuild();
if (existsSync('.env')) process.loadEnvFile('.env');
run(process.execPath, ['dist-server/server.js']);
