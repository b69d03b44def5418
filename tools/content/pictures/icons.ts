import { readFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { cached } from '../cache';
import { suggestSimilar } from '../faults';

interface IconPackage {
  readonly icons: Readonly<Record<string, { readonly body: string }>>;
  readonly aliases: Readonly<Record<string, { readonly parent: string; readonly hFlip?: boolean }>>;
}

const file = fileURLToPath(import.meta.resolve('@iconify-json/fluent-emoji/icons.json'));

/**
 * The icon package is a single file of 100 MB, so it is read only once, and only if an icon isn't
 * cached.
 */
let opened: Promise<IconPackage> | null = null;

/** Returns the shapes of an icon, which belong inside an `<svg viewBox="0 0 32 32">`. */
export async function readIconBody(name: string): Promise<string> {
  const bytes = await cached(`icons/${name}.svg`, async () => {
    opened ??= readFile(file, 'utf8').then((text) => JSON.parse(text) as IconPackage);
    return Buffer.from(findIconBody(await opened, name));
  });
  return Buffer.from(bytes).toString();
}

function findIconBody({ icons, aliases }: IconPackage, name: string): string {
  const alias = aliases[name];
  const body = icons[alias?.parent ?? name]?.body;
  if (!body) {
    const advice = suggestSimilar(
      name,
      Object.keys(icons),
      'The icons.json of that package lists all names',
    );
    throw new Error(`there is no icon "${name}" in @iconify-json/fluent-emoji. ${advice}`);
  }
  return alias?.hFlip ? `<g transform="translate(32 0) scale(-1 1)">${body}</g>` : body;
}
