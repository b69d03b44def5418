import { Logger } from '../../core/logger';
import { host } from '../../engine';
import { type Login, parseLogins } from '../../player/stored-login';

const FILE = 'login.json';

/**
 * A copy of the login among the device's files, for when its preferences are full. The files have
 * room of their own, and with the login the server gives back all the rest.
 */
export const spareLogin = {
  async read(): Promise<Login[]> {
    const bytes = await host().files.read(FILE).catch(warn);
    return bytes ? parseLogins(new TextDecoder().decode(bytes)) : [];
  },

  async store({ uid, token, recoveryToken }: Login): Promise<void> {
    const others = (await spareLogin.read()).filter((one) => one.uid !== uid);
    const text = JSON.stringify([{ uid, token, recoveryToken }, ...others]);
    await host().files.write(FILE, new TextEncoder().encode(text)).catch(warn);
  },

  async erase(): Promise<void> {
    await host().files.remove(FILE).catch(warn);
  },
};

const warn = (error: unknown): void => Logger.warn('The spare login is out of reach:', error);
