import { pbMsg } from '../../src/protocol/messages';
import { type Context, type Feature, publicRoute } from '../messages/feature';

const { EnMid, EnPlatform } = pbMsg;

const reviewed: Readonly<Partial<Record<number, string>>> = {
  [EnPlatform.PLATFORM_IOS]: 'ios',
  [EnPlatform.PLATFORM_QQ_MINI]: 'qq',
};

/** Whether an app store is currently reviewing the version of the game that sent the request. */
export const isInReview = ({ head, inReview }: Context): boolean =>
  inReview.includes(`${reviewed[head.plat]}:${head.vName}`);

const switches = (context: Context) => [
  pbMsg.NsGameVersionConfig.create({
    enableIap: true,
    enableFirstBuyPowerFree: true,
    enableRoomPuzzle: true,
    enableIosReview: isInReview(context),
  }),
];

/** Tables and switches that can change without a new version of the game. */
export const configuration: Feature = {
  routes: [
    // Nothing to send, because all tables are the same as those that ship with the game.
    publicRoute(pbMsg.NcGameConfig, () => []),
    publicRoute(EnMid.MID_NC_GAME_VERSION_CONFIG, switches),
  ],
  addToLoginReply: switches,
};
