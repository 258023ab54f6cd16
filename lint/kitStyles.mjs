import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { importsOf } from './imports.mjs';

const PACKAGES = fileURLToPath(new URL('../node_modules', import.meta.url));
const KIT = /^@mantine\/[\w-]+$/;
const CLASS = /\bm_[\da-f]+\b/g;

/**
 * The style sheets that a control needs, in the kit's order. The kit's files tell: the module of a control imports its
 * class names and the controls that it is built of, and a sheet holds the rules of those classes.
 */
export function sheetsOfControl(kit, name) {
  const needed = new Set();
  const seen = new Set();
  const visit = (file, kitOfFile) => {
    if (seen.has(file)) return;
    seen.add(file);
    const text = readFileSync(file, 'utf8');
    if (file.endsWith('.css.mjs')) {
      for (const [className] of text.matchAll(CLASS)) needed.add(readSheets(kitOfFile).get(className));
      return;
    }
    for (const { address, names } of importsOf(file, text)) {
      if (address.startsWith('.')) visit(join(dirname(file), address), kitOfFile);
      else if (KIT.test(address)) for (const used of names) visitControl(address, used);
    }
  };
  const visitControl = (owner, control) => {
    const file = readControls(owner).get(control);
    if (file) visit(file, owner);
  };
  visitControl(kit, name);
  // Some classes are mere marks without a rule.
  needed.delete(undefined);
  return [...needed].sort((one, other) => placeOfSheet(one) - placeOfSheet(other));
}

/** Where the kit wants a sheet: after those of the controls that it builds on, and general ones first. */
export function placeOfSheet(sheet) {
  const [kit] = /^@mantine\/[\w-]+/.exec(sheet);
  const place = [...new Set(readSheets(kit).values())].indexOf(sheet);
  // Its other packages are built of the controls of this one.
  return kit === '@mantine/core' ? place : 1000 + place;
}

/** The kit's sheet for each class, in the order of the rules. */
const readSheets = remember((kit) => {
  const folder = join(PACKAGES, kit);
  const parts = existsSync(join(folder, 'styles'))
    ? readdirSync(join(folder, 'styles')).map((name) => `styles/${name}`)
    : ['styles.layer.css'];
  const classesIn = (part) => [...readFileSync(join(folder, part), 'utf8').matchAll(CLASS)].flat();
  const sheets = new Map(
    parts
      .filter((part) => part.endsWith('.layer.css'))
      .flatMap((part) => classesIn(part).map((className) => [className, `${kit}/${part}`])),
  );
  return new Map(classesIn('styles.layer.css').map((className) => [className, sheets.get(className)]));
});

/** The module of each name that the kit exports. */
const readControls = remember((kit) => {
  const index = join(PACKAGES, kit, 'esm/index.mjs');
  return new Map(
    importsOf(index, readFileSync(index, 'utf8')).flatMap(({ address, names }) =>
      names.map((name) => [name, join(dirname(index), address)]),
    ),
  );
});

function remember(read) {
  const known = new Map();
  return (key) => {
    if (!known.has(key)) known.set(key, read(key));
    return known.get(key);
  };
}
