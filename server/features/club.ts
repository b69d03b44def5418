import { pbMsg } from '../../src/protocol/messages';
import { type Feature, playerRoute } from '../messages/feature';
import { Refusal } from '../messages/refusal';
import { lastAccountByPlayer } from './channel-login';

const { EnCode } = pbMsg;

/** Decrypts the host's data about what a player has done in its game club. */
export const club: Feature = {
  routes: [
    playerRoute(pbMsg.NcDecryptWxData, async ({ transaction, player, verifiers }, sealed) => {
      const account = await lastAccountByPlayer.get(transaction, player.uid);
      const data = account && (await verifiers[account.channel]?.decryptData?.(account.id, sealed));
      // This refusal makes the game log in again and request new data from the host. It is also
      // sent if the server has forgotten the account because its store was restored from a backup.
      if (typeof data !== 'string') throw new Refusal(EnCode.CODE_INVALID_WX_SESSION_KEY);
      return [pbMsg.NsDecryptWxData.create({ data })];
    }),
  ],
};
