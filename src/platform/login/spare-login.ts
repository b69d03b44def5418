import { Logger } from '../../core/logger';
import { host } from '../../engine';
import { type Login, parseLogins } from '../../player/stored-login';

const FILE = 'login.json';

/**
 * Copy of the login in a file, for when the device's storage for preferences is full. Files have
 * storage space of their own. The login is enough, because the server then returns everything else.
 */
export const spareLogin = {
  async read(): Promise<Login[]> {
    const bytes = await host().files.read(FILE).catch(warn);
    return bytes ? parseLogins(new TextDecoder().decode(bytes)) : [];
  },

  async store({ uid, token, recoveryToken }: Login): Promise<void> {
    await write([{ uid, token, recoveryToken }, ...(await readWithoutPlayer(uid))]);
  },

  async forget(uid: string): Promise<void> {
    const others = await readWithoutPlayer(uid);
    await (others.length > 0 ? write(others) : host().files.remove(FILE).catch(warn));
  },
};

const readWithoutPlayer = async (uid: string): Promise<Login[]> =>
  (await spareLogin.read()).filter((one) => one.uid !== uid);

const write = (logins: readonly Login[]): Promise<void> =>
  host()
    .files.write(FILE, new TextEncoder().encode(JSON.stringify(logins)))
    .catch(warn);

const warn = (error: unknown): void =>
  Logger.warn("The copy of the login in the device's files can't be read or written:", error);
