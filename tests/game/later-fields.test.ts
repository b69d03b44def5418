import { expect, test } from 'vitest';
import { type ScheduleName, schedules } from '../../content/calendar';
import { MainBpTaskModel } from '../../src/config/models';
import { DAY } from '../../src/core/calendar-time';
import type { CupData } from '../../src/events/cup/cup-data';
import { userCups } from '../../src/events/cup/user-cup-data-model';
import { UserDreamActivityDataModel } from '../../src/events/dream/dream-data';
import { MainBPController } from '../../src/passcard/task-pass/main-bp-controller';
import { PlayerManager } from '../../src/player/player-manager';
import { DataKeys, decodeAreas, encodeArea } from '../../src/player/record-areas';
import { RecordStore } from '../../src/player/record-store';
import { getUnknownFields, pbMsg } from '../../src/protocol/messages';
import { addUnknownFields } from '../../src/protocol/messages/unknown-fields';
import { RoomInfoProvider } from '../../src/rooms/model/room-info-provider';
import { BankController } from '../../src/store/bank/bank-controller';
import { bankIdOf } from '../../src/store/bank/bank-tier';
import { savedRecord } from '../../tools/bot/saved-record';
import type { Session } from '../../tools/bot/session';
import { readRecords } from '../releases/bundle';
import { prepareGameWithRecord } from '../releases/serve-record';
import { startSessionWithEvents } from '../support/event-runs';
import { passSeconds } from '../support/shopper';

/**
 * A field number that this release doesn't use. `laterField` creates a field with this number,
 * which contains the path of its message.
 */
const LATER = 99;
const laterField = (place: string) => ({
  id: LATER,
  bytes: Uint8Array.of(0x9a, 0x06, place.length, ...Buffer.from(place, 'latin1')),
});
const hasLaterField = (message: object) =>
  getUnknownFields(message)?.some(({ id }) => id === LATER) ?? false;

/** Calls `act` for the record and each message in it, with the path to that message. */
function forEachMessage(
  message: object,
  act: (message: object, place: string) => void,
  place = '',
): void {
  act(message, place);
  for (const [name, value] of Object.entries(message)) {
    for (const part of [value].flat()) {
      if (typeof part !== 'object' || part === null || part instanceof Uint8Array) continue;
      forEachMessage(part, act, place ? `${place}.${name}` : name);
    }
  }
}

/** Returns how many messages at each path have a field of a later release. */
function laterFieldsIn(record: pbMsg.UserData): Record<string, number> {
  const counts: Record<string, number> = {};
  record.operationData = null;
  forEachMessage(record, (message, place) => {
    if (hasLaterField(message)) counts[place] = (counts[place] ?? 0) + 1;
  });
  return counts;
}

test('an older game keeps the fields of a later release in every message of the record', async () => {
  const record = pbMsg.UserData.decode(readRecords().at(-1)?.[1] ?? new Uint8Array());
  forEachMessage(record, (message, place) => addUnknownFields(message, [laterField(place)]));
  const before = laterFieldsIn(record);
  const { game, savedRecord } = await prepareGameWithRecord(record);
  await game.open();
  game.earn(1);
  await game.save();
  await game.close();
  const after = laterFieldsIn((await savedRecord()) ?? pbMsg.UserData.create());
  const lost = Object.keys(before).filter((place) => after[place] !== before[place]);
  expect(lost.map((place) => `${place}: ${after[place] ?? 0} of ${before[place]}`)).toEqual([]);
});

/**
 * Closes the app, and adds fields to the saved record as if a later release had been played on the
 * same phone.
 */
async function playLaterRelease(session: Session): Promise<void> {
  await session.closeAndReopenAfter(60);
  const store = new RecordStore();
  const record = decodeAreas(store.read().values());
  forEachMessage(record, (message, place) => addUnknownFields(message, [laterField(place)]));
  if (record.playerData) record.playerData.version++;
  store.write(
    new Map(DataKeys.flatMap((key) => (record[key] ? [[key, encodeArea(key, record[key])]] : []))),
  );
  await session.driver.kill();
  await session.playUntil(() => true);
  await passSeconds(session, 2);
}

