import { ResourceItem } from '../../../src/board/model/item-kinds';
import { ClientActivityType } from '../../../src/core/button-types';
import { Entry } from '../../../src/core/entry';
import { passRecords } from '../../../src/passcard/model/pass-card';
import { PassCardController, passOf } from '../../../src/passcard/model/pass-card-controller';
import { CellState, type ReachedState } from '../../../src/passcard/model/pass-record';
import { type PassName, passNames } from '../../../src/passcard/model/pass-settings';
import { passViewControllers } from '../../../src/passcard/window/pass-card-view-controller';
import { PlayerManager } from '../../../src/player/player-manager';
import { ResourceType } from '../../../src/player/resource-type';
import { pbMsg } from '../../../src/protocol/messages';
import type { BoardSnapshot } from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import type { Amounts, Ledger } from '../ledger';
import { declareMoves } from '../move-names';
import { passTactics } from '../passes';
import { amountsInBooks } from '../paying';
import { useItem } from './board';

const named = declareMoves('rose', { all: ['collect a rose'] });

type PassRecord = pbMsg.PassCardData;

const ROSES = 'roses in the pass';
const isRoses = ({ activityType }: PassRecord) =>
  activityType === passOf('rose').settings.activityType;

/** The books of all passes, and the moves of the rose pass. */
export const feature = defineBotFeature((bot) => {
  const play = passTactics(bot, 'rose', (touch) => touch.tapEntrance(ClientActivityType.ROSE_PASS));
  const detector = pbMsg.UserPassCard.changeDetector();
  let copies: readonly PassRecord[] = [];
  /** Returns a copy of all pass records. It is the same array as before if no pass has changed. */
  function copyOfRecords(): readonly PassRecord[] {
    if (detector.hasChanged(PlayerManager.instance.userData.passCardData)) {
      copies = passRecords().map(pbMsg.PassCardData.fromObject);
    }
    return copies;
  }

  return {
    holdings: () =>
      passRecords()
        .filter(isRoses)
        .map(({ exp }) => [ROSES, exp]),
    tactics: {
      collect: (board) => collectRose(board) ?? play.whileBuying(),
      leisure: play.atLeisure,
    },
    explainsFirst: true,
    explainChangesFromNow() {
      const before = copyOfRecords();
      return (open) => copyOfRecords() !== before && explain(open, before);
    },
    hasPopup: () => passNames.some(isPoppedUp),
    windows: {
      pass_card_view: (touch) => touch.tap('pass_card_view/panel/close_btn'),
      butter_fly_upgrade_view: (touch) => touch.tap('butter_fly_upgrade_view/close_btn'),
      pass_rule_view: (touch) => touch.tap('pass_rule_view/panel/ok_btn'),
      pass_card_remind_view: (touch) => touch.tap('closeButton'),
      pass_card_sure_view: (touch) => touch.tap('leave_btn'),
    },
  };
});

/** Whether the pass's window has opened by itself, or is about to. */
function isPoppedUp(name: PassName): boolean {
  const window = Entry.getController(passViewControllers[name]);
  return !!window?.isViewVisible && window.isPopped;
}

function collectRose({ free }: BoardSnapshot): Move | undefined {
  const grid = free.find(
    ({ item }) => item instanceof ResourceItem && item.resType === ResourceType.Rose,
  );
  if (!grid || !passOf('rose').isOpenCanPlay) return undefined;
  const { itemId, itemConfig } = grid.item;
  return {
    ...useItem(grid),
    name: named('collect a rose'),
    change: [
      [itemId, -1],
      [ROSES, itemConfig.useResnum],
    ],
  };
}

/**
 * Removes the rewards of all passes from the unexplained changes in `open`. Each reward must arrive
 * exactly when it is marked as claimed, or at the end of the run if it was still waiting.
 */
function explain(open: Ledger, before: readonly PassRecord[]): void {
  const now = passRecords();
  for (const record of now) open.explain(worthOf(record, CellState.Claimed));
  for (const record of before) {
    if (now.some((one) => isSameRun(record, one))) {
      open.addAll(worthOf(record, CellState.Claimed));
      continue;
    }
    if (record.participate) open.explain(worthOf(record, CellState.Claimable));
    if (isRoses(record)) open.explain([[ROSES, -record.exp]]);
  }
}

/**
 * Whether `now` is the same run as `record`, only later. The id alone doesn't show this, because a
 * cup's next run has the same id. But within a run, levels and claimed rewards never disappear.
 */
const isSameRun = (record: PassRecord, now: PassRecord): boolean =>
  record.activityId === now.activityId &&
  record.levels <= now.levels &&
  record.normalClaimedIds.every((id) => now.normalClaimedIds.includes(id));

function worthOf(record: PassRecord, state: ReachedState): Amounts {
  const pass = Entry.require(PassCardController).getPassByActivityType(record.activityType);
  return pass
    ? amountsInBooks(pass.cellsInState(state, record).flatMap((cell) => pass.rewardsOf(cell)))
    : [];
}
