/*
 * Loads and saves player archives through `Context`, which supplies the login, role fields,
 * requests and encryption. Reading decrypts with the key of the current login. Both ways of
 * writing pass the same check of login and interval, then share `save`, which records the time and
 * posts. The interval belongs to the `Archive` object and not to an archive's name, so a save of
 * one archive can cause a save of another to be refused.
 */
import { clock } from '../../engine';
import type { Fields } from './channel-host';
import { decrypt } from './cipher';
import type { Context, GameRole } from './context';
import { createRefusal } from './errors';

const MIN_SAVE_INTERVAL_MS = 1000;

/**
 * Selects an archive. By default, this is the archive with the name "default" of the player's
 * current role.
 */
export interface ArchiveOptions extends Pick<GameRole, 'serverId' | 'roleId'> {
  readonly name?: string;
}

export interface ArchiveChange extends ArchiveOptions {
  /**
   * `incData`: numbers to add to fields. `updateData`: fields to set. `unsetData`: names of fields
   * to remove.
   */
  readonly incData?: Readonly<Record<string, number>>;
  readonly updateData?: Fields;
  readonly unsetData?: readonly string[];
}

/** Reads and writes the player's data on the platform service. */
export class Archive {
  /**
   * Makes the first pause infinite, so the first save is never refused as too frequent.
   */
  private lastSave = Number.NEGATIVE_INFINITY;

  constructor(private readonly sdk: Context) {}

  async get(options: ArchiveOptions = {}): Promise<Fields> {
    const { sdk } = this;
    const { aesKey } = sdk.requireLogin();
    // An empty or missing `data` gives an empty object. A failed request, a failed decryption and
    // invalid JSON all reach the same `catch`.
    return sdk
      .post<{ data?: string }>('/plat/v1/archive/user/get', this.commonRequestFields(options))
      .then(({ data }) => (data ? JSON.parse(decrypt(data, aesKey)) : {}))
      .catch(sdk.log.logAndRethrow('获取用户存档失败'));
  }

  async set(options: ArchiveOptions & { readonly data: Fields }): Promise<void> {
    this.requireSaveAllowed();
    await this.save('set', options, { data: this.sdk.encryptWithLoginKey(options.data) });
  }

  async change(change: ArchiveChange): Promise<void> {
    this.requireSaveAllowed();
    const { incData, updateData, unsetData } = change;
    // These checks come before `save`, so a refused change sends nothing and does not restart the
    // interval.
    if (incData !== undefined && !isObject(incData)) throw createRefusal('incData数据必须为对象');
    if (updateData !== undefined && !isObject(updateData)) {
      throw createRefusal('updateData数据必须为对象');
    }
    if (unsetData !== undefined && !Array.isArray(unsetData)) {
      throw createRefusal('unsetData数据必须字符串数组');
    }
    // A missing part is sent as an empty string, but an empty object or array is truthy and is
    // encrypted like any other.
    const seal = (part?: object) => (part ? this.sdk.encryptWithLoginKey(part) : '');
    await this.save('custom-set', change, {
      inc_data: seal(incData),
      update_data: seal(updateData),
      unset_data: seal(unsetData),
    });
  }

  private requireSaveAllowed(): void {
    this.sdk.requireLogin();
    // The absolute value matters when the clock is set back. With a last save at 10000 and a time
    // of 4000, the pause counts as 6000 and the save may go ahead; -6000 would block saving until
    // the clock had caught up.
    const pause = Math.abs(clock.wallTime() - this.lastSave);
    if (pause < MIN_SAVE_INTERVAL_MS) throw createRefusal('保存用户存档太频繁');
  }

  private async save(action: string, options: ArchiveOptions, parts: Fields): Promise<void> {
    const { sdk } = this;
    // Set before the request, so a second save is refused while the first is under way, and a
    // failed save also counts towards the interval.
    this.lastSave = clock.wallTime();
    await sdk
      .post(`/plat/v1/archive/user/${action}`, { ...this.commonRequestFields(options), ...parts })
      .catch((error: unknown) => {
        sdk.sendLogLine('error', '保存用户存档失败', error);
        sdk.log.logAndRethrow('保存用户存档失败')(error);
      });
  }

  private commonRequestFields(options: ArchiveOptions): Fields {
    return { name: options.name ?? 'default', ...this.sdk.roleFields(options), algorithm: 'aes' };
  }
}

/**
 * `typeof` also gives "object" for null and arrays, so both are excluded separately.
 */
const isObject = (value: unknown): boolean =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
