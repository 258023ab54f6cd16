// Every check of the project, in the order in which they find a fault fastest: `npm test`. Or what tests one section: `npm test documents`.
import {
  ensureBuild,
  ensureChromium,
  ensureFreePort,
  ensureNode,
  ensurePackages,
  filesAt,
  run,
  runTool,
  withoutSettings,
} from './prepare.mjs';

const step = (title) => console.log(`\n— ${title}`);

const [, , section = ''] = process.argv;
const tests = ['src', 'backend', 'e2e'].flatMap(filesAt).filter((file) => isTestOf(file, section.toLowerCase()));
const journeys = tests.filter((file) => file.startsWith('e2e'));
const parts = tests.filter((file) => !file.startsWith('e2e'));

if (tests.length === 0) {
  console.error(`No test has "${section}" in its path.`);
  process.exit(1);
}
ensureNode();
ensureChromium();
ensurePackages();
if (!section) {
  step('Types');
  runTool('tsc', []);
  step('Lint, format and circles');
  runTool('biome', ['check', '--error-on-warnings', '--max-diagnostics', '50']);
  step('Floors');
  run(process.execPath, ['scripts/fence.mjs']);
}
if (parts.length > 0) {
  step('Rules and screens');
  runTool('vitest', ['run', ...(section ? parts : [])]);
}
if (journeys.length > 0) {
  step('Build and browser journeys');
  ensureBuild(withoutSettings());
  runTool('playwright', ['test', ...(section ? journeys : [])], { JOURNEYS_PORT: await ensureFreePort() });
}

/** A section's tests have its name in their path. The console's folder is called `admin`. */
function isTestOf(file, name) {
  const path = file.toLowerCase().replace('features/admin/', 'features/admin/console/');
  return /\.(?:test|spec)\.tsx?$/.test(path) && path.includes(name);
}
