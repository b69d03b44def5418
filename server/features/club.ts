import { pbMsg } from '../../src/protocol/messages';
import { type Feature, forPlayer } from '../messages/feature';
import { Refusal } from '../messages/refusal';

/**
 * Opens what a host says about a player's doings in its game club. A real host seals that with the
 * key of its session, which this server never learns: only the stand-in's data can be opened.
 */
export const club: Feature = {
  routes: [
    forPlayer(pbMsg.NcDecryptWxData, ({ standIns }, { signature, encryptedData }) => {
      if (!standIns || signature !== 'stand-in') throw new Refusal(pbMsg.EnCode.CODE_INVALID_PARAM);
      const data = Buffer.from(encryptedData, 'base64').toString();
      return [pbMsg.NsDecryptWxData.create({ data })];
    }),
  ],
};
