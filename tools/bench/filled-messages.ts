import protobuf from 'protobufjs';
import { listProtoFiles, protoFolder } from '../proto/build';
import { readProto } from '../proto/generate';

const types = readProto(protoFolder, listProtoFiles());

interface Bounds {
  readonly bytes: number;
  readonly messages: number;
}

/** A message in which a single list or text takes up all the space that the bounds allow. */
export interface Filled {
  /** Path of that list or text, such as "cardData.matchDatas". */
  readonly path: string;
  readonly isList: boolean;
  readonly message: object;
}

/**
 * Messages whose fields are not filled when they are part of another message. Saves are split into
 * many requests, and are measured separately.
 */
const saves: ReadonlySet<string> = new Set(['NcUserSaveData', 'UserData']);
/** Texts that are slow to normalise, to split or to search. */
const texts = ['\u0301\u0327', '9', '1,', '|'];

/**
 * Returns the message in all variants in which a single field is filled. `depth` limits how deep
 * the field may be inside other messages.
 */
export const messagesWithOneField = (name: string, bounds: Bounds, depth = 3): Iterable<Filled> =>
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

/**
 * Returns values that fill the field. A list of texts is filled once with as many texts as
 * possible, and once with as many different ones as possible.
 */
function valuesOf({ type, repeated, resolvedType }: protobuf.Field, bounds: Bounds): unknown[] {
  const { bytes, messages } = bounds;
  const ids = (count: number) => Array.from({ length: count }, (_, id) => String(900_000 + id));
  if (resolvedType instanceof protobuf.Type) return repeated ? [Array(messages).fill({})] : [];
  if (type !== 'string') return repeated ? [Array(bytes).fill(1)] : [];
  if (repeated) return [Array(bytes >> 1).fill(''), ids(bytes >> 3)];
  return texts.map((text) => text.repeat(bytes / Buffer.byteLength(text)));
}
