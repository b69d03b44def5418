/*
 * Turns the loaded parts of an asset into the value that the game uses, with one function per
 * asset type. Images and sounds are decoded by the host, while prefabs and skeletons get a lookup
 * for the assets they refer to. Some functions return a promise and others the value itself, so
 * callers must await the result. `data` is only cast to the expected type, not checked.
 */
import { Atlas } from '../draw/atlas';
import { Frame } from '../draw/frame';
import { fonts } from '../draw/text/fonts';
import { type DecodedImage, host } from '../host/host';
import { Rig } from '../motion/rig';
import { AudioClip } from '../sound/audio-clip';
import type { AssetValues } from './asset';
import type {
  AssetType,
  AtlasData,
  AudioData,
  FontData,
  NodeData,
  PictureData,
  SkeletonData,
} from './format';
import { type AssetLookup, Prefab } from './prefab';

/** What an asset is created from: its description, its files, and the assets that it uses. */
export interface Parts {
  readonly path: string;
  readonly data: unknown;
  /** Empty for a font, which reads each file only when it needs it. */
  readonly files: readonly Uint8Array[];
  readonly read: (file: number) => Promise<Uint8Array>;
  readonly assets: AssetLookup;
}

/**
 * The compiler demands an entry for every `AssetType`, so a new type needs a maker here.
 */
type Makers = { [T in AssetType]: (parts: Parts) => AssetValues[T] | Promise<AssetValues[T]> };

export const makers: Makers = {
  prefab: ({ path, data, assets }) => new Prefab(data as NodeData, path, assets),

  // `Promise.all` keeps the order of the pages, whichever is decoded first.
  atlas: async ({ data, files }) =>
    Atlas.from(await Promise.all(files.map(decode)), data as AtlasData),

  frame: async ({ path, data, files }) =>
    Frame.fromImage(path, await decode(onlyFile(files)), data as PictureData),

  audio: async ({ path, data, files }) => {
    const { duration } = data as AudioData;
    return new AudioClip(path, await host().sound.decode(onlyFile(files), duration));
  },

  skeleton: ({ path, data, assets }) =>
    new Rig(path, data as SkeletonData, (name) => assets.frame(name) as Frame | null),

  // The asset's value is just the family name; `fonts` receives `read` to load the files.
  font: async ({ data, read }) => {
    const { family, shards } = data as FontData;
    await fonts.register(family, shards, read);
    return family;
  },

  // Large texts and tables have a file of their own; small ones are in `data`.
  text: ({ data, files }) => (typeof data === 'string' ? data : decodeText(onlyFile(files))),
  // Compares with undefined because null, 0 and false are valid JSON values.
  json: ({ data, files }) => (data === undefined ? JSON.parse(decodeText(onlyFile(files))) : data),
  bytes: ({ files }) => onlyFile(files),
};

const decode = (bytes: Uint8Array): Promise<DecodedImage> => host().decodeImage(bytes);

const decodeText = (bytes: Uint8Array): string => new TextDecoder().decode(bytes);

/**
 * Throws for zero or several files, but accepts a single file of zero bytes.
 */
function onlyFile(files: readonly Uint8Array[]): Uint8Array {
  const [file] = files;
  if (!file || files.length > 1) throw new Error(`it has ${files.length} files, not one`);
  return file;
}
