import protobuf from 'protobufjs';
import { listProtoFiles, protoFolder } from '../proto/build';
import { readProto } from '../proto/generate';

const types = readProto(protoFolder, listProtoFiles());

interface Bounds {
  readonly bytes: number;
  readonly messages: number;
}

/** A message of which one list or text takes up all that the bounds allow. */
export interface Filled {
  /** Of that field, as "cardData.matchDatas". */
  readonly path: string;
  readonly isList: boolean;
  readonly message: object;
}

/** A save travels in many requests, and is measured by itself. */
const saves: ReadonlySet<string> = new Set(['NcUserSaveData', 'UserData']);
/** Texts that are slow to fold, to split or to search. */
const texts = ['\u0301\u0327', '9', '1,', '|'];

/** All ways to fill a message of this name, down to `depth` messages within each other. */
export const fillMessage = (name: string, bounds: Bounds, depth = 3): Iterable<Filled> =>
  fill(types.lookupType(name), bounds, depth);

function* fill(type: protobuf.Type, bounds: Bounds, depth: number): Iterable<Filled> {
  for (const field of type.fieldsArray) {
    const { name, repeated: isList } = field;
    const { resolvedType } = field.resolve();
    for (const value of valuesOf(field, bounds)) {
      yield { path: name, isList, message: { [name]: value } };
    }
    if (depth === 0 || !(resolvedType instanceof protobuf.Type) || saves.has(resolvedType.name)) {
      continue;
    }
    for (const inner of fill(resolvedType, bounds, depth - 1)) {
      const message = { [name]: isList ? [inner.message] : inner.message };
      yield { ...inner, path: `${name}.${inner.path}`, message };
    }
  }
}

/** The most there can be of them, and as many as there can be that differ. */
function valuesOf({ type, repeated, resolvedType }: protobuf.Field, bounds: Bounds): unknown[] {
  const { bytes, messages } = bounds;
  const ids = (count: number) => Array.from({ length: count }, (_, id) => String(900_000 + id));
  if (resolvedType instanceof protobuf.Type) return repeated ? [Array(messages).fill({})] : [];
  if (type !== 'string') return repeated ? [Array(bytes).fill(1)] : [];
  if (repeated) return [Array(bytes >> 1).fill(''), ids(bytes >> 3)];
  return texts.map((text) => text.repeat(bytes / Buffer.byteLength(text)));
}
