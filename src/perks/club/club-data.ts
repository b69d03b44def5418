import { Entry } from '../../core/entry';
import { PromiseError } from '../../core/promise-error';
import { AuthorizeViewController } from '../../platform/authorize/authorize-view-controller';
import { FinalLoginError } from '../../platform/login/renew-login';
import type { ClubDataType, SealedData } from '../../platform/platform-base';
import { PlatformManager } from '../../platform/platform-manager';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';

/** Kinds of numbers that the host counts for a player in the game club. */
export enum WxGameClubType {
  NONE = 0,
  JoinTime = 1,
  Likes = 4,
  Comments = 5,
  Posts = 6,
}

export interface CircleData {
  readonly dataType: number;
  readonly value: number;
}

const { CODE_INVALID_WX_SESSION_KEY, CODE_INVALID_TOKEN } = pbMsg.EnCode;
const expiredCodes: readonly number[] = [CODE_INVALID_WX_SESSION_KEY, CODE_INVALID_TOKEN];

/**
 * Maximum number of times that a fetch is repeated after a new login. It depends on the reason: the
 * data was unreadable, or the login had expired.
 */
const RETRIES = { unreadable: 5, expired: 3 };
const MAX_LOGIN_ATTEMPTS = 3;

/**
 * Returns the numbers that the host counts for the player. The host encrypts them with the key of
 * its session, so only the server can read them.
 */
export async function fetchClubData(types: readonly ClubDataType[]): Promise<CircleData[]> {
  const left = { ...RETRIES };
  for (;;) {
    const outcome = await decryptClubData(
      await PlatformManager.instance.platform.getGameClubData(types),
    );
    if (Array.isArray(outcome)) return outcome;
    if (left[outcome]-- === 0)
      throw new PromiseError(`The game club's data is still ${outcome} after several new logins.`);
    await logInAgain();
  }
}

async function decryptClubData(sealed: SealedData): Promise<CircleData[] | keyof typeof RETRIES> {
  const { signature = '', encryptedData = '', iv } = sealed;
  const message = pbMsg.NcDecryptWxData.create({ signature, encryptedData, iv });
  const { reply, code } = await askServer(message, pbMsg.NsDecryptWxData);
  if (expiredCodes.includes(code)) return 'expired';
  if (!reply) throw new PromiseError("The server did not decrypt the game club's data.");
  return parseClubData(reply.data) ?? 'unreadable';
}

function parseClubData(json: string): CircleData[] | null {
  try {
    const entries: { dataType?: { type?: number }; value?: unknown }[] =
      JSON.parse(json).dataList ?? [];
    return entries.map(({ dataType, value }) => ({
      dataType: dataType?.type ?? WxGameClubType.JoinTime,
      value: Number.parseInt(String(value), 10) || 0,
    }));
  } catch {
    return null;
  }
}

async function logInAgain(): Promise<void> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await Entry.require(AuthorizeViewController).login();
    } catch (error) {
      if (error instanceof FinalLoginError || attempt === MAX_LOGIN_ATTEMPTS) throw error;
    }
  }
}
