/**
 * The format of asset bundles: the content build writes them, and the engine reads them.
 *
 * A bundle is a folder `{name}_{version}/`, both in the app's package and on the content server. It
 * contains an `index.json` (`BundleIndex`) and the files that this names. The version is the first
 * five digits of the index's md5. Because the index contains the md5 of every other file, the
 * version identifies the contents of them all.
 *
 * An asset's full path consists of the bundle's folder and the path inside the bundle, for example
 * "gameassets/common-5/common". Assets of different types may have the same path.
 */
export type AssetType =
  | 'prefab'
  | 'atlas'
  /** A single picture. Its path ends in "/spriteFrame". */
  | 'frame'
  | 'audio'
  | 'text'
  | 'json'
  | 'skeleton'
  | 'bytes'
  | 'font';

export interface BundleIndex {
  readonly format: 1;
  readonly name: string;
  /** Prefix of the full paths of all assets in the bundle, for example "gameassets/common-5". */
  readonly folder: string;
  readonly assets: readonly AssetEntry[];
}

export interface AssetEntry {
  readonly type: AssetType;
  /** Path inside the bundle, without a leading "/". */
  readonly path: string;
  /** The asset's description. A small asset is completely in here, so that it needs no file. */
  readonly data?: unknown;
  /** Files in the bundle's folder that belong to the asset, for example the pages of an atlas. */
  readonly files?: readonly FileEntry[];
  /** Assets that must be loaded before this one, for example "atlas:gameassets/common-5/common". */
  readonly uses?: readonly string[];
}

export interface FileEntry {
  readonly name: string;
  readonly size: number;
  readonly md5: string;
}

/** The `data` of an atlas. The files of the atlas are its pages, in their order. */
export interface AtlasData {
  /** Number of pixels in one design unit. */
  readonly scale: number;
  readonly frames: Readonly<Record<string, FrameData>>;
}

/** `data` of a single picture. Its only file is the picture. */
export interface PictureData {
  readonly scale: number;
  readonly slice?: Slice;
}

/**
 * `data` of a sound. Its only file is an MP3, whose header says how much silence the format has
 * added at both ends. Decoders remove this silence, so that a loop repeats without a gap.
 */
export interface AudioData {
  /** In seconds. */
  readonly duration: number;
}

/** `data` of a font. Each of its files contains some of the font's characters. */
export interface FontData {
  readonly family: string;
  /**
   * The characters in each file. Only the first file is loaded with the font, the others when they
   * are needed.
   */
  readonly shards: readonly string[];
}

/** Position of a picture on its page, in pixels. */
export interface FrameData {
  readonly page: number;
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  /**
   * The picture's own size, and the position of this cut-out in it. Positive values for left and
   * top mean that clear borders were cut off. Negative values mean that shadows and hanging parts
   * reach beyond the node that shows the picture; they keep their lengths when a sliced picture is
   * stretched.
   */
  readonly trim?: readonly [left: number, top: number, width: number, height: number];
  /**
   * Borders that keep their size when the picture is stretched, measured from the edges of the
   * cut-out on the page.
   */
  readonly slice?: Slice;
}

/** Borders that keep their size when the picture is stretched, in design units. */
export type Slice = readonly [left: number, top: number, right: number, bottom: number];

/** `data` of a prefab: its root node. Omitted members have the same values as in a new `Node`. */
export interface NodeData {
  readonly name: string;
  readonly x?: number;
  readonly y?: number;
  readonly width?: number;
  readonly height?: number;
  readonly anchorX?: number;
  readonly anchorY?: number;
  readonly scaleX?: number;
  readonly scaleY?: number;
  readonly angle?: number;
  readonly opacity?: number;
  readonly active?: false;
  readonly components?: readonly ComponentData[];
  readonly children?: readonly NodeData[];
}

/** Registered name of a component, and the properties that are set on it. */
export type ComponentData = readonly [type: string, props?: Readonly<Record<string, PropValue>>];

/** A plain value, a reference, or a list or object of these, at any depth. */
export type PropValue =
  | string
  | number
  | boolean
  | null
  | Reference
  | readonly PropValue[]
  | { readonly [key: string]: PropValue };

export type Reference =
  /** A frame: "atlas path#frame name", or the path of a single picture. */
  | { readonly $frame: string }
  | { readonly $asset: string; readonly type: AssetType }
  /**
   * A node of the same prefab: the index of a child on each level, beginning at the root. [] is the
   * root itself.
   */
  | { readonly $node: readonly number[] }
  | { readonly $component: readonly number[]; readonly type: string };

/**
 * `data` of a skeleton: bones with pictures, and named animations that move them. Angles are in
 * degrees, counter-clockwise, and times in seconds. Keys change the bone's own values: `x`, `y` and
 * `angle` are added to them; scales, opacity (0 to 255) and colours are multiplied with them.
 */
export interface SkeletonData {
  readonly bones: readonly BoneData[];
  /**
   * For each skin, a map from picture names to pictures. The skin "default" contains what all skins
   * share.
   */
  readonly skins: Readonly<Record<string, Readonly<Record<string, AttachmentData>>>>;
  readonly animations: Readonly<Record<string, AnimationData>>;
}

/**
 * A bone of a skeleton. In the list of bones, parents come before their children. Opacity and
 * colour also apply to the children.
 */
export interface BoneData {
  readonly name: string;
  readonly parent?: string;
  readonly x?: number;
  readonly y?: number;
  readonly angle?: number;
  readonly scaleX?: number;
  readonly scaleY?: number;
  readonly opacity?: number;
  /** Tint in the form "#rrggbb". The colours of the picture are multiplied by it. */
  readonly color?: string;
  /**
   * Name of the picture that the bone shows, in the current skin. If omitted, the bone's own name
   * is used. An empty string shows no picture.
   */
  readonly picture?: string;
  /**
   * Bones with a higher order are drawn above those with a lower one. If two are equal, the later
   * one in the list is above. 0 if omitted.
   */
  readonly order?: number;
}

/** A picture on a bone. Its centre is at the bone's position, moved by `x` and `y`. */
export interface AttachmentData {
  readonly frame: string;
  readonly x?: number;
  readonly y?: number;
  readonly width?: number;
  readonly height?: number;
  readonly angle?: number;
}

export interface AnimationData {
  readonly duration: number;
  /** The keyframes of each bone, by the bone's name. */
  readonly bones: Readonly<Record<string, BoneKeys>>;
  readonly events?: readonly { readonly time: number; readonly name: string }[];
  /** Seconds of the transition from the previous pose: 0.1 if omitted, and 0 for effects. */
  readonly mix?: number;
}

export type BoneProperty = 'x' | 'y' | 'angle' | 'scaleX' | 'scaleY' | 'opacity';

/** The keys of one bone. Each list is sorted by time. */
export interface BoneKeys extends Readonly<Partial<Record<BoneProperty, readonly Key[]>>> {
  readonly color?: readonly Key<string>[];
  /** Name of the picture that the bone shows from this time on; "" shows none. */
  readonly picture?: readonly (readonly [time: number, picture: string])[];
}

/**
 * A key of an animation. `ease` is the easing from this key to the next. It is linear if omitted,
 * and "step" keeps the value until the next key.
 */
export type Key<T = number> = readonly [time: number, value: T, ease?: string];
