/*
 * Checks source files, given as pairs of path and text, against the project's rules on imports,
 * raw requests and the style sheets of the UI kit. The imports of each file are read once and
 * shared by three of the four checks, while the check of requests reads the text itself. The
 * result is a flat list of sentences, empty when nothing is wrong.
 */
import { faultOfImport } from './floors.mjs';
import { importsOf } from './imports.mjs';
import { placeOfSheet, sheetsOfControl } from './kitStyles.mjs';
import { rawRequestsOf } from './rawRequests.mjs';

const KIT = '@mantine/';
const KIT_SHEETS = 'src/ui/look/mantine.css';
const TEST = /\.test\.\w+$/;

/** What breaks the order of the house in these files (path and text), one sentence for each place. */
export function findFaults(files) {
  const read = files.map(([path, text]) => ({ path, imports: importsOf(path, text) }));
  return [
    ...read.flatMap(faultsOfImports),
    ...files.flatMap(faultsOfRequests),
    ...missingKitSheets(read),
    ...read.flatMap(misplacedKitSheets),
  ];
}

function faultsOfImports({ path, imports }) {
  return imports.flatMap((used) => {
    const advice = faultOfImport(path, used);
    return advice ? `${path}:${used.line} imports ${used.address}. ${advice}` : [];
  });
}

function faultsOfRequests([path, text]) {
  return rawRequestsOf(path, text).map(
    ({ name, line }) =>
      `${path}:${line} calls ${name}. Take requestJson or requestFile of src/lib/http/request.ts: they know which answers are none.`,
  );
}

/** A control without its style sheet looks right only beside another one that needs the same sheet. */
function missingKitSheets(files) {
  // Sheets count as loaded wherever in the given files they are imported, so the answer depends on
  // the whole set being passed in together.
  const loaded = new Set(files.flatMap(({ imports }) => imports.map(({ address }) => address)));
  const faults = [];
  for (const { path, imports } of files.filter((file) => file.path.startsWith('src/') && !TEST.test(file.path))) {
    for (const { address, line, names } of imports.filter((used) => used.address.startsWith(KIT))) {
      for (const name of names) {
        const missing = sheetsOfControl(address, name).filter((sheet) => !loaded.has(sheet));
        if (!missing.length) continue;
        // A sheet reported once is treated as loaded from then on: if two files use the same
        // control, only the first gets the fault.
        for (const sheet of missing) loaded.add(sheet);
        faults.push(`${path}:${line} uses ${name} without its styles. Add to ${KIT_SHEETS}: ${missing.join(', ')}.`);
      }
    }
  }
  return faults;
}

function misplacedKitSheets({ path, imports }) {
  const sheets = imports
    .filter(({ address }) => address.startsWith(KIT) && address.endsWith('.css'))
    .map(({ address, line }) => ({ address, line, place: placeOfSheet(address) }));
  return sheets.flatMap(({ address, line, place }, index) => {
    // Each sheet is compared with the one just before it. For places 1, 4, 6, 3 the last is at
    // fault, and the advice names the sheet at 4, the first with a higher place.
    if (index === 0 || place >= sheets[index - 1].place) return [];
    const next = sheets.find((sheet) => sheet.place > place);
    return `${path}:${line} loads ${address} too late. Put it before ${next.address}, as the kit does.`;
  });
}
