/*
 * Checks the generated messages and enums against protobufjs, which reads the same .proto files.
 * `fill` makes values for a message from the table of samples, both codecs encode them, and the
 * bytes and the decoded result must agree. The second test compares the enums.
 */
import protobuf from 'protobufjs';
import { expect, test } from 'vitest';
import { messageClassOf, pbMsg } from '../../src/protocol/messages';
import { listProtoFiles, protoFolder } from './build';
import { readProto } from './generate';

/**
 * Keyed by the type name in the .proto file. The values are mostly edges: zero, negative numbers,
 * limits of a range, empty and long text.
 */
const samples: Readonly<Record<string, readonly unknown[]>> = {
  int32: [7, 0, -1, -(2 ** 31)],
  uint32: [300, 0, 2 ** 32 - 1],
  int64: [2 ** 53 - 1, 0, -5, -(2 ** 40)],
  uint64: [1_900_000_000, 0, 2 ** 52],
  double: [0.1, 0, -1e300],
  bool: [true, false],
  string: ['桂花🌸', '', 'x'.repeat(200)],
  bytes: [Uint8Array.of(0, 255), new Uint8Array(0)],
};

/** Returns values for all fields of a message. Each `turn` gives other values. */
function fill(type: protobuf.Type, turn: number): Record<string, unknown> {
  const values = type.fieldsArray.map((field) => {
    const value = (shift: number) => {
      // Nested messages are filled by recursion, so a message that contained itself would never
      // end.
      if (field.resolvedType instanceof protobuf.Type) {
        return fill(field.resolvedType, turn + shift);
      }
      const choice = samples[field.type]!;
      // The id is part of the index so that neighbouring fields differ. An `int32` with id 1 gets
      // entry 1, which is 0, in turn 0, and entry 3, which is -(2 ** 31), in turn 2.
      return choice[(field.id + turn + shift) % choice.length];
    };
    return [field.name, field.repeated ? [value(0), value(1)] : value(0)];
  });
  return Object.fromEntries(values);
}

// The game has a small codec of its own, because protobufjs takes long to set up hundreds of
// messages, and needs `eval`. Both codecs must write the same bytes.
test('encodes and decodes every message in the same way as protobufjs', () => {
  const messages = readProto(protoFolder, listProtoFiles()).nestedArray.filter(
    (part) => part instanceof protobuf.Type,
  );
  // Also compares the order. The filter drops the enums, which `pbMsg` holds too.
  expect(messages.map(({ name }) => name)).toEqual(Object.keys(pbMsg).filter(messageClassOf));

  for (const type of messages) {
    const messageClass = messageClassOf(type.name)!;
    for (const turn of [0, 1, 2]) {
      const values = fill(type, turn);
      const expected = type.encode(values).finish();
      expect(messageClass.verify(values), type.name).toBeNull();
      const written = messageClass.encode(values);
      expect(Buffer.compare(written, expected), type.name).toBe(0);
      // Compared with `fromObject` instead of the plain values, so that both sides are made by the
      // message class.
      expect(messageClass.decode(expected), type.name).toEqual(messageClass.fromObject(values));
    }
  }
});

test('every enum has the members of its .proto file', () => {
  const enums = readProto(protoFolder, listProtoFiles()).nestedArray.filter(
    (part) => part instanceof protobuf.Enum,
  );
  // `toMatchObject` ignores the message classes, which are in `pbMsg` as well.
  expect(pbMsg).toMatchObject(Object.fromEntries(enums.map(({ name, values }) => [name, values])));
});
