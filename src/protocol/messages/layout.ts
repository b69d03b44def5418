import { type Codec, codecs, type Scalar } from './codecs';

/**
 * The fields of each message, sorted by number and joined by ",". Each field has a name, a type
 * with "*" in front for a list, and a number. The number is left out if it is one more than that of
 * the previous field.
 */
export type Schema = Readonly<Record<string, string>>;

/** The values of a message by field name. A field that isn't set isn't an own property. */
export type Values = Record<string, unknown>;

export interface Field {
  readonly id: number;
  readonly name: string;
  readonly list: boolean;
  readonly type: Scalar | Layout;
  readonly codec: Codec;
}

interface Fields {
  /** Sorted by number. */
  readonly all: readonly Field[];
  readonly byId: ReadonlyMap<number, Field>;
  readonly byName: ReadonlyMap<string, Field>;
  /** Names of the list fields. Every message needs arrays of its own for them. */
  readonly lists: readonly string[];
}

/** Describes the fields of a message. */
export class Layout {
  /** The class of this message. It is created after the layout, and set then. */
  messageClass: new () => object = Object;
  private made: Fields | undefined;

  constructor(
    readonly name: string,
    private readonly text: string,
    private readonly layouts: ReadonlyMap<string, Layout>,
  ) {}

  /**
   * The fields are read from `text` at the first use, so that the game starts faster: most players
   * need only a few kinds of messages.
   */
  get fields(): Fields {
    this.made ??= this.makeFieldsAndDefaults();
    return this.made;
  }

  create(): Values {
    return new this.messageClass() as Values;
  }

  private makeFieldsAndDefaults(): Fields {
    const fields: Field[] = [];
    for (const entry of this.text ? this.text.split(',') : []) {
      const [name = '', kind = '', number] = entry.split(' ');
      const id = number ? Number(number) : (fields.at(-1)?.id ?? 0) + 1;
      const list = kind.startsWith('*');
      const typeName = list ? kind.slice(1) : kind;
      const type = this.layouts.get(typeName) ?? (typeName as Scalar);
      // A nested message is written as bytes.
      const codec = codecs[typeof type === 'string' ? type : 'bytes'];
      fields.push({ id, name, list, type, codec });
    }
    for (const { name, list, type, codec } of fields) {
      if (list) continue;
      const value = typeof type === 'string' ? codec.empty : null;
      // These default values aren't enumerable. So a loop over a message visits only the fields
      // that are set, and is many times faster.
      Object.defineProperty(this.messageClass.prototype, name, { value, writable: true });
    }
    return {
      all: fields,
      byId: new Map(fields.map((field) => [field.id, field])),
      byName: new Map(fields.map((field) => [field.name, field])),
      lists: fields.filter((field) => field.list).map((field) => field.name),
    };
  }
}
