// Every check of the project, in the order in which they find a fault fastest.
import { ensureBuild, ensureChromium, ensureNode, ensurePackages, runTool } from './prepare.mjs';

const step = (title) => console.log(`\n— ${title}`);

ensureNode();
ensurePackages();
ensureChromium();
step('Типы');
runTool('tsc', []);
step('Стиль и границы слоёв');
runTool('biome', ['check', '--error-on-warnings', '--max-diagnostics', '50']);
step('Правила и экраны');
runTool('vitest', ['run']);
step('Сборка и сценарии в браузере');
ensureBuild();
runTool('playwright', ['test']);
