import { registered } from '../engine';
import { type MessageClass, pbMsg } from '../protocol/messages';

type Messages = typeof pbMsg;

/** The fields of a message class, such as 'MergeItem'. */
export type RecordOf<Name extends keyof Messages> =
  Messages[Name] extends MessageClass<infer Fields> ? Fields : never;

type RecordName = {
  [Name in keyof Messages]: 'id' extends keyof RecordOf<Name> ? Name : never;
}[keyof Messages];

export abstract class BaseConfigModel {}

/** One row of a design table: the fields of its record, and the methods that load it. */
export type ConfigRow<Fields> = Fields &
  BaseConfigModel & {
    addModelsById(id: string, row: ConfigRow<Fields>): void;
    addModelsInArray(row: ConfigRow<Fields>): void;
    fromJSON(record: object): void;
  };

/**
 * Rows, or a function that decodes them. The function is called when the table is first read,
 * because decoding is slow.
 */
type Records = readonly object[] | (() => readonly object[]);

/**
 * A design table. Each table has its own row class, so `instanceof` distinguishes the rows of
 * tables with the same fields.
 */
export interface ConfigModel<Fields> {
  new (): ConfigRow<Fields>;
  readonly modelsMap: ReadonlyMap<string, ConfigRow<Fields>>;
  /** All rows, in the order in which they were loaded. */
  readonly modelsArray: readonly ConfigRow<Fields>[];
  getModelById(id: string): ConfigRow<Fields> | undefined;
  getModelByIndex(index: number): ConfigRow<Fields> | undefined;
  /** Replaces all rows. The new ones are created when the table is next read. */
  replaceModels(records: Records): void;
}

/** All design tables by name, such as "packs", in the order in which they were defined. */
export const tables = new Map<string, ConfigModel<unknown>>();

/**
 * Defines a design table for the records of a message class. For example, 'Pack' gives the table
 * "packs" with the row class "PackModel".
 */
export function configModel<Name extends RecordName>(name: Name): ConfigModel<RecordOf<Name>> {
  type Row = ConfigRow<RecordOf<Name>>;
  let rows = { byId: new Map<string, Row>(), inOrder: [] as Row[] };
  /**
   * Records of the table that haven't been turned into rows yet. This happens when the table is
   * first read, because the game needs only a few tables when it starts.
   */
  let pendingRecords: Records | null = null;
  let members: readonly Member[] | undefined;

  class Model extends BaseConfigModel {
    constructor() {
      super();
      members ??= fieldReadersOf(pbMsg[name] as MessageClass);
      readFields(this, members, {});
    }

    static get modelsMap(): ReadonlyMap<string, Row> {
      return loadedRows().byId;
    }

    static get modelsArray(): readonly Row[] {
      return loadedRows().inOrder;
    }

    static getModelById(id: string): Row | undefined {
      return loadedRows().byId.get(id);
    }

    static getModelByIndex(index: number): Row | undefined {
      return loadedRows().inOrder[index];
    }

    static replaceModels(records: Records): void {
      rows = { byId: new Map(), inOrder: [] };
      pendingRecords = records;
    }

    addModelsById(id: string, row: Row): void {
      rows.byId.set(id, row);
    }

    addModelsInArray(row: Row): void {
      rows.inOrder.push(row);
    }

    fromJSON(record: object): void {
      readFields(this, members ?? [], record as Values);
    }
  }

  function loadedRows(): typeof rows {
    if (!pendingRecords) return rows;
    const records = typeof pendingRecords === 'function' ? pendingRecords() : pendingRecords;
    pendingRecords = null;
    for (const record of records) {
      const row = new Model() as unknown as Row;
      row.fromJSON(record);
      row.addModelsById((row as object as { id: string }).id, row);
      row.addModelsInArray(row);
    }
    return rows;
  }

  registered(`${name}Model`)(Model);
  const model = Model as unknown as ConfigModel<RecordOf<Name>>;
  tables.set(`${name.charAt(0).toLowerCase()}${name.slice(1)}s`, model as ConfigModel<unknown>);
  return model;
}

type Values = Record<string, unknown>;
type Member = readonly [name: string, read: (value: unknown) => unknown];

function readFields(row: object, members: readonly Member[], record: Values): void {
  for (const [name, read] of members) (row as Values)[name] = read(record[name]);
}

/**
 * Reads a field by its type. A missing text, number or boolean becomes '', 0 or false, and a text
 * field turns other values into text.
 */
const readersByType = {
  string: (value: unknown) => String(value ?? ''),
  number: (value: unknown) => value ?? 0,
  boolean: (value: unknown) => value ?? false,
};

/**
 * Reads a list that was stored as an array or as one text with commas. A comma always separates two
 * elements, even inside an element of an array.
 */
function readTexts(value: unknown): string[] {
  const text = String(value ?? '');
  return text === '' ? [] : text.split(',');
}

const readNumbers = (value: unknown): number[] => readTexts(value).map(Number);

/**
 * Returns the name of each field, in the order of the record, and the function that reads it. The
 * types come from an empty record.
 */
function fieldReadersOf(type: MessageClass): Member[] {
  const empty = new type() as Values;
  const values = Object.fromEntries(
    [...type.fieldNumbers.keys()].map((name) => [name, empty[name]]),
  );
  return Object.keys(type.toObject(values)).map((name): Member => {
    const value = values[name];
    if (!Array.isArray(value))
      return [name, readersByType[typeof value as keyof typeof readersByType]];
    return [name, type.verify({ [name]: [''] }) === null ? readTexts : readNumbers];
  });
}
