import { parseSync, Visitor } from 'vite';

const CHECKED = /^src\/(?!lib\/http\/|testing\/)(?!.*\.test\.\w+$).*\.tsx?$/;
const GLOBALS = ['window', 'globalThis', 'self'];
const PATTERNS = ['VariableDeclarator', 'FunctionDeclaration', 'FunctionExpression', 'ArrowFunctionExpression'];
/** These hand on an answer unread, or show whatever came. */
const MAY_SEND = [
  'src/features/admin/pnl/pnlClient.ts',
  'src/lib/cargo/cargoRequests.ts',
  'src/ui/partnerApi/ApiTryConsole.tsx',
];

/** Requests whose answer nobody judges: the platform's `fetch`, and `sendRequest` but for its few users. */
export function rawRequestsOf(path, text) {
  if (!CHECKED.test(path) || !/\b(?:fetch|sendRequest)\b/.test(text)) return [];
  const calls = [];
  let hasOwnFetch = false;
  const findOwnFetch = (node) => {
    hasOwnFetch ||= [node.id, ...(node.params ?? [])].some(bindsFetch);
  };
  new Visitor({
    ...Object.fromEntries(PATTERNS.map((type) => [type, findOwnFetch])),
    CallExpression: ({ callee, start }) => {
      const isGlobal = callee.type === 'MemberExpression' && GLOBALS.includes(callee.object.name);
      const name = isGlobal ? callee.property.name : callee.name;
      calls.push({ name, isGlobal, line: text.slice(0, start).split('\n').length });
    },
  }).visit(parseSync(path, text).program);
  return calls.filter(({ name, isGlobal }) =>
    name === 'fetch' ? isGlobal || !hasOwnFetch : name === 'sendRequest' && !MAY_SEND.includes(path),
  );
}

/** Some hooks have a function of this name, or take it from another one. */
function bindsFetch(pattern) {
  switch (pattern?.type) {
    case 'Identifier':
      return pattern.name === 'fetch';
    case 'ObjectPattern':
      return pattern.properties.some((property) => bindsFetch(property.value));
    case 'AssignmentPattern':
      return bindsFetch(pattern.left);
    default:
      return false;
  }
}
