import { pbMsg } from '../protocol/messages';
import { ManagerConfig } from './manager-config';
import { readTunables } from './tunables';

/** Fills the design tables: first with what ships, then with what the server sends. */
export const ClientConfigManager = {
  loadBytes(bytes: Uint8Array): void {
    replaceTables(pbMsg.ClientConfig.decode(bytes), () => true);
  },

  /**
   * A table that comes with rows replaces the whole table, so the same message may come twice. One
   * that is empty can't be told from one that was not sent, and stays as it is.
   */
  override(content: pbMsg.NsGameConfig): void {
    replaceTables(content, (rows) => rows.length > 0);
  },
};

function replaceTables(config: object, isSent: (rows: readonly object[]) => boolean): void {
  const lists = config as Readonly<Record<string, readonly object[] | undefined>>;
  ManagerConfig.fields.forEach((name, index) => {
    const rows = lists[name] ?? [];
    if (isSent(rows)) ManagerConfig.funcArray[index]?.replaceModels(rows);
  });
  readTunables();
}
