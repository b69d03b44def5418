/*
 * Shows the player's level, looks, resources or rewards for a picture. The scene opens the game
 * and the main screen, lets the function of the chosen state change the player's data or open a
 * window, and then lets some seconds pass. The functions return nothing to wait for, so the time
 * in the state decides which moment of an animation is seen. The main state needs one more step,
 * in which its room is shown again.
 */
import { MergeItemModel } from '../../../src/config/models';
import { Entry } from '../../../src/core/entry';
import { overrideSlot } from '../../../src/core/port';
import { FunctionsUtils } from '../../../src/player/functions-utils';
import { expNeededAt } from '../../../src/player/levels';
import { PlayerManager } from '../../../src/player/player-manager';
import { GetType, ResourceType } from '../../../src/player/resource-type';
import { pbMsg } from '../../../src/protocol/messages';
import { RoomInfoProvider } from '../../../src/rooms/model/room-info-provider';
import { RoomViewController } from '../../../src/rooms/room-view-controller';
import { DecorateViewController } from '../../../src/ui/decorate/decorate-view-controller';
import { LevelInfoViewController } from '../../../src/ui/level/level-info-view-controller';
import { levelPorts } from '../../../src/ui/level/ports';
import { MainViewController } from '../../../src/ui/main/main-view-controller';
import { PlaceholderViewController } from '../../../src/ui/tabs/placeholder-view-controller';
import { TabBarManager } from '../../../src/ui/tabs/tab-bar-manager';
import { TabStage } from '../../../src/ui/tabs/tab-stage';
import { openGameWithStatusBar, openMainScreen, playSeconds, waitForWindow } from '../open-game';
import type { Scene } from '../scene';
import { wearDecorations } from '../wear-decorations';

const { EnRewardType } = pbMsg;
/**
 * A function, so the data is looked up at each use and not when the module loads, which is before
 * the game opens.
 */
const record = () => PlayerManager.instance.userData;

const states: Readonly<Record<string, () => void>> = {
  main() {
    const { sceneData, mainRoom } = RoomInfoProvider;
    // Must come before the loop, which reads the objects of the room that is then current.
    sceneData.gotoScene('1060003');
    // Leaves the last two objects unbuilt: of ten objects, eight are built.
    for (const { id } of mainRoom.objects.slice(0, -2)) sceneData.buildObject(id);
    Entry.require(TabBarManager).warmUp();
  },
  drawer: () => Entry.require(MainViewController).openDrawer(),
  level: () => Entry.require(LevelInfoViewController).showView(),
  topLevel() {
    // Tells the window that there is no more experience to gain, whatever the player's real level
    // is.
    overrideSlot(levelPorts, { hasMoreExp: () => false });
    Entry.require(LevelInfoViewController).showView();
  },
  look() {
    wearDecorations(0);
    Entry.require(DecorateViewController).showView();
  },
  dressedInDrawer() {
    wearDecorations(2);
    Entry.require(MainViewController).openDrawer();
  },
  placeholder: () =>
    Entry.require(PlaceholderViewController).showView({ stage: TabStage.Card, level: 15 }),
  levelUp() {
    // The level is set first. The experience added next is the whole amount needed at level 9, so
    // the player has enough for the next level at once.
    record().playerData.level = 9;
    record().resData.addResource(ResourceType.Exp, expNeededAt(9), { isNotShowAnimation: true });
  },
  coins: () =>
    record().resData.addResource(ResourceType.Coin, 40, { startWorldPoint: { x: 300, y: 500 } }),
  fewRewards() {
    const types = [
      EnRewardType.REWARD_TYPE_STAR,
      EnRewardType.REWARD_TYPE_DIAMOND,
      EnRewardType.REWARD_TYPE_POWER,
    ];
    const rewards = types.map((type) => pbMsg.RewardItem.create({ type, amount: 20 }));
    FunctionsUtils.takeAndShowReward(rewards, GetType.Task);
  },
  /** The rewards of all levels of a pass at once. */
  manyRewards() {
    // Takes at most 15 items whose `lv` is 4. With the four rewards below, up to 19 are shown.
    const items = MergeItemModel.modelsArray
      .filter(({ lv }) => lv === 4)
      .slice(0, 15)
      .map(({ id }) => ({ type: EnRewardType.REWARD_TYPE_MERGE_ITEM, itemId: id, amount: 1 }));
    const others = [
      { type: EnRewardType.REWARD_TYPE_DIAMOND, amount: 250 },
      { type: EnRewardType.REWARD_TYPE_POWER, amount: 1200 },
      { type: EnRewardType.REWARD_TYPE_AD_COUPON, amount: 3 },
      { type: EnRewardType.REWARD_TYPE_AVATAR_BOX, itemId: '180201', amount: 604_800 },
    ];
    const rewards = [...items, ...others].map((one) => pbMsg.RewardItem.create(one));
    FunctionsUtils.takeAndShowReward(rewards, GetType.PassCard);
  },
};

/**
 * The player's level, looks, resources and rewards. `--state` is a key of `states`. A number after
 * it, as in levelUp-1.2, is the time in seconds after which the picture is taken.
 */
export const scene: Scene = async (context) => {
  // levelUp-1.2 gives 1.2 seconds here, but the 0.4 seconds below come on top, so the picture is
  // taken about 1.6 seconds after the state has started.
  const [state = '', seconds = 1] = (context.state || 'main').split('-');
  await openGameWithStatusBar(context);
  record().playerData.userId = '100248813427';
  await openMainScreen(context);
  await waitForWindow(context);
  // Runs after the main screen's windows have been waited for, so an animation begins within the
  // time counted below. An unknown state leaves the plain main screen.
  states[state]?.();
  await playSeconds(context, 0.4);
  // The main state builds its objects when the main screen is already open, so the room has to be
  // shown again with them.
  if (state === 'main') {
    await context.screen.runUntilSettled(Entry.require(RoomViewController).showCurrentRoom());
  }
  await playSeconds(context, Number(seconds));
};

// Takes the picture of the many rewards after two seconds, because they need that long to fly to
// their places.
scene.shots = Object.keys(states).map((state) =>
  state === 'manyRewards' ? 'manyRewards-2' : state,
);
