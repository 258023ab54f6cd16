import { transform } from 'lightningcss';
import { parseSync, Visitor } from 'vite';

/**
 * What a script or a style sheet imports, types included: the address as it is written, the line, the names taken
 * from there as values, and whether it is loaded later, with `import()`.
 */
export function importsOf(path, text) {
  return path.endsWith('.css') ? styleImports(path, text) : scriptImports(path, text);
}

function scriptImports(path, text) {
  const { program, errors } = parseSync(path, text);
  if (errors.length) throw new Error(`${path} cannot be read: ${errors[0].message}`);

  const found = [];
  const add = (node, lazy = false) => {
    // An export without a source, or an address that is only known when the code runs.
    if (typeof node.source?.value !== 'string') return;
    const values = (node.importKind === 'type' ? [] : (node.specifiers ?? [])).filter(
      (one) => one.importKind !== 'type',
    );
    const names = values.flatMap((one) => one.imported?.name ?? []);
    found.push({ address: node.source.value, line: text.slice(0, node.start).split('\n').length, names, lazy });
  };
  new Visitor({
    ImportDeclaration: (node) => add(node),
    ExportNamedDeclaration: (node) => add(node),
    ExportAllDeclaration: (node) => add(node),
    TSImportType: (node) => add(node),
    ImportExpression: (node) => add(node, true),
  }).visit(program);
  return found;
}

function styleImports(path, text) {
  const { dependencies, exports } = transform({
    filename: path,
    code: Buffer.from(text),
    cssModules: path.endsWith('.module.css'),
    analyzeDependencies: true,
    errorRecovery: true,
  });
  const composed = Object.values(exports ?? {}).flatMap((name) => name.composes);
  return [
    ...dependencies.map(({ url, loc }) => ({ address: url, line: loc.start.line })),
    ...composed.flatMap(({ specifier }) => (specifier ? { address: specifier, line: lineOf(text, specifier) } : [])),
  ].map((found) => ({ ...found, names: [], lazy: false }));
}

const lineOf = (text, part) => text.slice(0, text.indexOf(part)).split('\n').length;
