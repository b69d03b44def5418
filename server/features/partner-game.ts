/*
 * Keeps one pair of ids per player: the first valid request stores it under the player's uid,
 * login replies send it back, and erasing the player removes it.
 */
import { pbMsg } from '../../src/protocol/messages';
import { type Feature, playerRoute } from '../messages/feature';
import { Refusal } from '../messages/refusal';
import { Documents } from '../store/documents';

type Binding = Pick<pbMsg.NsDiversionBindData, 'diversionAppId' | 'diversionUid'>;

/**
 * An id has 1 to 64 letters, digits, underscores or hyphens, so an empty one is refused before
 * anything is stored.
 */
const ID = /^[\w-]{1,64}$/;

const bindings = new Documents<Binding>('diversion');

/**
 * For players whom a partner game has sent here: stores the id that they have in that game. Later
 * requests can't change it.
 */
export const partnerGame: Feature = {
  routes: [
    playerRoute(pbMsg.NcDiversionMessage, async ({ transaction, player }, request) => {
      const { diversionAppId, diversionUid } = request;
      if (!ID.test(diversionAppId) || !ID.test(diversionUid)) {
        throw new Refusal(pbMsg.EnCode.CODE_INVALID_PARAM);
      }
      if (!(await bindings.getIfIntact(transaction, player.uid))) {
        bindings.put(transaction, player.uid, { diversionAppId, diversionUid });
      }
      // The reply is empty whether the pair was stored or an earlier one was kept.
      return [];
    }),
  ],
  async addToLoginReply({ transaction }, { uid }) {
    const binding = await bindings.getIfIntact(transaction, uid);
    return binding ? [pbMsg.NsDiversionBindData.create(binding)] : [];
  },
  onErase: ({ transaction }, uid) => bindings.remove(transaction, uid),
};
