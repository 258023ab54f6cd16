// Installs what is missing, and hands over to the build tool: without arguments to its development server.
import { ensureNode, ensurePackages, runTool } from './prepare.mjs';

ensureNode();
ensurePackages();
runTool('vite', process.argv.slice(2), {}, 0);
