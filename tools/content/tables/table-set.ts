import type { Tables } from '../../../content/tables/rows';
import type { Faults } from '../faults';

export type TableName = keyof Tables;

/** The tables with the items of each board. */
export const itemTables = [
  'mergeItems',
  'summerItems',
  'chefMergeItems',
  'midAtumMergeItems',
] as const satisfies readonly TableName[];

/** A row of any table, whose columns are read by name. */
export type Row = Readonly<Record<string, unknown>>;

/**
 * Everything that is checked: the tables, sorted by the file that defines them, and the texts and
 * pictures to which they refer.
 */
export interface Content {
  readonly files: Readonly<Record<string, Tables>>;
  readonly texts: Readonly<Record<string, string>>;
  /** For each table of items, the names of the pictures that exist. */
  readonly pictures: Partial<Readonly<Record<TableName, ReadonlySet<string>>>>;
}

/** All tables together. Each reported fault names the file and the row. */
export class TableSet {
  readonly tables: Tables;
  private readonly fileOf = new Map<string, string>();

  constructor(
    readonly content: Content,
    private readonly faults: Faults,
  ) {
    this.tables = Object.assign({}, ...Object.values(content.files));
    for (const [file, tables] of Object.entries(content.files)) {
      for (const name of Object.keys(tables)) this.fileOf.set(name, file);
    }
  }

  rows(name: TableName): readonly Row[] {
    return (this.tables[name] ?? []) as readonly Row[];
  }

  report(table: TableName, row: Row | null, reason: string, advice: string): void {
    const file = `content/tables/${this.fileOf.get(table) ?? 'game-config'}.ts`;
    this.faults.add(file, row ? `${table} "${row.id}"` : table, reason, advice);
  }
}

/**
 * Returns the values of a column as texts, whether it contains a single value or a list. Leaves out
 * "" and "0", which mean "none".
 */
export function valuesOf(row: Row, column: string): string[] {
  return [row[column] ?? []]
    .flat()
    .map(String)
    .filter((value) => value !== '' && value !== '0');
}
