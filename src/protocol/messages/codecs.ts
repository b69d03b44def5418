import type { Reader, Writer } from 'protobufjs/minimal.js';

export type Scalar =
  'int32' | 'uint32' | 'int64' | 'uint64' | 'bool' | 'double' | 'string' | 'bytes';

/**
 * Reads and writes the values of one type. Each field refers to its codec directly, because looking
 * it up for every value would be slow.
 */
export interface Codec {
  /**
   * Wire format of a value: 0 is a number of variable length, 1 is eight bytes, 2 is a length
   * followed by that many bytes.
   */
  readonly wire: number;
  /** The value that a field has while it isn't set. */
  readonly empty: unknown;
  read(reader: Reader): unknown;
  write(writer: Writer, value: never): void;
}

const int64: Codec = { wire: 0, empty: 0, read: readLong, write: (to, it) => to.int64(it) };
const noBytes = new Uint8Array(0);

export const codecs: Readonly<Record<Scalar, Codec>> = {
  int32: { wire: 0, empty: 0, read: (from) => from.int32(), write: (to, it) => to.int32(it) },
  uint32: { wire: 0, empty: 0, read: (from) => from.uint32(), write: (to, it) => to.uint32(it) },
  int64,
  // Some unsigned fields contain -1, which means "never ends". If it were read as 2^64 - 1, the
  // next save would lose it.
  uint64: int64,
  bool: { wire: 0, empty: false, read: (from) => from.bool(), write: (to, it) => to.bool(it) },
  double: { wire: 1, empty: 0, read: (from) => from.double(), write: (to, it) => to.double(it) },
  string: { wire: 2, empty: '', read: (from) => from.string(), write: (to, it) => to.string(it) },
  bytes: { wire: 2, empty: noBytes, read: (from) => from.bytes(), write: (to, it) => to.bytes(it) },
};

/** Does the same as `reader.int64`, but creates no object for numbers of up to seven bytes. */
function readLong(reader: Reader): unknown {
  let value = 0;
  for (let pos = reader.pos, unit = 1; pos < reader.len && unit < 2 ** 49; unit *= 128) {
    const byte = reader.buf[pos++]!;
    value += (byte & 127) * unit;
    if (byte < 128) {
      reader.pos = pos;
      return value;
    }
  }
  return reader.int64();
}
