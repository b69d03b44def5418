import { readdirSync, readFileSync } from 'node:fs';
import { projectFolder } from './paths';

/** The properties that a prefab can set, by the registered name of the component. */
export type Components = ReadonlyMap<string, readonly string[]>;

interface ClassText {
  readonly parent: string;
  readonly file: string;
  readonly registeredName: string | undefined;
  readonly properties: readonly string[];
}

/**
 * The components of the whole game, read off their sources: to load and run the game for this would
 * take longer than the rest of a build.
 */
export function readComponents(): { components: Components; files: readonly string[] } {
  const classes = readClasses();
  const components = new Map<string, readonly string[]>();
  const files = new Set<string>();
  for (const { registeredName, parent, properties, file } of classes.values()) {
    if (!registeredName) continue;
    const all = [...properties];
    let above = parent;
    for (let next = classes.get(above); next; next = classes.get(above)) {
      all.push(...next.properties);
      if (above === 'Component') break;
      above = next.parent;
    }
    if (above !== 'Component') continue;
    components.set(registeredName, all);
    files.add(file);
  }
  return { components, files: [...files].sort() };
}

const classPattern =
  /(?:^@registered\('([^']+)'\)\n)?^(?:export )?(?:abstract )?class (\w+)[^{]* extends (\w+)[^{]*\{\n([\s\S]*?)^\}/gm;
/** Public fields and setters stand two spaces in, as the project's formatter puts them. */
const propertyPattern =
  /^ {2}(?:@\w+ )?(?:override )?(?:(?:declare|accessor) )?(\w+)(?: =|[?!]?:)|^ {2}(?:override )?set (\w+)\(/gm;

function readClasses(): Map<string, ClassText> {
  const classes = new Map<string, ClassText>();
  const source = `${projectFolder}/src`;
  for (const name of readdirSync(source, { recursive: true, encoding: 'utf8' })) {
    if (!name.endsWith('.ts') || name.endsWith('.test.ts')) continue;
    const file = `${source}/${name}`;
    for (const match of readFileSync(file, 'utf8').matchAll(classPattern)) {
      const [, registeredName, className = '', parent = '', body = ''] = match;
      const properties = [...body.matchAll(propertyPattern)].map(([, field, set]) => field ?? set);
      classes.set(className, {
        parent,
        file,
        registeredName,
        properties: properties.filter((property) => property !== undefined),
      });
    }
  }
  // The base of all has no parent, and this one property.
  classes.set('Component', {
    parent: '',
    file: '',
    registeredName: undefined,
    properties: ['enabled'],
  });
  return classes;
}
