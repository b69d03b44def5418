import type { Tables } from '../../../content/tables/rows';
import type { Faults } from '../faults';

export type TableName = keyof Tables;

/** The items of each board. */
export const itemTables = [
  'mergeItems',
  'summerItems',
  'chefMergeItems',
  'midAtumMergeItems',
] as const satisfies readonly TableName[];

/** A row as the general checks see it. */
export type Row = Readonly<Record<string, unknown>>;

/** What is checked: the tables by the file that writes them, and what they refer to. */
export interface Content {
  readonly files: Readonly<Record<string, Tables>>;
  readonly texts: Readonly<Record<string, string>>;
  /** Names of the pictures of each board's items. */
  readonly pictures: Partial<Readonly<Record<TableName, ReadonlySet<string>>>>;
}

/** All tables together; faults name the file and the row. */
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

/** A column's values as texts, whether it holds one or a list. What stands for "none" is left out. */
export function valuesOf(row: Row, column: string): string[] {
  return [row[column] ?? []]
    .flat()
    .map(String)
    .filter((value) => value !== '' && value !== '0');
}
