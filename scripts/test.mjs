// Every check of the project, in the order in which they find a fault fastest.
import { ensureBuild, ensureChromium, ensureNode, ensurePackages, run, runTool, withoutSettings } from './prepare.mjs';

const step = (title) => console.log(`\n— ${title}`);

ensureNode();
ensureChromium();
ensurePackages();
step('Types');
runTool('tsc', []);
step('Lint, format and circles');
runTool('biome', ['check', '--error-on-warnings', '--max-diagnostics', '50']);
step('Floors');
run(process.execPath, ['scripts/fence.mjs']);
step('Rules and screens');
runTool('vitest', ['run']);
step('Build and browser journeys');
ensureBuild(withoutSettings());
runTool('playwright', ['test']);
