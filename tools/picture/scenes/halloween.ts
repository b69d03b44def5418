/*
 * Shows the pinata event in its stages, from the search for rivals to the reward. The event's
 * controller is a singleton that holds the contest data, so a state first fills that data and then
 * opens a window that reads it. States that show the pinata screen are built by one function from
 * a status and a list of hits.
 */
import { HalloweenCntModel } from '../../../src/config/models';
import { Entry } from '../../../src/core/entry';
import { HalloweenController } from '../../../src/events/halloween/halloween-controller';
import { HalloweenStatus } from '../../../src/events/halloween/halloween-define';
import {
  HalloweenActivityViewController,
  HalloweenEndViewController,
  HalloweenGiftpackViewController,
  HalloweenRewardViewController,
  HalloweenRuleViewController,
  HalloweenStartViewController,
} from '../../../src/events/halloween/halloween-windows';
import { pbMsg } from '../../../src/protocol/messages';
import { PLButton } from '../../../src/ui';
import { eventScene } from '../event-pictures';
import { openWindow, playSeconds } from '../open-game';
import { createRacers } from '../racers';
import type { SceneContext } from '../scene';

const { FIGHTING, MATCHING, WAIT_FOR_MATCHING } = HalloweenStatus;
const halloween = () => HalloweenController.instance;
const pinataScreen = () => Entry.require(HalloweenActivityViewController);

/**
 * Puts the pinata event in this state. `hits` lists how often the player and the rivals have hit
 * the pinata. The event's requests to the server are switched off.
 */
function contest(joinCnt: number, status: HalloweenStatus, ...hits: number[]): void {
  const event = halloween();
  const data = event.halloweenData;
  // Replaces the methods on the shared instance, so the change outlasts this call. It has to come
  // before a window opens, since a window might send a request.
  event.requestHalloweenData = event.requestSearchMatching = async () => false;
  event.requestHitPinata = async () => false;
  data.record.joinCnt = joinCnt;
  data.setCurrentStatus(status);
  event.markGroupSeen();
  // Without hits there are no racers to show, as in join and search, and the activity data stays
  // as it was.
  if (hits.length === 0) return;
  const list = createRacers(hits);
  // Takes the rewards from the last row of the table. If the table is empty, both rewards are
  // undefined.
  const extras = HalloweenCntModel.modelsArray.at(-1);
  const rewards = { joinReward: extras?.JoinPropsId, lastHitReward: extras?.lastHitPropsId };
  data.setActivityData(
    pbMsg.NsHalloweenSearchPinata.create({ joinCnt, list, maxCount: 60, ...rewards }),
  );
}

/** `pinata` is the number of the pinata: `--state fight-2` shows the second one. */
const screen =
  (status: HalloweenStatus, ...hits: number[]) =>
  async (context: SceneContext, pinata: string) => {
    // With no number in the state, the suffix is empty or missing and the first pinata is used.
    contest(Number(pinata || 1), status, ...hits);
    await openWindow(context, pinataScreen());
    await playSeconds(context, 6);
  };

/**
 * The hits add up to 40 of 60, so the pinata is still in play.
 */
const fight = screen(FIGHTING, 12, 15, 8, 4, 1);

export const scene = eventScene(pbMsg.EnActivityType.ACTIVITY_TYPE_HALLOWEEN, {
  fight,
  async hit(context, pinata) {
    await fight(context, pinata);
    // Calls the button's handler directly instead of tapping the screen. If the view or button is
    // missing, nothing happens.
    pinataScreen().view?.getComponentWithName('pinata_btn', PLButton)?.onTouchEnd?.();
  },
  join: screen(WAIT_FOR_MATCHING),
  search: screen(MATCHING),
  /** The player has made the last hit. */
  async lastHit(context, pinata) {
    // These hits add up to 60, exactly the `maxCount` that the contest sets.
    await screen(FIGHTING, 24, 19, 10, 5, 2)(context, pinata);
    const { list } = halloween().halloweenData;
    // Marks the first racer, the player, and hands the same list back through `setHitData`, so
    // that the data takes in the change.
    if (list[0]) list[0].extraParam = '1';
    halloween().halloweenData.setHitData({ list });
  },
  // Sets up the contest but opens no window, so the picture shows what lies behind it.
  board: () => contest(1, FIGHTING, 12, 15, 8, 4, 1),
  start: (context) => openWindow(context, Entry.require(HalloweenStartViewController)),
  rule: (context) => openWindow(context, Entry.require(HalloweenRuleViewController)),
  end: (context) => openWindow(context, Entry.require(HalloweenEndViewController)),
  pack: (context) =>
    openWindow(context, Entry.require(HalloweenGiftpackViewController), { triggerType: 1 }),
  async reward(context) {
    // 59 of 60 hits are done. The contest must be set first, because the outcome below is worked
    // out from it.
    contest(2, FIGHTING, 24, 19, 10, 5, 1);
    const window = Entry.require(HalloweenRewardViewController);
    // The window gets its outcome before it is opened.
    window.openRewardWindow(halloween().ownOutcomeSoFar);
    await openWindow(context, window);
  },
});