/**
 * Returns the path and the id of each event run in the record. With `hasLater`, returns only the
 * runs that contain fields of a later release.
 */
function runsIn(record: pbMsg.UserData, hasLater = false): string[] {
  const runs = new Set<string>();
  forEachMessage(record, (message, place) => {
    const { activityId } = message as { activityId?: string };
    if (activityId === undefined) return;
    let isWanted = !hasLater;
    forEachMessage(message, (part) => {
      isWanted ||= hasLaterField(part);
    });
    if (isWanted) runs.add(`${place} ${activityId}`);
  });
  return [...runs];
}

const allEvents = Object.keys(schedules) as ScheduleName[];

test.each([
  ['while the game stays open', false],
  ['while it is closed', true],
])(
  "an event's next run begins without the fields that a later release has saved, %s",
  async (_, isClosed) => {
    const session = await startSessionWithEvents(
      { seed: 1, events: allEvents, keepsBooks: false },
      30,
    );
    await playLaterRelease(session);
    const before = runsIn(savedRecord(), true);
    if (isClosed) {
      await session.closeAndReopenAfter(40 * DAY);
    } else {
      session.driver.hide();
      session.world.skipTime(40 * DAY);
      session.driver.show();
    }
    await passSeconds(session, 5);
    const record = savedRecord();
    const begun = runsIn(record).filter((run) => !before.includes(run));
    expect(begun.length).toBeGreaterThanOrEqual(14);
    expect(runsIn(record, true).filter((run) => !before.includes(run))).toEqual([]);
    // Parts of the record that continue beyond an event's run keep the fields that a later release
    // has added.
    const kept = laterFieldsIn(record);
    expect(kept).toMatchObject({ playerData: 1, activityData: 1, passCardData: 1 });
    // `returningData` starts again, because a player who returns after an absence gets new gifts.
    expect(kept).not.toHaveProperty('returningData');
  },
);

test('everything else that starts again also begins without the fields of a later release', async () => {
  const session = await startSessionWithEvents({ seed: 1, events: [], keepsBooks: false }, 30);
  const cup = () => userCups().cups[0] as CupData;
  // A new day can bring the same task again, but the new task must not keep the fields of the later
  // release.
  const drawTask = () => {
    const task = pbMsg.BpTaskData.create({ id: MainBpTaskModel.modelsArray[0]?.id });
    MainBPController.instance.taskDatas.todayTasks = [task];
  };
  cup().isCupTaken = true;
  cup().activityId = '7';
  drawTask();
  await playLaterRelease(session);

  const begins: Record<string, () => void> = {
    sceneData: () => RoomInfoProvider.sceneData.gotoScene('1060004'),
    dreamActivityData: () =>
      PlayerManager.instance.userData.getArea(UserDreamActivityDataModel).beginRun(),
    'activityData.bankData': () => {
      const { instance: bank } = BankController;
      const rewards = [pbMsg.RewardItem.create({ itemId: bankIdOf(bank.userBankData) })];
      bank.onBankBuy(pbMsg.PayOrder.create({ pid: bank.tier?.id, rewards }), {});
    },
    'cupData.cupDatas': () =>
      cup().resetExceptTrophy(PlayerManager.instance.userData.unclaimedData),
    'mainBpTaskData.todayTasks': drawTask,
  };
  expect(Object.keys(laterFieldsIn(savedRecord()))).toEqual(
    expect.arrayContaining(Object.keys(begins)),
  );
  for (const begin of Object.values(begins)) begin();
  await passSeconds(session, 2);
  expect(Object.keys(laterFieldsIn(savedRecord())).filter((place) => begins[place])).toEqual([]);
});
