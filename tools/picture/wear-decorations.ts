import { decorations } from '../../src/player/decoration-catalog';
import { wearIfOwned } from '../../src/player/decorations';
import { FunctionsUtils } from '../../src/player/functions-utils';
import { PlayerManager } from '../../src/player/player-manager';
import { pbMsg } from '../../src/protocol/messages';

const { EnRewardType } = pbMsg;

/** Gives the player the avatar frame and business card with this index, and puts them on. */
export function wearDecorations(index: number): void {
  for (const [kind, type] of [
    ['avatarBoxId', EnRewardType.REWARD_TYPE_AVATAR_BOX],
    ['businessCardId', EnRewardType.REWARD_TYPE_BUSINESS_CARD],
  ] as const) {
    const itemId = decorations[kind].granted[index];
    FunctionsUtils.takePbReward(pbMsg.RewardItem.create({ type, itemId, amount: -1 }));
    wearIfOwned(PlayerManager.instance.userData, kind, itemId ?? '');
  }
}
