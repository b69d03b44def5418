import { readdir, readFile } from 'node:fs/promises';
import { join, posix } from 'node:path';
import { type ESTree, parseSync, Visitor } from 'vite';

/**
 * The layers of `src/`, from the bottom up. A file may import only from its own layer and the
 * layers below.
 */
const layers = [
  'engine',
  'core',
  'protocol',
  'config',
  'player',
  'ui',
  'platform',
  'board/model',
  'board/view',
  'tasks',
  'rooms',
  'guide',
  'activities',
  'store',
  'passcard',
  'cards',
  'events',
  'perks',
  'app',
];

/**
 * Calls that get the time, a delay or a random number without the engine. A test couldn't control
 * them.
 */
const clockCalls = new Set(['Date', 'setTimeout', 'setInterval', 'requestAnimationFrame']);
const clockMembers = new Set(['Date.now', 'performance.now', 'Math.random']);
const globals = new Set(['globalThis', 'window', 'self']);

/** Checks all of src/ and returns a line for each fault: file, line, reason and what to do. */
export async function checkLayers(projectFolder: string): Promise<string[]> {
  const names = await readdir(join(projectFolder, 'src'), { recursive: true });
  const files = names
    .map((name) => `src/${name.replaceAll('\\', '/')}`)
    .filter((file) => file.endsWith('.ts') && !file.endsWith('.d.ts'))
    .filter((file) => !file.startsWith('src/protocol/generated/'))
    .sort();
  const faults = await Promise.all(
    files.map(async (file) =>
      findLayerFaults(file, await readFile(join(projectFolder, file), 'utf8')),
    ),
  );
  return faults.flat();
}

/**
 * Returns the faults of one file. `file` is its path from the project's folder, with forward
 * slashes.
 */
export function findLayerFaults(file: string, source: string): string[] {
  const layer = layerOf(file);
  if (!layer)
    return [
      `${file}:1: belongs to no layer. Move it into a layer's folder, or add its own to ${THIS_FILE}.`,
    ];

  const faults: string[] = [];
  const report = (start: number, fault: string | null) => {
    if (fault) faults.push(`${file}:${source.slice(0, start).split('\n').length}: ${fault}`);
  };
  const checkImport = (from: ESTree.Expression | null) => {
    if (from?.type === 'Literal' && typeof from.value === 'string') {
      report(from.start, findImportFault(file, layer, from.value));
    }
  };
  const checkClock = (start: number, name: string, forbidden: ReadonlySet<string>) => {
    if (layer === 'engine' || isTest(file) || !forbidden.has(name)) return;
    report(start, `uses ${name}. Take time, delays and random numbers from src/engine.`);
  };

  const { program, errors } = parseSync(file, source);
  for (const { message } of errors) report(0, `can't be read: ${message}`);
  new Visitor({
    ImportDeclaration: (node) => checkImport(node.source),
    ExportAllDeclaration: (node) => checkImport(node.source),
    ExportNamedDeclaration: (node) => checkImport(node.source),
    ImportExpression: (node) => checkImport(node.source),
    TSImportType: (node) => checkImport(node.source),
    MemberExpression: (node) => checkClock(node.start, nameOf(node), clockMembers),
    CallExpression: (node) => checkClock(node.start, nameOf(node.callee), clockCalls),
    NewExpression: (node) => {
      if (node.arguments.length === 0) checkClock(node.start, nameOf(node.callee), clockCalls);
    },
  }).visit(program);
  return faults;
}

const THIS_FILE = 'tools/check/layers.ts';
/**
 * The only module outside `src/` that the game may import. It contains the numbers that tune the
 * game, and imports nothing but types.
 */
const TUNABLES = 'content/tables/tunables';

function findImportFault(file: string, layer: string, from: string): string | null {
  if (/^(pixi\.js|@pixi)(\/|$)/.test(from)) {
    return layer === 'engine' ? null : `imports ${from}. Only src/engine does: use its nodes.`;
  }
  if (!from.startsWith('.')) return null;
  const target = posix.join(posix.dirname(file), from);
  if (!target.startsWith('src/')) {
    if (isTest(file) || target === TUNABLES) return null;
    return `imports ${target} from outside src/. Move what the game needs into src/.`;
  }
  const targetLayer = layerOf(target);
  if (!targetLayer)
    return `imports ${target}, which belongs to no layer. Import from a layer's folder.`;
  if (layers.indexOf(targetLayer) > layers.indexOf(layer)) {
    return `imports ${target}, but ${targetLayer} is above ${layer}. Let ${layer} own a port that ${targetLayer} fills, or send an event.`;
  }
  const [event, targetEvent] = [eventOf(file), eventOf(target)];
  if (event && targetEvent && event !== targetEvent) {
    return `imports ${target} of another event. Move what both need into src/events/common or below.`;
  }
  return null;
}

function layerOf(path: string): string | undefined {
  return layers.find((layer) => path === `src/${layer}` || path.startsWith(`src/${layer}/`));
}

/**
 * Returns the name of the live event whose folder contains the file. Undefined for all other files,
 * including `src/events/common/`.
 */
function eventOf(path: string): string | undefined {
  return /^src\/events\/(?!common\/)([^/]+)\//.exec(path)?.[1];
}

function isTest(file: string): boolean {
  return file.endsWith('.test.ts');
}

/**
 * Returns the source text of an expression such as `a` or `a.b`, without `window` or another global
 * object in front. Returns '' for any other kind of expression.
 */
function nameOf(node: ESTree.Expression | ESTree.Super | ESTree.PrivateIdentifier): string {
  if (node.type === 'Identifier') return node.name;
  if (node.type !== 'MemberExpression' || node.property.type !== 'Identifier') return '';
  const owner = nameOf(node.object as ESTree.Expression);
  return globals.has(owner) ? node.property.name : owner && `${owner}.${node.property.name}`;
}
