// Writes what `npm test` complains about in lint and format, as far as it is safe.
import { ensureNode, ensurePackages, runTool } from './prepare.mjs';

ensureNode();
ensurePackages();
runTool('biome', ['check', '--write']);
