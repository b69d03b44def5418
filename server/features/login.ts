import { pbMsg } from '../../src/protocol/messages';
import { type Ask, answer, type Feature, forEveryone } from '../messages/feature';
import { Player } from '../messages/player';

export const login: Feature = {
  answers: [
    // A guest has nothing to prove, so it is always a new player.
    forEveryone(pbMsg.EnMid.MID_NC_VISITOR_LOGIN, async (ask) =>
      welcome(ask, await Player.create(ask.changes, ask.head.msgId), true),
    ),
    answer('player', pbMsg.EnMid.MID_NC_AUTO_LOGIN, async (ask) => {
      await ask.player.openSession(ask.token);
      return welcome(ask, ask.player, false);
    }),
  ],
};

async function welcome(ask: Ask, player: Player, isNew: boolean): Promise<object[]> {
  return [
    pbMsg.NsUserLogin.create({ uid: player.uid, token: player.token, isNew }),
    // Also the empty record of a new player, or the device would keep that of the one before.
    pbMsg.NsUserData.create({ data: await player.readRecord(), version: player.version }),
    ...(await ask.greet(player)),
  ];
}
