import { setTestActivities } from '../../../src/activities/set-test-activities';
import { CardController } from '../../../src/cards/model/card-controller';
import type { CardData } from '../../../src/cards/model/card-data';
import { CardGroupSelectType } from '../../../src/cards/model/card-define';
import { getInventoryCards } from '../../../src/cards/wish/materials';
import { mergeCards, obtainableCards } from '../../../src/cards/wish/wish-merge';
import {
  CardAnimationViewController,
  CardDivinationViewController,
} from '../../../src/cards/wish/wish-windows';
import { Entry } from '../../../src/core/entry';
import { Finger } from '../../../src/engine/host/node/finger';
import { PlayerManager } from '../../../src/player/player-manager';
import { pbMsg } from '../../../src/protocol/messages';
import { ViewManager } from '../../../src/ui';
import { openGameWithStatusBar, playSeconds, waitForWindow } from '../open-game';
import type { Scene } from '../scene';

const { MATCH, MAIN } = CardGroupSelectType;

const wish = ['select_card', 'cells/cell_1'];
const materials = ['btnBG01', 'cells/cell_0', 'cells/cell_0', 'cells/cell_2'];
const ready = [...wish, 'confirmBtn', ...materials, 'confirm_btn'];

/**
 * The nodes to tap for each state. `seconds` is set for a picture in the middle of an animation:
 * the time from the last tap to the picture.
 */
const states: Readonly<Record<string, readonly [taps: readonly string[], seconds?: number]>> = {
  empty: [[]],
  wish: [wish],
  materials: [materials],
  ready: [ready],
  merging: [[...ready, 'go_btn'], 2],
  result: [[...ready, 'go_btn']],
  rules: [['rule']],
  records: [['record_btn']],
  curtain: [['return_btn'], 0.12],
};

/**
 * Gives the player half of the cards, and merges cards ten times. The next merge is then sure to
 * give the card that the player wishes for.
 */
function collect(): void {
  const cards = CardController.instance;
  for (const group of cards.getMainGroupDatas().slice(0, 3)) group.setUnlock();
  const all = [...obtainableCards(MATCH), ...obtainableCards(MAIN)];
  for (const card of all) if (card.index % 2) card.addCount(2 + (card.index % 3) * 2);
  for (let merge = 0; merge < 10; merge++) {
    mergeCards(all.at(-1) as CardData, getInventoryCards().slice(-3));
  }
}

/**
 * The window in which players merge cards to get one that they wish for. `--state` is a key of
 * `states`.
 */
export const scene: Scene = async (context) => {
  await openGameWithStatusBar(context);
  PlayerManager.instance.userData.playerData.level = 20;
  setTestActivities({
    type: pbMsg.EnActivityType.ACTIVITY_TYPE_MATCH_CARD,
    activityParam: 's0001',
  });
  CardController.instance.setupCurMatchData();
  const [taps, seconds] = states[context.state ?? 'ready'] ?? [[]];
  if (taps.length > 0) collect();

  const curtain = Entry.require(CardAnimationViewController);
  const rest = async (time: number) => {
    while (Entry.require(ViewManager).isAnyViewPending || curtain.isViewVisible) {
      await waitForWindow(context);
    }
    await playSeconds(context, time);
    await waitForWindow(context);
  };
  Entry.require(CardDivinationViewController).openBehindCurtain();
  const finger = new Finger(context.screen);
  for (const name of taps) {
    await rest(0.3);
    finger.tap(name);
  }
  await playSeconds(context, seconds ?? 4);
  if (seconds === undefined) await rest(1);
};

scene.shots = Object.keys(states);
