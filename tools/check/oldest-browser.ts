import data from '@mdn/browser-compat-data/forLegacyNode';
import type { Identifier, SimpleSupportStatement } from '@mdn/browser-compat-data/types';
import { type ESTree, parseSync, Visitor } from 'vite';

/**
 * Major version of the oldest Safari that must run the game. It comes with iOS 15.0, for example on
 * an iPhone 6s.
 */
const OLDEST_SAFARI = 15;

const ignoredNames = new Set([
  // The installed packages check whether these exist before they use them.
  ...['OffscreenCanvas', '.OffscreenCanvas', '.convertToBlob', 'VideoFrame', '.VideoFrame'],
  ...['.displayWidth', '.displayHeight'],
  ...['.requestVideoFrameCallback', '.cancelVideoFrameCallback', '.getPreferredCanvasFormat'],
  ...['Error.captureStackTrace', 'Uint8Array.fromHex', '.userActivation', '.hasBeenActive'],
  // These names are ignored, because members of other objects have the same names.
  ...['.element', '.collections', '.scheduler'],
]);

const isInOldestSafari = ({
  version_added: version,
  prefix,
  flags,
}: SimpleSupportStatement): boolean =>
  Number.parseFloat(String(version).replace('≤', '')) <= OLDEST_SAFARI && !prefix && !flags;

/**
 * Whether the oldest browser has the feature. A feature without data of its own came together with
 * its parent, which is checked separately.
 */
function isSupported(feature: Identifier | undefined): boolean {
  const support = feature?.__compat?.support.safari_ios;
  return !support || [support].flat().some(isInOldestSafari);
}

const membersOf = (feature: Identifier | undefined): [string, Identifier][] =>
  Object.entries(feature ?? {}).filter(([name]) => name !== '__compat') as [string, Identifier][];

/**
 * Whether the oldest browser has a feature. The keys look like `Promise`, `Promise.any` and
 * `.findLast`, which is a member of any object.
 */
const supportByName = new Map<string, boolean>();
for (const [name, object] of [data.api, data.javascript?.builtins].flatMap(membersOf)) {
  supportByName.set(name, isSupported(object));
  for (const [key, feature] of membersOf(object)) {
    const member = `.${key.replace('_static', '')}`;
    const isMemberKnown = isSupported(object) && isSupported(feature);
    supportByName.set(name + member, isMemberKnown);
    supportByName.set(member, isMemberKnown || supportByName.get(member) === true);
  }
}

/** Returns the names that a variable, a parameter or a destructuring pattern declares. */
function declaredBy(node: ESTree.Node | null | undefined): string[] {
  if (node?.type === 'Identifier') return [node.name];
  if (node?.type === 'AssignmentPattern') return declaredBy(node.left);
  if (node?.type === 'RestElement') return declaredBy(node.argument);
  if (node?.type === 'ArrayPattern') return node.elements.flatMap(declaredBy);
  if (node?.type !== 'ObjectPattern') return [];
  return node.properties.flatMap((one) => declaredBy(one.type === 'Property' ? one.value : one));
}

/**
 * Returns the features that the scripts use and the oldest browser lacks. Features are recognised
 * by name alone. So a name that the scripts define themselves is never reported: it may be a
 * polyfill, or a minified variable that happens to have the name of a newer feature.
 */
export function findUnsupportedCode(scripts: readonly string[]): string[] {
  const used = new Set<string>();
  const defined = new Set<string>();
  const declare = (node: ESTree.Node | null) => {
    for (const name of declaredBy(node)) defined.add(name);
  };
  const declareAll = ({ params }: { readonly params: readonly ESTree.Node[] }) =>
    params.forEach(declare);
  const define = (key: ESTree.Node) => {
    if (key.type === 'Identifier') defined.add(`.${key.name}`);
  };
  const use = (node: ESTree.Node) => {
    if (node.type === 'Identifier') used.add(node.name);
  };
  const visitor = new Visitor({
    VariableDeclarator: ({ id }) => declare(id),
    ClassDeclaration: ({ id }) => declare(id),
    FunctionDeclaration(node) {
      declare(node.id);
      declareAll(node);
    },
    FunctionExpression: declareAll,
    ArrowFunctionExpression: declareAll,
    ImportSpecifier: ({ local }) => declare(local),
    MethodDefinition: ({ key }) => define(key),
    PropertyDefinition: ({ key }) => define(key),
    Property: ({ key }) => define(key),
    AssignmentExpression: ({ left }) => left.type === 'MemberExpression' && define(left.property),
    NewExpression: ({ callee }) => use(callee),
    CallExpression: ({ callee }) => use(callee),
    MemberExpression({ object, property, computed }) {
      use(object);
      if (computed || property.type !== 'Identifier') return;
      const member = `.${property.name}`;
      const whole = object.type === 'Identifier' ? object.name + member : member;
      used.add(supportByName.has(whole) ? whole : member);
    },
    Literal(node) {
      if (!('regex' in node)) return;
      const { pattern, flags } = node.regex;
      if (/\(\?(<[=!]|[ims]*-?[ims]+:)/.test(pattern) || flags.includes('v')) {
        used.add(`/${pattern}/${flags}`);
      }
    },
  });
  for (const script of scripts) visitor.visit(parseSync('page.js', script).program);
  const isNewer = (name: string) => name.startsWith('/') || supportByName.get(name) === false;
  const isDefined = (name: string) => defined.has(name.slice(Math.max(name.indexOf('.'), 0)));
  return [...used].filter((name) => isNewer(name) && !isDefined(name) && !ignoredNames.has(name));
}

const units = {
  container_query_length_units: /\dcq(w|h|i|b|min|max)\b/,
  viewport_percentage_units_dynamic: /\ddv(w|h|i|b|min|max)\b/,
  viewport_percentage_units_large: /\dlv(w|h|i|b|min|max)\b/,
  viewport_percentage_units_small: /\dsv(w|h|i|b|min|max)\b/,
};

/**
 * Returns the features that a style sheet uses and the oldest browser lacks. Rules within
 * `@supports` may use any feature.
 */
export function findUnsupportedStyles(sheet: string): string[] {
  const block = /\{(?:[^{}]|\{[^{}]*\})*\}/.source;
  const always = sheet
    .replace(new RegExp(`@supports[^{]*${block}`, 'g'), '')
    .replace(/url\([^)]*\)/g, '');
  const { properties, selectors, types } = data.css;
  const newer = (features: Identifier | undefined, pattern: RegExp) =>
    [...always.matchAll(pattern)]
      .filter(([, name = '']) => !isSupported(features?.[name]))
      .map(([text]) => text);
  return [
    ...newer(properties, /(?<=[{;]\s*)([a-z-]+)(?=\s*:)/g),
    ...newer(selectors, /(?<=:)([a-z-]+)(?=[^{};]*\{)/g),
    ...newer(data.css['at-rules'], /(?<=@)([a-z-]+)/g),
    ...Object.entries(units).flatMap(([name, unit]) =>
      isSupported(types?.length?.[name]) ? [] : (unit.exec(always)?.[0] ?? []),
    ),
  ];
}
