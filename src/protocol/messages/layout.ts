import { type Codec, codecs, type Scalar } from './codecs';

/**
 * The fields of each message in ascending order, joined by ','. A field is its name, its type ('*' for a
 * list) and, where it is not one more than the last, its number.
 */
export type Schema = Readonly<Record<string, string>>;

/** The values of a message, by field. What is not set is no own property. */
export type Values = Record<string, unknown>;

export interface Field {
  readonly id: number;
  readonly name: string;
  readonly list: boolean;
  readonly type: Scalar | Layout;
  readonly codec: Codec;
}

interface Table {
  /** In ascending order. */
  readonly fields: readonly Field[];
  readonly byId: ReadonlyMap<number, Field>;
  readonly byName: ReadonlyMap<string, Field>;
  /** Names of the lists, which every message has of its own. */
  readonly lists: readonly string[];
}

/** How a message is built. */
export class Layout {
  /** Set as soon as the class exists. */
  messageClass: new () => object = Object;
  private made: Table | undefined;

  constructor(
    readonly name: string,
    private readonly text: string,
    private readonly layouts: ReadonlyMap<string, Layout>,
  ) {}

  /** Made for the first message of the kind: a session needs few kinds, so the game starts sooner. */
  get table(): Table {
    this.made ??= this.makeTable();
    return this.made;
  }

  create(): Values {
    return new this.messageClass() as Values;
  }

  private makeTable(): Table {
    const fields: Field[] = [];
    for (const entry of this.text ? this.text.split(',') : []) {
      const [name = '', kind = '', number] = entry.split(' ');
      const id = number ? Number(number) : (fields.at(-1)?.id ?? 0) + 1;
      const list = kind.startsWith('*');
      const typeName = list ? kind.slice(1) : kind;
      const type = this.layouts.get(typeName) ?? (typeName as Scalar);
      // A message is written as its bytes.
      const codec = codecs[typeof type === 'string' ? type : 'bytes'];
      fields.push({ id, name, list, type, codec });
    }
    for (const { name, list, type, codec } of fields) {
      if (list) continue;
      const value = typeof type === 'string' ? codec.empty : null;
      // Not enumerable: a loop over a message meets only what is set, and is many times faster.
      Object.defineProperty(this.messageClass.prototype, name, { value, writable: true });
    }
    return {
      fields,
      byId: new Map(fields.map((field) => [field.id, field])),
      byName: new Map(fields.map((field) => [field.name, field])),
      lists: fields.filter((field) => field.list).map((field) => field.name),
    };
  }
}
