import { PromiseError } from './promise-error';

export enum Language {
  zh = 'zh',
  en = 'en',
}

type Table = Readonly<Record<string, string>>;

/** The texts that players read, by key. */
export class i18nManager {
  private static table: Table = {};

  static async setupLanguage(
    language: Language,
    load: (path: string) => Promise<unknown>,
  ): Promise<void> {
    const table = await load(`i18n/${language}/label/i18n_${language}`);
    if (typeof table !== 'object' || table === null) {
      throw PromiseError.from(`The texts of "${language}" are damaged.`);
    }
    i18nManager.table = table as Table;
  }

  static has(key: string): boolean {
    return Object.hasOwn(i18nManager.table, key);
  }

  /**
   * Returns the text for `key`, with &0, &1 … replaced by `params`. If there is no such key, `key`
   * itself is taken as the text.
   */
  static getLabel(key: string, params: readonly (string | number)[] = []): string {
    const text = i18nManager.getStringForKey(key);
    if (params.length === 0) return text;
    return text.replace(/&(\d+)/g, (mark, index) => String(params[Number(index)] ?? mark));
  }

  static getStringForKey(key: string): string {
    return i18nManager.has(key) ? (i18nManager.table[key] as string) : key;
  }
}
