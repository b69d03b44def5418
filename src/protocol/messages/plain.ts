/*
 * Checks plain objects against a layout and converts between them and messages. `verify` walks the
 * layout recursively and stops at the first fault, while `fromObject` and `toObject` share
 * `copyFields` and differ in the target object and in how a single value is copied. Properties
 * that the layout doesn't list are neither checked nor copied, except for the unknown fields. The
 * conversions don't call `verify`, so a caller that needs the check must run it first.
 */
import { fromBase64, toBase64 } from '../base64';
import type { Scalar } from './codecs';
import type { Field, Layout, Values } from './layout';
import { copyUnknownFields } from './unknown-fields';

interface Kind {
  readonly expected: string;
  fits(value: unknown): boolean;
  convert(value: unknown): unknown;
}

/**
 * Only wholeness is checked, not range or sign: -1 fits an unsigned field, too.
 */
const integer: Kind = { expected: 'an integer', fits: Number.isInteger, convert: Number };

const kinds: Readonly<Record<Scalar, Kind>> = {
  int32: integer,
  uint32: integer,
  int64: integer,
  uint64: integer,
  double: { expected: 'a number', fits: (value) => typeof value === 'number', convert: Number },
  bool: {
    expected: 'true or false',
    fits: (value) => typeof value === 'boolean',
    convert: Boolean,
  },
  string: { expected: 'a text', fits: (value) => typeof value === 'string', convert: String },
  bytes: {
    expected: 'bytes',
    // Any text fits here. Whether it is valid base64 isn't checked.
    fits: (value) => value instanceof Uint8Array || typeof value === 'string',
    convert: toBytes,
  },
};

/** Describes the first value that has the wrong type. Returns null if there is none. */
export function verify(layout: Layout, message: Values): string | null {
  for (const field of layout.fields.all) {
    // Own properties only, since the defaults on the prototype would otherwise look like set
    // values.
    const value = Object.hasOwn(message, field.name) ? message[field.name] : null;
    if (value == null) continue;
    const fault = field.list ? verifyList(field, value) : verifyValue(field, value);
    if (fault) return fault;
  }
  return null;
}

function verifyList(field: Field, list: unknown): string | null {
  if (!Array.isArray(list)) return `${field.name}: a list expected`;
  // Null is skipped as a field but is a fault as an item, because it fits no type.
  for (const item of list) {
    const fault = verifyValue(field, item);
    if (fault) return fault;
  }
  return null;
}

function verifyValue({ name, type }: Field, value: unknown): string | null {
  if (typeof type === 'string') {
    return kinds[type].fits(value) ? null : `${name}: ${kinds[type].expected} expected`;
  }
  if (typeof value !== 'object' || value === null) return `${name}: a ${type.name} expected`;
  const fault = verify(type, value as Values);
  // Puts the path in front: a fault `count: an integer expected` inside `reward` becomes
  // `reward.count: an integer expected`. Null passes through unchanged.
  return fault && `${name}.${fault}`;
}

export function fromObject(layout: Layout, plain: Values): Values {
  return copyFields(layout, plain, layout.create(), ({ type }, value) =>
    typeof type === 'object' ? fromObject(type, value as Values) : kinds[type].convert(value),
  );
}

export function toObject(layout: Layout, message: Values): Values {
  return copyFields(layout, message, {}, ({ type }, value) => {
    if (typeof type === 'object') return toObject(type, value as Values);
    return value instanceof Uint8Array ? toBase64(value) : value;
  });
}

function copyFields(
  layout: Layout,
  from: Values,
  to: Values,
  copy: (field: Field, value: unknown) => unknown,
): Values {
  for (const field of layout.fields.all) {
    const value = from[field.name];
    // A list that is set but empty is copied as an empty list.
    if (value == null || !Object.hasOwn(from, field.name)) continue;
    to[field.name] = field.list
      ? (value as unknown[]).map((item) => copy(field, item))
      : copy(field, value);
  }
  // The symbol key survives a copy in memory, but `JSON.stringify` leaves it out.
  return copyUnknownFields(to, from);
}

function toBytes(value: unknown): Uint8Array {
  // Copies the bytes, so that later changes to the source don't reach the message.
  return typeof value === 'string' ? fromBase64(value) : Uint8Array.from(value as Iterable<number>);
}
