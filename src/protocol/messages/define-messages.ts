/*
 * Turns a schema into message classes, whose static methods pass their work to the wire and plain
 * object functions along with the layout of the class. Each class holds its layout in a closure,
 * and the layout holds the class, so that reading can create nested messages. The text of a layout
 * is parsed only when its fields are first needed, for example by the first `new`. Enums are built
 * separately, as plain lookup objects.
 */
import { ChangeDetector } from './change-detector';
import { Layout, type Schema, type Values } from './layout';
import type { MessageClass } from './message-class';
import { fromObject, toObject, verify } from './plain';
import { copyUnknownFields } from './unknown-fields';
import { decode, decodeListsLazily, encode } from './wire';

/**
 * Creates a class for each message of the schema. Messages with the same fields get different
 * classes, too.
 */
export function defineMessages(schema: Schema): Record<string, MessageClass> {
  const layouts = new Map<string, Layout>();
  for (const [name, fields] of Object.entries(schema)) {
    // Each layout gets the map while it is still being filled. That works because types are looked
    // up at the first use of the fields, so messages may refer to later ones or to themselves.
    layouts.set(name, new Layout(name, fields, layouts));
  }
  return Object.fromEntries([...layouts].map(([name, layout]) => [name, defineMessage(layout)]));
}

function defineMessage(layout: Layout): MessageClass {
  class Message {
    constructor(values?: object) {
      const own = this as Values;
      for (const list of layout.fields.lists) own[list] = [];
      if (!values) return;
      for (const name in values) {
        const value = (values as Values)[name];
        // Null counts as unset, so the default on the prototype, or the empty list from above,
        // stays in place. Lists and nested messages are shared with `values`, not copied.
        if (value != null) own[name] = value;
      }
      // The loop above misses these, because they are stored under a symbol.
      copyUnknownFields(this, values);
    }

    static get fieldNumbers(): ReadonlyMap<string, number> {
      return new Map(layout.fields.all.map(({ name, id }) => [name, id]));
    }

    static changeDetector(): ChangeDetector {
      return new ChangeDetector(layout);
    }

    static create(values?: object): object {
      return new Message(values);
    }

    static encode(message: object): Uint8Array {
      return encode(layout, message as Values);
    }

    static decode(bytes: Uint8Array, maxMessages?: number): object {
      return decode(layout, bytes, maxMessages);
    }

    static decodeListsLazily(bytes: Uint8Array): Record<string, () => unknown> {
      return decodeListsLazily(layout, bytes);
    }

    static verify(message: object): string | null {
      return verify(layout, message as Values);
    }

    static fromObject(plain: object): object {
      return fromObject(layout, plain as Values);
    }

    static toObject(message: object): object {
      return toObject(layout, message as Values);
    }
  }
  Object.defineProperty(Message, 'name', { value: layout.name });
  // Must come before the first use of `layout.fields`, which defines the defaults on
  // `messageClass.prototype`. Until this line, that is `Object.prototype`.
  layout.messageClass = Message;
  return Message;
}

/** Creates enums that return the value for a name, and the name for a value. */
export function defineEnums(
  values: Readonly<Record<string, Readonly<Record<string, number>>>>,
): Record<string, Readonly<Record<string | number, string | number>>> {
  // `{ A: 1 }` becomes `{ A: 1, 1: 'A' }`. If two names share a number, the number gives the later
  // name.
  return Object.fromEntries(
    Object.entries(values).map(([name, members]) => [
      name,
      Object.fromEntries(
        Object.entries(members).flatMap(([key, id]) => [
          [key, id],
          [id, key],
        ]),
      ),
    ]),
  );
}
