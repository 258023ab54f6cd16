import { posix } from 'node:path';

/** As in tsconfig.json and vite.config.ts; the last one is Vite's own. */
const ALIASES = [
  ['@/', 'src/'],
  ['@backend/', 'backend/'],
  ['/src/', 'src/'],
];

const PRODUCT = /^src\/(?:app|pages|features|ui|lib)\b/;
const TEST = /\.test\.\w+$/;
const WIDGETS_AND_RULES = ['src/ui', 'src/lib'];
const FOR_TESTS = ['src/testing', 'backend'];

/** What each place imports besides itself, and what to do when that is not enough. The first fitting row holds. */
const FLOORS = [
  {
    place: /^src\/lib$/,
    imports: [],
    advice: 'src/lib knows no screens. Move what it needs into src/lib, or let the caller hand it in.',
  },
  {
    place: /^src\/ui$/,
    imports: ['src/lib'],
    advice: 'src/ui knows no section. Move what it needs into src/ui or src/lib, or let the caller hand it in.',
  },
  {
    place: /^src\/pages\/./,
    imports: WIDGETS_AND_RULES,
    advice:
      'A section imports from itself, src/ui and src/lib. Move there what two sections need, or load the other screen with import().',
  },
  {
    place: /^src\/features\/admin\/sections\/./,
    imports: ['src/features/admin', ...WIDGETS_AND_RULES],
    advice:
      'A section of the console imports from itself, src/features/admin, src/ui and src/lib. Move there what two sections need, or load the other screen with import().',
  },
  {
    place: /^src\/features\/admin$/,
    imports: WIDGETS_AND_RULES,
    advice: 'The console loads its sections with import(), and shares only src/ui and src/lib with the portal.',
  },
  {
    place: /^src\/app$/,
    imports: WIDGETS_AND_RULES,
    advice: 'The frame loads sections with import(), in src/app/lazyScreens.ts.',
  },
  {
    place: /^src\/startPage$/,
    imports: ['src/lib'],
    advice: 'These scripts hold up the page while it is parsed. They import from src/lib only.',
  },
  {
    place: /^src\/testing$/,
    imports: ['src/app', ...WIDGETS_AND_RULES, 'backend'],
    advice: 'Helpers for tests know no section. Put those of one section beside its tests.',
  },
  { place: /^src\b/, imports: [], advice: 'This file lies on no floor. ARCHITECTURE.md says what goes where.' },
  { place: /^backend$/, imports: ['src/lib'], advice: 'The sample back end shares only src/lib with the portal.' },
];

/** What is wrong with an import of this file, or null. */
export function faultOfImport(path, { address, lazy }) {
  const target = resolve(path, address);
  if (!target) return null;
  const [from, to] = [homeOf(path), homeOf(target)];
  const floor = FLOORS.find(({ place }) => place.test(from));
  if (!floor || from === to || floor.imports.includes(to)) return null;

  const forTests = FOR_TESTS.includes(to);
  if (TEST.test(path) && forTests) return null;
  if (lazy && PRODUCT.test(from) && PRODUCT.test(to)) return null;
  return forTests && PRODUCT.test(from) ? `Only tests import from ${to}.` : floor.advice;
}

/** The path inside the project; null for packages and for what `public/` serves. */
function resolve(path, address) {
  if (address.startsWith('.')) return posix.join(posix.dirname(path), address);
  const alias = ALIASES.find(([start]) => address.startsWith(start));
  return alias ? posix.normalize(alias[1] + address.slice(alias[0].length)) : null;
}

/** A floor, on the sections' floor a room, and outside of `src` the folder. */
function homeOf(path) {
  // The list of content sources names this screen at this path, so it stands in front of its room.
  if (/^src\/pages\/QuarnCalculatorPage\b/.test(path)) return 'src/pages/calculator';
  const [home] =
    /^src\/(?:pages|features\/admin\/sections)\/[^/]+(?=\/)|^src\/features\/admin(?=\/)|^src\/[^/]+|^[^/]+/.exec(path);
  return home;
}
