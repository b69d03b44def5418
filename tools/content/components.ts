import { readdirSync, readFileSync } from 'node:fs';
import { type ESTree, parseSync } from 'vite';
import { projectFolder } from './paths';

/** The properties that a prefab can set, by the component's registered name. */
export type Components = ReadonlyMap<string, readonly string[]>;

interface ClassInfo {
  readonly name: string;
  readonly parent: string;
  readonly file: string;
  readonly registeredName: string | undefined;
  readonly properties: readonly string[];
}

/**
 * Finds all components of the game and the files that define them. Reads the source code, because
 * loading the game for this would take longer than the rest of a build.
 */
export function readComponents(): { components: Components; files: readonly string[] } {
  const classes = readClasses();
  const components = new Map<string, readonly string[]>();
  const files = new Set<string>();
  for (const info of classes) {
    if (!info.registeredName) continue;
    const properties = settableProperties(info, classes);
    if (!properties) continue;
    components.set(info.registeredName, properties);
    files.add(info.file);
  }
  return { components, files: [...files].sort() };
}

/**
 * Returns the settable properties of the class and its ancestors, or undefined if it doesn't
 * descend from `Component`.
 */
function settableProperties(info: ClassInfo, classes: readonly ClassInfo[]): string[] | undefined {
  if (info.parent === 'Component') return [...info.properties, 'enabled'];
  const namesakes = classes.filter((other) => other.name === info.parent && other !== info);
  const parent = namesakes.find(({ file }) => file === info.file) ?? namesakes[0];
  const above = parent && settableProperties(parent, classes);
  return above && [...info.properties, ...above];
}

function readClasses(): ClassInfo[] {
  const source = `${projectFolder}/src`;
  return readdirSync(source, { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('.ts') && !/\.(test|d)\.ts$/.test(name))
    .flatMap((name) => {
      const text = readFileSync(`${source}/${name}`, 'utf8');
      // In a build in which little has changed, parsing takes most of the time. So the files
      // without a subclass, which are half of all files, are skipped.
      const mayHaveOne = text.includes('class ') && text.includes(' extends ');
      return mayHaveOne ? classesIn(`${source}/${name}`, text) : [];
    });
}

/** Returns the classes at the top level of the file that extend another class. */
function classesIn(file: string, text: string): ClassInfo[] {
  return parseSync(file, text).program.body.flatMap((statement) => {
    const node = 'declaration' in statement ? statement.declaration : statement;
    if (node?.type !== 'ClassDeclaration' || !node.id || !node.superClass) return [];
    return {
      name: node.id.name,
      parent: node.superClass.type === 'Identifier' ? node.superClass.name : '',
      file,
      registeredName: node.decorators.map(registeredNameOf).find(Boolean),
      properties: node.body.body.flatMap(settableNames),
    };
  });
}

function registeredNameOf({ expression: call }: ESTree.Decorator): string | undefined {
  if (call.type !== 'CallExpression' || call.callee.type !== 'Identifier') return undefined;
  const [name] = call.arguments;
  return call.callee.name === 'registered' && name?.type === 'Literal'
    ? `${name.value}`
    : undefined;
}

/**
 * Returns the name of a public field or setter that prefabs can set, and an empty list for all
 * other members.
 */
function settableNames(member: ESTree.ClassElement): string[] {
  if (!('key' in member) || member.key.type !== 'Identifier' || member.static) return [];
  if ((member.accessibility ?? 'public') !== 'public') return [];
  const isSettable = 'kind' in member ? member.kind === 'set' : !member.readonly;
  return isSettable ? [member.key.name] : [];
}
