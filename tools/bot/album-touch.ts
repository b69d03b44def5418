import { CardViewController } from '../../src/cards/album/card-view-controller';
import type { CardData } from '../../src/cards/model/card-data';
import type { CardGroupData } from '../../src/cards/model/card-group-data';
import { ClientButtonType } from '../../src/core/button-types';
import { Entry } from '../../src/core/entry';
import { i18nLabel } from '../../src/core/i18n-label';
import type { Node } from '../../src/engine';
import { NotShownError, type Touch } from './touch';
import { visibleNode } from './visible-nodes';

/*
 * How the finger moves through the album and the wish merge. Each function starts on the album's
 * page.
 */

/** Length of a swipe, and how many swipes get through the longest list. */
const [SWIPE_LENGTH, MAX_SWIPES] = [260, 24];

export async function claimCardEnergyByTouch(touch: Touch, card: CardData): Promise<void> {
  await tapGroupTile(touch, card.groupId, card.isMainCard());
  await touch.tap(() => findCardName('group_detail_view', card));
  await touch.tap('group_detail_view/panel/close_btn');
}

/**
 * Claims the reward for a group of cards. The windows that follow stay open, because the driver
 * closes them, as it does after every move.
 */
export async function claimCardGroupByTouch(touch: Touch, group: CardGroupData): Promise<void> {
  await tapGroupTile(touch, group.id, group.isMainGroup(), 'reward_btn');
  await touch.tap('card_collect_reward_view/scene/reward_btn');
}

/**
 * Gives the card away. Ends when the album's window has closed, which happens once the server has
 * replied.
 */
export async function giveCardByTouch(touch: Touch, card: CardData): Promise<void> {
  await tapGroupTile(touch, card.groupId, card.isMainCard());
  await touch.tap(() => findCardName('group_detail_view', card));
  await touch.tap('give_btn');
  await touch.handleWindowsUntil(() => !visibleNode('group_detail_view'));
}

export async function buyCardsByTouch(touch: Touch, cards: readonly CardData[]): Promise<void> {
  await touch.tap(`entrance_${ClientButtonType.CARD_MARKET}`);
  for (const card of cards) await touch.tap(() => findCardName('market_view', card));
  await touch.tap('market_view/panel/buy_btn');
}

export async function mergeCardsByTouch(
  touch: Touch,
  wish: CardData,
  materials: readonly CardData[],
): Promise<void> {
  const tapAtRest = (path: string) =>
    touch.tap(() => (visibleNode('card_animation_view') ? undefined : visibleNode(path)));
  const entrance = `entrance_${ClientButtonType.CARD_DIVINATION}`;
  await closePassWindow(touch);
  // If the album also shows the button for past seasons, the entrance of the wish merge is hidden
  // until the list of buttons is unfolded.
  if (!visibleNode(entrance)) await touch.tap('left_buttons/btn_list/list_direction');
  await touch.tap(entrance);
  await tapAtRest('select_card');
  await touch.tap(wish.isMainCard() ? 'mainSelectNode' : 'matchSelectNode');
  await tapInList(touch, 'list', () => findCardName('list', wish));
  await touch.tap('confirmBtn');
  touch.wait(0.5);
  await touch.tap('btnBG02');
  await touch.tap('sort_default');
  for (const card of materials) await tapInList(touch, 'list', () => findCardName('list', card));
  await touch.tap('confirm_btn');
  touch.wait(0.5);
  await touch.tap('card_divination_view/go_btn');
}

/**
 * While the season's pass has unclaimed rewards, the album opens the window of the pass as soon as
 * the finger rests. Waits for that window, then closes it.
 */
async function closePassWindow(touch: Touch): Promise<void> {
  for (let glances = 0; glances < 8; glances++) await touch.waitHalfSecond();
  await touch.handleWindowsUntil(() => !visibleNode('pass_card_view'));
}

async function tapGroupTile(touch: Touch, groupId: string, isMain: boolean, part = 'click_btn') {
  const tile = () => Entry.require(CardViewController).view?.tileOf(groupId);
  await closePassWindow(touch);
  await touch.tap(isMain ? 'main_select' : 'match_select');
  touch.wait(0.6);
  await tapInList(touch, 'group_table_view', () => tile()?.node.find(part) ?? undefined);
}

/**
 * Swipes down the list and up again until the target is well inside the visible part, then taps it.
 */
async function tapInList(touch: Touch, path: string, target: () => Node | undefined) {
  const list = visibleNode(path)?.worldBounds;
  let before = Number.NaN;
  for (let swipe = 0; list && swipe < 2 * MAX_SWIPES && !touch.isDead; swipe++) {
    const { x, y } = { x: list.x + list.width / 2, y: list.y + list.height / 2 };
    const above = (target()?.worldPosition.y ?? Number.NaN) - y;
    // At the end of the list, a swipe brings the target no closer to the middle, so it is tapped
    // where it is.
    const margin = above === before ? 0 : 50;
    if (Math.abs(above) < list.height / 2 - margin) return touch.tap(target);
    before = above;
    const isAbove = Number.isNaN(above) ? swipe >= MAX_SWIPES : above > 0;
    // The finger rests before it is lifted, so that the list doesn't keep scrolling.
    touch.finger.press({ x, y }).moveBy(0, isAbove ? -20 : 20);
    touch.finger.moveBy(0, isAbove ? -SWIPE_LENGTH : SWIPE_LENGTH);
    touch.wait(0.3);
    touch.finger.release();
    touch.wait(0.5);
  }
  if (!touch.isDead)
    throw new NotShownError(`The list ${path} doesn't contain what should be tapped: ${target}`);
}

function findCardName(path: string, card: CardData): Node | undefined {
  return [...(visibleNode(path)?.walk() ?? [])].find(
    (node) => node.activeInHierarchy && node.getComponent(i18nLabel)?.string === card.name,
  );
}
