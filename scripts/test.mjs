// Every check of the project, in the order in which they find a fault fastest.
import { ensureBuild, ensureChromium, ensureNode, ensurePackages, runTool } from './prepare.mjs';

const step = (title) => console.log(`\n— ${title}`);

ensureNode();
ensurePackages();
ensureChromium();
step('Types');
runTool('tsc', []);
step('Lint, format and layers');
runTool('biome', ['check', '--error-on-warnings', '--max-diagnostics', '50']);
step('Rules and screens');
runTool('vitest', ['run']);
step('Build and browser journeys');
ensureBuild();
runTool('playwright', ['test']);
