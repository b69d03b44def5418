import { pbMsg } from '../protocol/messages';
import { ManagerConfig } from './manager-config';
import { updateTunables } from './tunables';

type Rows = readonly object[];

/** Fills the design tables: first with what ships, then with what the server sends. */
export const ClientConfigManager = {
  loadBytes(bytes: Uint8Array): void {
    const lists = pbMsg.ClientConfig.decodeLists(bytes) as Record<string, () => Rows>;
    replaceGivenTables((name) => lists[name] ?? []);
  },

  /**
   * A table that comes with rows replaces the whole table, so the same message may come twice. One
   * that is empty can't be told from one that was not sent, and stays as it is.
   */
  override(content: pbMsg.NsGameConfig): void {
    const lists = content as object as Record<string, Rows | undefined>;
    replaceGivenTables((name) => (lists[name]?.length ? lists[name] : null));
  },
};

/** Those for which there is nothing stay. */
function replaceGivenTables(findRows: (name: string) => Rows | (() => Rows) | null): void {
  ManagerConfig.fields.forEach((name, index) => {
    const rows = findRows(name);
    if (rows) ManagerConfig.funcArray[index]?.replaceModels(rows);
  });
  updateTunables();
}
