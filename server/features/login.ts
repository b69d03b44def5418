import { pbMsg } from '../../src/protocol/messages';
import { type Feature, playerRoute, publicRoute, route } from '../messages/feature';

const { EnMid } = pbMsg;

export const login: Feature = {
  routes: [
    // A guest logs in without any proof, and gets a new player unless the browser's cookie belongs
    // to an earlier one.
    publicRoute(EnMid.MID_NC_VISITOR_LOGIN, async ({ findPlayerByCookie, createPlayer, logIn }) =>
      logIn((await findPlayerByCookie()) ?? (await createPlayer())),
    ),
    route('player', EnMid.MID_NC_AUTO_LOGIN, ({ player, logIn }) => logIn(player)),
    playerRoute(EnMid.MID_NC_ACCOUNT_UNREGISTER, async ({ player, eraseAccount }) => {
      await eraseAccount(player);
      return [pbMsg.NsAccountUnregister.create({ uid: player.uid })];
    }),
  ],
};
