import { pathToFileURL } from 'node:url';
import { cached } from './cache';
import { sourceHash } from './source-hash';

/** What a "name.folder.ts" exports: assets by the names that their own files would have, less ".ts". */
type Folder = Readonly<Record<string, unknown>>;

/** The one value that the file exports, or that member of it. */
export async function readValue(file: string, member?: string): Promise<unknown> {
  const values = Object.values((await import(pathToFileURL(file).href)) as object);
  if (values.length !== 1) {
    throw new Error(`it exports ${values.length} values, not the one that is the asset`);
  }
  return member === undefined ? values[0] : (values[0] as Folder)[member];
}

/** Cached, so that a folder which has not changed is not even imported. */
export async function membersOf(file: string): Promise<string[]> {
  const list = await cached(`folders/${sourceHash(file)}.json`, async () =>
    Buffer.from(JSON.stringify(Object.keys((await readValue(file)) as Folder))),
  );
  return JSON.parse(Buffer.from(list).toString()) as string[];
}
