import { ItemHelper } from '../../../board/model/item-helper';
import { DAY } from '../../../core/calendar-time';
import { i18nManager } from '../../../core/i18n-manager';
import { TickManager } from '../../../core/tick-manager';
import { type Node, type Tween, tween } from '../../../engine';
import type { CupData } from '../cup-data';

/**
 * Shows one cup's picture in a node that contains a picture for each cup, named by the cup's id.
 */
export function showCupPicture(holder: Node, cupId: string): void {
  for (const picture of holder.children) picture.active = picture.name === cupId;
}

/**
 * Name of the tokens for the cup's great order. They have the name of their chain's first item,
 * because that is the item that orders give.
 */
export const challengeTokenName = ({ resetChains: [chain = ''] }: CupData): string =>
  i18nManager.getLabel(ItemHelper.itemConfigsWithLineId(chain)[0]?.name ?? '');

/** The time that a challenge would last if it began now, as text. */
export const newChallengeDurationText = ({ newChallengeDuration }: CupData): string =>
  TickManager.formatActivityButtonTime(newChallengeDuration, newChallengeDuration % DAY === 0);

export const wiggle = (node: Node, delay = 0): Tween =>
  tween(node)
    .delay(delay)
    .to(0.12, { angle: 7 }, { easing: 'sineOut' })
    .to(0.2, { angle: -5 }, { easing: 'sineInOut' })
    .to(0.3, { angle: 0 }, { easing: 'backOut' })
    .start();
