/*
 * Draws the card album, or a window that belongs to it, inside a started game. The scene opens the
 * game, makes season s0001 the running activity, hands out cards through `collect` and enters the
 * card tab. Only then does it call the entry of `states` that `--state` names, and it waits a few
 * rounds for the result. The entries are functions because they use the groups and cards that
 * these earlier steps prepare.
 */
import { setTestActivities } from '../../../src/activities/set-test-activities';
import * as windows from '../../../src/cards/album/album-windows';
import { CardViewController } from '../../../src/cards/album/card-view-controller';
import { ChangeListView } from '../../../src/cards/album/views/change-list-view';
import { CardController } from '../../../src/cards/model/card-controller';
import type { CardData } from '../../../src/cards/model/card-data';
import { CardGroupSelectType } from '../../../src/cards/model/card-define';
import type { CardGroupData } from '../../../src/cards/model/card-group-data';
import type { CardMatchData } from '../../../src/cards/model/card-match-data';
import { Entry } from '../../../src/core/entry';
import { PlayerManager } from '../../../src/player/player-manager';
import { pbMsg } from '../../../src/protocol/messages';
import { RewardType } from '../../../src/ui/reward/reward-define';
import { RewardViewController } from '../../../src/ui/reward/reward-view-controller';
import { TabStage } from '../../../src/ui/tabs/tab-stage';
import { TabViewController } from '../../../src/ui/tabs/tab-view-controller';
import { allowPurchases, openGameWithStatusBar, playSeconds, waitForWindow } from '../open-game';
import type { Scene } from '../scene';

const { MATCH, MAIN } = CardGroupSelectType;
const cards = () => CardController.instance;
const group = (id: number) => cards().getGroupData(String(id)) as CardGroupData;
const golden = () => group(1340002).cardDatas[8] as CardData;
/**
 * Returns a function instead of opening the window, so that `states` can hold the call without
 * running it while the table is built.
 */
const introduce = (matchId: string) => () =>
  Entry.require(windows.CardIntroduceViewController).introduceAlbum({ type: MATCH, matchId });

const states: Readonly<Record<string, () => unknown>> = {
  main: () => Entry.require(CardViewController).view?.switchToAlbum(MAIN),
  detail: () => Entry.require(windows.GroupDetailViewController).showGroup(group(1340002)),
  chef: () => Entry.require(windows.GroupDetailViewController).showGroup(group(1330101)),
  complete: () => Entry.require(windows.CardCollectRewardViewController).showView(group(1340001)),
  card: () =>
    Entry.require(windows.GiveCardViewController).showView({
      card: golden(),
      from: { x: 0, y: 0 },
    }),
  won: () =>
    Entry.require(RewardViewController).showRewardView(RewardType.MATCH_CARD, [
      pbMsg.RewardItem.create({
        type: pbMsg.EnRewardType.REWARD_TYPE_CARD,
        itemId: golden().id,
        amount: 1,
      }),
    ]),
  season: introduce('s0001'),
  over: introduce('s0002'),
  rules: () => Entry.require(windows.CardIntroViewController).showView(),
  'past-group': () => {
    // With no past season, or one without groups, `first` is undefined and the album stays as it
    // is.
    const [first] = cards().getHistoryDatas()[0]?.groupDatas ?? [];
    if (first) void Entry.require(windows.GroupDetailViewController).showGroup(first);
  },
  history: () => Entry.require(windows.CardHistoryViewController).showView(),
  past: () =>
    Entry.require(windows.CardGroupHistoryViewController).showView(
      cards().getMatchData('s0002') as CardMatchData,
    ),
  giftRecords() {
    const { JIGSAW_EXCHANGE_GIVE: exchangeType } = pbMsg.EnJigsawExchangeType;
    // Builds three records from the first three cards of the group, with levels 17, 18 and 19.
    const records = ['', '100248813', '100250127'].map((uid, index) => {
      const cardId = group(1340002).cardDatas[index]?.id;
      return pbMsg.CardExchangeRecord.create({ cardId, exchangeType, uid, level: 17 + index });
    });
    // These records replace the server's reply.
    ChangeListView.prototype.reloadGiftRecords = async function () {
      this.showRecords(records, '');
    };
    Entry.require(windows.ChangeListViewController).showView();
  },
  packs: () => Entry.require(windows.CardGiftViewController).showView(),
};

/**
 * Gives the player cards, so that some groups are complete, some rewarded, some begun and some
 * empty.
 */
function collect(): void {
  // Covers the groups of all seasons, but only the first entry of the main album.
  for (const { groupDatas } of [
    ...cards().getMatchDatas(),
    ...cards().getMainDatas().slice(0, 1),
  ]) {
    for (const [place, one] of groupDatas.entries()) {
      one.setUnlock();
      for (const card of one.cardDatas) {
        // Picks the gaps from the place of the group and the index of the card. At place 2 the
        // products modulo 5 must reach 3, so the cards with index 2, 4 and 7 are missing. Places
        // 0, 5 and 10 have no gaps, and a card with index 8 or more is never missing.
        const isMissing =
          place % 5 > 0 && (card.index * place) % 5 >= 5 - (place % 5) && card.index < 8;
        if (!isMissing) card.addCount(1 + (card.index % 3));
        // In the groups at places 0 to 2, owned cards whose index is divisible by 3 stay
        // unrewarded, so both kinds appear. From place 3 on, each owned card is rewarded.
        if (!isMissing && (card.index % 3 > 0 || place > 2)) card.setRewarded();
      }
      // Place 5 has no gaps, so this group is complete as well as rewarded, while the one at place
      // 0 is complete with its reward still open.
      if (place === 5) one.setRewarded();
    }
  }
  const past = cards().getMatchData('s0002');
  past?.setJoin();
  past?.setSettled();
  Object.assign(cards().userCardData, { cardCollect: 1, hadGuide: true });
}

/** The card album during a season. `--state` is a key of `states`. */
export const scene: Scene = async (context) => {
  await openGameWithStatusBar(context);
  allowPurchases();
  PlayerManager.instance.userData.playerData.level = 20;
  setTestActivities({
    type: pbMsg.EnActivityType.ACTIVITY_TYPE_MATCH_CARD,
    activityParam: 's0001',
  });
  // Comes after the activity is set and before `collect`, which goes through the seasons' groups.
  cards().setupCurMatchData();
  collect();
  await context.screen.runUntilSettled(Entry.require(TabViewController).enter(TabStage.Card));
  await waitForWindow(context);
  await playSeconds(context, 0.5);
  // A state that is not a key calls nothing, which leaves the album page itself in the picture.
  // The result is not awaited, so the loop below gives the windows time to appear.
  states[context.state ?? '']?.();
  for (let step = 0; step < 3; step++) {
    await waitForWindow(context);
    await playSeconds(context, 0.8);
  }
};

scene.shots = Object.keys(states);
