import { KIT } from '../../content/art/homes';
import type { Picture } from '../../content/art/picture';
import type { Asset } from './assets';
import { suggestSimilar } from './faults';
import type { Source } from './sources';

/**
 * An atlas that the build adds to a bundle. It contains those pictures of the kit (the buttons,
 * panels and icons that all screens share) that the bundle's assets show.
 */
export interface KitAtlas extends Source {
  /** The names of the pictures, each with the source file that refers to it first. */
  readonly wanted: Map<string, string>;
}

const reference = new RegExp(`"${KIT}#([^"]+)"`, 'g');

/**
 * Changes all references to pictures of the kit so that they lead to an atlas in the asset's own
 * bundle. Returns these atlases.
 */
export function redirectToKitAtlases(assets: readonly Asset[]): KitAtlas[] {
  const atlases = new Map<string, KitAtlas>();
  for (const asset of assets) {
    if (asset.type !== 'prefab' && asset.type !== 'skeleton') continue;
    const { file, place } = asset;
    const path = `${place.folder}/${KIT}`;
    const text = JSON.stringify(asset.data).replace(reference, (_, name: string) => {
      const atlas = atlases.get(path) ?? {
        file,
        kind: 'atlas',
        type: 'atlas',
        path,
        place: { ...place, inside: KIT },
        wanted: new Map(),
      };
      atlases.set(path, atlas);
      if (!atlas.wanted.has(name)) atlas.wanted.set(name, file);
      return `"${path}#${name}"`;
    });
    asset.data = JSON.parse(text);
  }
  return [...atlases.values()];
}

/**
 * Returns a picture of the kit. A name like "icon/fox" may also be any icon of the icon package.
 */
export async function findKitPicture(name: string): Promise<Picture> {
  // Imported only here, because most builds find every atlas in the cache.
  const { kitPictures } = await import('../../content/art/atlases/common');
  const drawn = kitPictures[name];
  if (drawn) return drawn;
  const icon = /^icon\/(.+)/.exec(name)?.[1];
  if (!icon) {
    const advice = suggestSimilar(
      name,
      Object.keys(kitPictures),
      'content/art/README.md lists its pictures',
    );
    throw new Error(`the kit has no picture "${name}". ${advice}`);
  }
  await (await import('./pictures/icons')).readIconBody(icon);
  return (await import('../../content/art/icon-picture')).iconPicture(icon);
}
