export interface BundlePath {
  /** Name of the bundle in the bundle lists, such as "gameassets_common5". */
  readonly bundle: string;
  /** Prefix of the paths of all assets in the bundle, such as "gameassets/common-5". */
  readonly folder: string;
  /** Path of the asset within the bundle, such as "common". */
  readonly inside: string;
  readonly priority: number;
}

/**
 * Returns the bundle to which an asset's path belongs, or null. The bundle is the first folder
 * below the root whose name doesn't begin with "-", because folders with "-" only group bundles. A
 * number at the end of the bundle's folder is its priority, and stays part of its name.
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
