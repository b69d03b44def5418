import { i18nManager } from '../../../core/i18n-manager';
import { fade, Label, type Node, Sprite } from '../../../engine';
import { rewardsOfProps } from '../../../player/reward-tables';
import { displayNameOf } from '../../../ui/decorate/player-name';
import { rewardAmountText } from '../../../ui/reward/reward-icons';
import { setRewardPicture } from '../../../ui/reward/reward-manager';
import { isOwnPlayer } from '../../common/match/own-racer';
import { showFace } from '../../common/match/racer-face';
import type { CandyRacer } from '../match-room-data';

/**
 * Shows the racer in the children "face" and "name". The child "own" is visible only if the racer
 * is the player.
 */
export function showRacer(node: Node, racer: CandyRacer): void {
  const { userId, userName: nickName } = racer;
  node.child('name').component(Label).string = isOwnPlayer(racer)
    ? i18nManager.getLabel('candy_me')
    : displayNameOf({ userId, nickName });
  node.child('own').active = isOwnPlayer(racer);
  showFace(node.child('face'), racer);
}

/**
 * Shows the medal for this place in a node that was made with the kit's `medalOfAnyPlace`. With 0,
 * all medals are hidden.
 */
export function showMedal(medals: Node, rankId: number): void {
  for (const [index, medal] of medals.children.entries()) fade(medal, index + 1 === rankId);
}

/**
 * Shows the first reward in the row `propsId` of the props table. The node's children "icon" and
 * "amount" display it.
 */
export function showPrize(node: Node, propsId: string): void {
  const [reward = null] = rewardsOfProps(propsId);
  void setRewardPicture(node.child('icon').component(Sprite), reward);
  node.child('amount').component(Label).string = reward ? rewardAmountText(reward) : '';
}
