export interface BundlePath {
  /** Key of the bundle lists: "gameassets_common5". */
  readonly bundle: string;
  /** Where its assets' paths begin: "gameassets/common-5". */
  readonly folder: string;
  /** The asset's path in the bundle: "common". */
  readonly inside: string;
  readonly priority: number;
}

/**
 * The bundle of an asset. Below a root, folders that begin with "-" only group; the first other one
 * is the bundle. A number at its end is its priority and stays part of the name.
 */
export function bundlePath(asset: string): BundlePath | null {
  const match = /^((?:gameassets|remote|i18n)\/(?:-[^/]*\/)*([^-/][^/]*))\/(.+)$/.exec(asset);
  if (!match) return null;
  const [, folder = '', name = '', inside = ''] = match;
  return {
    bundle: folder.replaceAll('/', '_').replaceAll('-', '').toLowerCase(),
    folder,
    inside,
    priority: Number(/-(\d+)$/.exec(name)?.[1] ?? 1),
  };
}
