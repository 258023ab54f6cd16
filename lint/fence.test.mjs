/*
 * Tests the import fence on small made-up files, each a path with a line or two of source. Two
 * tables hold what a file may not and may import, and the tests after them cover raw requests and
 * the kit's style sheets. Expectations look at parts of the fault sentences, so rewording the
 * advice in the rules can break them.
 */
import { expect, it } from 'vitest';
import { findFaults } from './fence.mjs';

const CARGO = 'src/pages/cargo/CargoCard.tsx';
const USERS = 'src/features/admin/sections/users/UsersSection.tsx';

// Each row gives a path, its source and a piece of the advice expected; the first two also fill
// the title of the test.
it.each([
  // Aliases and relative paths lead to the same place.
  [CARGO, `import { Act } from '@/pages/documents/Act';`, 'A section imports from itself'],
  [CARGO, `import { Act } from '../documents/Act';`, 'A section imports from itself'],
  [CARGO, `import { useTab } from '@/app/tabs';`, 'A section imports from itself'],
  ['src/lib/cargo/rows.ts', `import { Badge } from '../../ui/Badge';`, 'src/lib knows no screens'],
  ['src/ui/Badge.tsx', `export { Act } from '../pages/documents/Act';`, 'src/ui knows no section'],
  ['src/app/App.tsx', `import { CargoCard } from '@/pages/cargo/CargoCard';`, 'with import()'],
  ['src/startPage/robots.ts', `import '@/ui/look/global.css';`, 'while it is parsed'],
  ['backend/app.ts', `import { Act } from '../src/pages/documents/Act';`, 'shares only src/lib'],
  ['src/helpers/text.ts', `import { trim } from '@/lib/format/trim';`, 'on no floor'],
  // Types count, and so does what a style sheet takes from another one.
  [CARGO, `import type { Act } from '../documents/Act';`, 'A section imports from itself'],
  [CARGO, `let act: import('../documents/Act').Act;`, 'A section imports from itself'],
  ['src/pages/cargo/Card.module.css', `.card { composes: box from '../documents/Act.module.css'; }`, 'from itself'],
  ['src/ui/look/global.css', `@import '@/pages/cargo/print.css';`, 'src/ui knows no section'],
  // The sample back end and the helpers of the tests stay out of the product, however they are loaded.
  [CARGO, `import { rows } from '@backend/sample/rows';`, 'Only tests import from backend'],
  [CARGO, `const load = () => import('@/testing/render');`, 'Only tests import from src/testing'],
  // The console has rooms of its own.
  [USERS, `import { rights } from '../presets/rights';`, 'section of the console'],
  ['src/features/admin/adminTabs.tsx', `import { Users } from './sections/users/Users';`, 'loads its sections with'],
])('%s may not say: %s', (path, text, advice) => {
  expect(findFaults([[path, `\n${text}`]])).toEqual([expect.stringContaining(`${path}:2 imports `)]);
  expect(findFaults([[path, text]])[0]).toContain(advice);
});

// The counterparts of the refusals above: another section is fine when loaded with import(), a
// test file may use the test helpers and the back end, and a url() in a style sheet raises no
// fault.
it.each([
  [CARGO, `import { rows } from '@/lib/cargo/rows'; import { Badge } from '../../ui/Badge'; import './details/Map';`],
  [CARGO, `const Act = lazy(() => import('../documents/Act'));`],
  ['src/pages/cargo/CargoCard.test.tsx', `import '@/testing/render'; import { rows } from '@backend/sample/rows';`],
  [USERS, `import { adminRequest } from '../../adminRequest'; const load = () => import('../presets/Presets');`],
  ['src/ui/Map.module.css', `.map { background: url('/guest/map.svg'), url('./map.png'); }`],
])('%s may say: %s', (path, text) => {
  expect(findFaults([[path, text]])).toEqual([]);
});

it('lets requests go out only where their answers are judged', () => {
  // Reduces each fault to the line number it names, as a string, so an expectation reads as the
  // list of lines at fault.
  const linesIn = (path, ...lines) =>
    findFaults([[path, lines.join('\n')]]).map((fault) => /:(\d+) calls/.exec(fault)?.[1]);
  const raw = [`fetch('/api/acts');`, `void window.fetch('/api/acts').then(read);`, `sendRequest('/api/acts');`];
  expect(linesIn(CARGO, ...raw)).toEqual(['1', '2', '3']);
  // In this file the third line, the call of sendRequest, is allowed, while both forms of fetch
  // are still reported.
  expect(linesIn('src/lib/cargo/cargoRequests.ts', ...raw)).toEqual(['1', '2']);
  for (const path of ['src/lib/http/request.ts', 'src/pages/cargo/CargoCard.test.tsx']) {
    expect(linesIn(path, ...raw)).toEqual([]);
  }
  // A hook may call its own load so.
  expect(linesIn(CARGO, 'const { items, fetch } = useStaff();', 'fetch();')).toEqual([]);
  // Renaming binds only load, so fetch on the next line is still the browser's own function. In
  // the case before, the destructured name shadows it.
  expect(linesIn(CARGO, 'const { fetch: load } = useStaff();', 'fetch();')).toEqual(['2']);
});

it('asks for the style sheets of a control and of those that it is built of, in the order of the kit', () => {
  // ButtonProps is imported as a type only, so it must not ask for the styles of Button; the check
  // below expects that sheet to be absent from the fault.
  const dialog = ['src/ui/Dialog.tsx', `import { type ButtonProps, Modal } from '@mantine/core';`];
  const sheet = (name) => `@mantine/core/styles/${name}.layer.css`;
  const styles = (...names) => ['src/ui/look/mantine.css', names.map((name) => `@import "${sheet(name)}";`).join('\n')];

  // The default turns a missing fault into an empty string, so the match below fails with a
  // readable message instead of a type error.
  const [fault = '', ...others] = findFaults([dialog, styles('UnstyledButton', 'CloseButton')]);
  expect(others).toEqual([]);
  expect(fault).toMatch(/^src\/ui\/Dialog\.tsx:1 uses Modal without its styles/);
  for (const name of ['Modal', 'ModalBase', 'Overlay']) expect(fault).toContain(sheet(name));
  for (const name of ['CloseButton', 'Button', 'Table']) expect(fault).not.toContain(sheet(name));

  // The same two sheets in reverse order: UnstyledButton now comes second although the kit puts it
  // first, so the advice is to move it before CloseButton.
  expect(findFaults([styles('CloseButton', 'UnstyledButton')])).toEqual([
    expect.stringContaining(`Put it before ${sheet('CloseButton')}`),
  ]);
});
