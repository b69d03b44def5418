import { configure, Reader, util, Writer } from 'protobufjs/minimal.js';
import type { Field, Layout, Values } from './layout';
import { addUnknownFields, getUnknownFields, type UnknownField } from './unknown-fields';

// Makes protobufjs read 64-bit numbers as plain numbers, and bytes as a Uint8Array in Node.js, too.
Object.assign(util, { Long: undefined, Buffer: null });
configure();

export function encode(layout: Layout, message: Values): Uint8Array {
  const writer = Writer.create();
  write(writer, layout, message);
  return writer.finish();
}

/**
 * How many more messages the running call of `decode` may create. Each unknown field counts as a
 * message, too.
 */
let messagesLeft = Infinity;

export function decode(layout: Layout, bytes: Uint8Array, maxMessages = Infinity): Values {
  messagesLeft = maxMessages;
  const message = layout.create();
  read(Reader.create(bytes), bytes.length, layout, message);
  return message;
}

/**
 * Returns a function for each list that isn't empty. The list is decoded when its function is
 * called, because some messages have many long lists of which only a few are needed.
 */
export function decodeListsLazily(
  layout: Layout,
  bytes: Uint8Array,
): Record<string, () => unknown> {
  const parts = new Map<Field, { begin: number; end: number }>();
  const reader = Reader.create(bytes);
  while (reader.pos < reader.len) {
    const begin = reader.pos;
    const tag = reader.tag();
    reader.skipType(tag & 7, 0, tag >>> 3);
    const field = layout.fields.byId.get(tag >>> 3);
    if (!field?.list) continue;
    const part = parts.get(field);
    if (part) part.end = reader.pos;
    else parts.set(field, { begin, end: reader.pos });
  }
  return Object.fromEntries(
    [...parts].map(([{ name }, { begin, end }]) => [
      name,
      () => decode(layout, bytes.subarray(begin, end))[name],
    ]),
  );
}

function write(writer: Writer, layout: Layout, message: Values): void {
  const others = getUnknownFields(message);
  let next = 0;
  for (const field of layout.fields.all) {
    while (others?.[next] && (others[next] as UnknownField).id < field.id) {
      writer.raw((others[next++] as UnknownField).bytes);
    }
    const value = Object.hasOwn(message, field.name) ? message[field.name] : null;
    if (value == null) continue;
    if (!field.list) {
      writer.uint32((field.id << 3) | field.codec.wire);
      writeValue(writer, field, value);
    } else if (field.codec.wire === 2) {
      for (const item of value as unknown[]) {
        writer.uint32((field.id << 3) | 2);
        writeValue(writer, field, item);
      }
    } else if ((value as unknown[]).length > 0) {
      writer.uint32((field.id << 3) | 2).fork();
      for (const item of value as unknown[]) writeValue(writer, field, item);
      writer.ldelim();
    }
  }
  for (const { bytes } of others?.slice(next) ?? []) writer.raw(bytes);
}

function writeValue(writer: Writer, { type, codec }: Field, value: unknown): void {
  if (typeof type === 'string') {
    codec.write(writer, value as never);
  } else {
    writer.fork();
    write(writer, type, value as Values);
    writer.ldelim();
  }
}

function read(reader: Reader, end: number, layout: Layout, message: Values): void {
  // Limits the reader to this message. It then throws if something inside claims to be longer than
  // the message.
  const outerEnd = reader.len;
  if (end > outerEnd) throw new RangeError(`${layout.name} is cut off`);
  reader.len = end;
  const { byId } = layout.fields;
  let others: UnknownField[] | undefined;
  while (reader.pos < end) {
    const begin = reader.pos;
    const tag = reader.tag();
    const wire = tag & 7;
    const field = byId.get(tag >>> 3);
    if (field?.codec.wire === wire) {
      const { name, type } = field;
      if (field.list) {
        (message[name] as unknown[]).push(readValue(reader, field, null));
      } else {
        message[name] = readValue(reader, field, typeof type === 'object' ? message[name] : null);
      }
    } else if (field?.list && wire === 2) {
      readPacked(reader, field, message[field.name] as unknown[]);
    } else {
      reader.skipType(wire, 0, tag >>> 3);
      if (--messagesLeft < 0) throw new RangeError(`too many unknown fields in ${layout.name}`);
      others ??= [];
      others.push({ id: tag >>> 3, bytes: reader.raw(begin, reader.pos).slice() });
    }
  }
  if (others) addUnknownFields(message, others);
  reader.len = outerEnd;
}

/**
 * Reads one value of a field. A nested message can arrive in several parts, which are merged:
 * `before` contains the parts that were read already.
 */
function readValue(reader: Reader, { type, codec }: Field, before: unknown): unknown {
  if (typeof type === 'object') {
    if (--messagesLeft < 0) throw new RangeError(`too many messages at ${type.name}`);
    const message = (before as Values | null) ?? type.create();
    const length = reader.size();
    read(reader, reader.pos + length, type, message);
    return message;
  }
  return codec.read(reader);
}

function readPacked(reader: Reader, field: Field, list: unknown[]): void {
  const length = reader.size();
  const end = reader.pos + length;
  if (end > reader.len) throw new RangeError(`${field.name} is cut off`);
  while (reader.pos < end) list.push(readValue(reader, field, null));
  if (reader.pos > end) throw new RangeError(`${field.name} is longer than its stated length`);
}
