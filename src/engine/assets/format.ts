/**
 * The files of an asset bundle, as the content build writes and the engine reads them.
 *
 * A bundle is a folder `{name}_{version}/`, in the package as on the content server, with an
 * `index.json` (`BundleIndex`) and the files it names. The version is the first five digits of the
 * index's own md5: the index holds the md5 of every other file, so one tag vouches for them all.
 * An asset's full path is the path of the bundle's folder and its path inside it, for example
 * "gameassets/common-5/common"; one path may hold assets of several types.
 */
export type AssetType =
  | 'prefab'
  | 'atlas'
  /** One picture on its own; its path ends in "/spriteFrame". */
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
  /** Where its assets' full paths begin, for example "gameassets/common-5". */
  readonly folder: string;
  readonly assets: readonly AssetEntry[];
}

export interface AssetEntry {
  readonly type: AssetType;
  /** Inside the bundle, without a leading "/". */
  readonly path: string;
  /** Small assets stand in the index itself. */
  readonly data?: unknown;
  /** Files of the bundle's folder that belong to the asset, for example the pages of an atlas. */
  readonly files?: readonly FileEntry[];
  /** Assets that must be there before this one: "atlas:gameassets/common-5/common". */
  readonly uses?: readonly string[];
}

export interface FileEntry {
  readonly name: string;
  readonly size: number;
  readonly md5: string;
}

/** `data` of an atlas; its files are the pages in their order. */
export interface AtlasData {
  /** Pixels for each design unit. */
  readonly scale: number;
  readonly frames: Readonly<Record<string, FrameData>>;
}

/** `data` of a single picture; its only file is the picture. */
export interface PictureData {
  readonly scale: number;
  readonly slice?: Slice;
}

/** `data` of a sound; its only file is an MP3 whose header tells its exact length. */
export interface AudioData {
  /** In seconds. */
  readonly duration: number;
}

/** `data` of a font; each of its files is the face with some of the characters. */
export interface FontData {
  readonly family: string;
  /** The characters of each file. Only the first is loaded with the font, the others on demand. */
  readonly shards: readonly string[];
}

/** Where a picture stands on its page, in pixels. */
export interface FrameData {
  readonly page: number;
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  /**
   * The picture's own size and where this cut of it begins. Positive left and top: clear borders
   * were cut off. Negative: shadows and hanging parts reach beyond the node that shows it, and do
   * so by the same lengths when a sliced picture is stretched.
   */
  readonly trim?: readonly [left: number, top: number, width: number, height: number];
  /** Measured on the cut as it stands on the page. */
  readonly slice?: Slice;
}

/** Borders that keep their size when the picture is stretched, in design units. */
export type Slice = readonly [left: number, top: number, right: number, bottom: number];

/** `data` of a prefab: its root node. Left-out members have the values of a new `Node`. */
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

/** Registered name, then the properties that are set on the new component. */
export type ComponentData = readonly [type: string, props?: Readonly<Record<string, PropValue>>];

/** Plain values, lists and objects of them, and references, at any depth. */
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
  /** A node of the same prefab by child indexes from the root; [] is the root. */
  | { readonly $node: readonly number[] }
  | { readonly $component: readonly number[]; readonly type: string };

/**
 * `data` of a skeleton: bones with pictures, moved by named animations. Angles are degrees,
 * counter-clockwise; times are seconds. Keys change the bone's own values: `x`, `y` and `angle` are
 * added to them, scales, opacity (0 to 255) and colours are multiplied with them.
 */
export interface SkeletonData {
  readonly bones: readonly BoneData[];
  /** Skin name, then picture name to picture. "default" holds what every skin shares. */
  readonly skins: Readonly<Record<string, Readonly<Record<string, AttachmentData>>>>;
  readonly animations: Readonly<Record<string, AnimationData>>;
}

/** Parents stand before their children. Opacity and colour work on the children too. */
export interface BoneData {
  readonly name: string;
  readonly parent?: string;
  readonly x?: number;
  readonly y?: number;
  readonly angle?: number;
  readonly scaleX?: number;
  readonly scaleY?: number;
  readonly opacity?: number;
  /** "#rrggbb", multiplied with the picture. */
  readonly color?: string;
  /** Which of the skin's pictures it shows: that of its own name when left out, none for "". */
  readonly picture?: string;
  /** Higher ones are drawn above lower ones, equal ones in the list's order; 0 when left out. */
  readonly order?: number;
}

/** Its middle stands on the bone, moved by `x` and `y`. */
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
  /** Bone name to its keys. */
  readonly bones: Readonly<Record<string, BoneKeys>>;
  readonly events?: readonly { readonly time: number; readonly name: string }[];
  /** Seconds in which it takes over from the pose before it: 0.1 when left out, 0 for effects. */
  readonly mix?: number;
}

export type BoneProperty = 'x' | 'y' | 'angle' | 'scaleX' | 'scaleY' | 'opacity';

/** Each list in order of time. */
export interface BoneKeys extends Readonly<Partial<Record<BoneProperty, readonly Key[]>>> {
  readonly color?: readonly Key<string>[];
  /** The picture that it shows from then on; "" shows none. */
  readonly picture?: readonly (readonly [time: number, picture: string])[];
}

/** `ease` shapes the way to the next key; linear when left out, "step" holds the value. */
export type Key<T = number> = readonly [time: number, value: T, ease?: string];
