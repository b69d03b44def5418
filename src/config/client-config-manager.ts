import { pbMsg } from '../protocol/messages';
import { ManagerConfig } from './manager-config';
import { updateTunables } from './tunables';

type Rows = readonly object[];

/**
 * Loads the design tables: first the ones shipped with the game, later replacements from the
 * server.
 */
export const ClientConfigManager = {
  loadBytes(bytes: Uint8Array): void {
    const lists = pbMsg.ClientConfig.decodeListsLazily(bytes) as Record<string, () => Rows>;
    replaceGivenTables((name) => lists[name] ?? []);
  },

  /**
   * Replaces each table for which the server has sent rows. The whole table is replaced, so
   * receiving the same message twice changes nothing. A table without rows stays as it is, because
   * an empty list can't be distinguished from one that wasn't sent.
   */
  override(content: pbMsg.NsGameConfig): void {
    const lists = content as object as Record<string, Rows | undefined>;
    replaceGivenTables((name) => (lists[name]?.length ? lists[name] : null));
  },
};

/**
 * Replaces the rows of each table for which `findRows` returns some. If it returns null, the table
 * keeps its rows.
 */
function replaceGivenTables(findRows: (name: string) => Rows | (() => Rows) | null): void {
  ManagerConfig.fields.forEach((name, index) => {
    const rows = findRows(name);
    if (rows) ManagerConfig.funcArray[index]?.replaceModels(rows);
  });
  updateTunables();
}
