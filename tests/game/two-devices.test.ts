/*
 * Plays one account on a phone and a tablet, or two accounts on one phone, against the same
 * server. Each test prepares a device, logs a player in through the stored login, changes the
 * record, and switches devices, often after waiting until the record is uploaded. What counts is
 * which version survives: a player's own moves must win over changes that the game made by itself.
 * Other tests check what a device says when the game goes on elsewhere, and what belongs to an
 * account and not to the device.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { RunFlag } from '../../src/activities/run-flag';
import { BoardFuncHelper } from '../../src/board/model/board-func-helper';
import { ThemeController } from '../../src/board/model/theme-controller';
import { CardController } from '../../src/cards/model/card-controller';
import { withoutCountingAsPlay } from '../../src/core/acts';
import { AudioManager } from '../../src/core/audio-manager';
import { AudioPath } from '../../src/core/audio-path';
import { Entry } from '../../src/core/entry';
import { PrefUtils } from '../../src/core/pref-utils';
import { TickManager } from '../../src/core/tick-manager';
import { host } from '../../src/engine';
import { HalloweenController } from '../../src/events/halloween/halloween-controller';
import { HalloweenStatus } from '../../src/events/halloween/halloween-define';
import { TabRankTipViewController } from '../../src/passcard/league/side-windows';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { rankingOf } from '../../src/passcard/rank/ranking-controller';
import { MainRuleViewController } from '../../src/passcard/rose/main-rule-view-controller';
import { PrivacyAgreedKey } from '../../src/platform/consent';
import { deleteAccountAndRestart } from '../../src/platform/login/delete-account';
import { PlayerManager } from '../../src/player/player-manager';
import { PlayerPrefs } from '../../src/player/player-prefs';
import { ResourceType } from '../../src/player/resource-type';
import { type Login, storedLogin } from '../../src/player/stored-login';
import { askServer } from '../../src/protocol/ask';
import { pbMsg } from '../../src/protocol/messages';
import { gameControl } from '../../src/protocol/ports';
import { GrowthFundViewController } from '../../src/store/funds/fund-view-controllers';
import { CommonViewController, LoadingManager } from '../../src/ui';
import { createPlayerPastGuides } from '../support/guided-player';
import { logInElsewhere } from '../support/log-in-elsewhere';
import { GameRun } from './start-game';

let run: GameRun;

beforeEach(async () => {
  // Only prepares the run. The game must not open before a test has stored the login and settings
  // of its player.
  run = await GameRun.prepare();
});
afterEach(() => run.close());

const record = () => PlayerManager.instance.userData;
const diamonds = () => record().resData.getResourceByType(ResourceType.Diamond);

/** On the current device, logs in a player who has agreed to the terms. */
async function openAsPlayer({ login, ...others }: Record<string, string>): Promise<void> {
  PrefUtils.setBool(PrivacyAgreedKey, true);
  for (const [key, value] of Object.entries(others)) PrefUtils.setString(key, value);
  storedLogin.store(JSON.parse(login ?? ''));
  await run.open();
  run.screen.wait(2);
}

/** Earns these diamonds in several steps. The server may not be reachable meanwhile. */
function earnDiamonds(diamonds: number, steps: number): void {
  for (let step = 0; step < steps; step++) {
    // 1000 diamonds in eight steps are 125 per second. Each step is a change of its own, which the
    // game may save separately.
    record().resData.addResource(ResourceType.Diamond, diamonds / steps);
    run.screen.wait(1);
  }
}

test('one move that was made offline on the phone is kept, even if the game was opened on the tablet afterwards', async () => {
  await openAsPlayer(await createPlayerPastGuides(run.server.address));
  const login = storedLogin.read() as Login;
  // Loses every save on its way to the server, as if the phone were offline. 999 is simply more
  // than this test can use up.
  run.server.faults.planFault({
    id: pbMsg.EnMid.MID_NC_USER_SAVE_DATA,
    lost: 'request',
    times: 999,
  });
  run.finger.tap({ x: 1, y: 1 });
  earnDiamonds(1000, 1);
  // The player begins with 10 diamonds, so the sums in these tests are 10 plus what was earned.
  expect(diamonds()).toBe(1010);
  await run.closeAndSwitchDevice('tablet');
  // Comes after the phone has been closed, so that even its last attempt to save is lost.
  run.server.faults.cancelPlanned();
  await openAsPlayer({ login: JSON.stringify(login) });
  // The server has never heard of the 1000 diamonds, so the tablet continues from the old record.
  expect(diamonds()).toBe(10);
  // As after a night in the background, the first tap happens before the game has started the new
  // day.
  TickManager.syncLocalTime(TickManager.timestamp + 86_400);
  run.finger.tap({ x: 1, y: 1 });
  run.screen.wait(2);
  for (const window of ['offer', 'event', 'lesson']) {
    new RunFlag(window).isSet = true;
    // The tablet's record grows newer here, but not through moves of the player. Such changes must
    // not outweigh the one real move on the phone.
    withoutCountingAsPlay(() => record().resData.addResource(ResourceType.Power, 1));
    run.screen.wait(1);
  }
  run.finger.tap({ x: 1, y: 1 });
  // Unlocks groups of cards, as the album does when its main page is opened.
  expect(CardController.instance.unlockGroupsOfReachedRooms().length).toBeGreaterThan(0);
  run.controller(GrowthFundViewController).showView();
  await run.runUntil(() => record().playerData.openedGrowthFund);
  // Uploads the session's first save, as a running race does.
  void PlayerManager.ensureUploadThisSession();
  // Puts the app into the background, where it saves.
  run.screen.host.events.emit('hide');
  // The record counts as uploaded when the version that the server's copy is based on equals the
  // current one.
  await run.runUntil(() => record().store.facts.base === record().version);

  await run.closeAndSwitchDevice('phone');
  await run.open();
  // The server now holds a later save from the tablet. The phone must nevertheless keep its own
  // record, because only there did the player make a move.
  expect(diamonds()).toBe(1010);
  await run.runUntil(() => record().store.facts.base === record().version);
  await run.closeAndSwitchDevice('tablet');
  await run.open();
  // The phone's record has been uploaded in the meantime, so the tablet takes it over, still under
  // the same account.
  expect([record().userId, diamonds()]).toEqual([login.uid, 1010]);
});

test('one move on the tablet is kept, even if the game was often opened offline on the phone before', async () => {
  const { events } = run.screen.host;
  const isUploaded = () => record().store.facts.base === record().version;
  await openAsPlayer(await createPlayerPastGuides(run.server.address));
  const login = JSON.stringify(storedLogin.read());
  run.finger.tap({ x: 1, y: 1 });
  events.emit('hide');
  await run.runUntil(isUploaded);
  // From here on the phone is offline. Its earlier state is already on the server, so both devices
  // start from the same record.
  run.server.faults.planFault({
    id: pbMsg.EnMid.MID_NC_USER_SAVE_DATA,
    lost: 'request',
    times: 999,
  });
  // Twenty short visits, ten minutes apart, each with a change that the game makes by itself. The
  // phone thus collects many more changes than the tablet, but no move.
  for (let look = 0; look < 20; look++) {
    TickManager.syncLocalTime(TickManager.timestamp + 600);
    events.emit('show');
    // Changes the record without an action of the player, as the start of a new day or of an event
    // does.
    withoutCountingAsPlay(() => record().resData.addResource(ResourceType.Coin, 1));
    run.screen.wait(1);
    events.emit('hide');
  }
  await run.closeAndSwitchDevice('tablet');
  run.server.faults.cancelPlanned();
  await openAsPlayer({ login });
  run.finger.tap({ x: 1, y: 1 });
  earnDiamonds(1000, 1);
  run.screen.host.events.emit('hide');
  await run.runUntil(isUploaded);
  await run.closeAndSwitchDevice('phone');
  await run.open();
  // The single move on the tablet wins over the twenty changes on the phone.
  expect(diamonds()).toBe(1010);
});

test('the tablet has everything that was played on the phone, even if the game was never put into the background there', async () => {
  await openAsPlayer(await createPlayerPastGuides(run.server.address));
  const login = JSON.stringify(storedLogin.read());
  run.finger.tap({ x: 1, y: 1 });
  earnDiamonds(1000, 8);
  // No `hide` event is sent in this test. The uploads have to happen during play or in these last
  // seconds.
  run.screen.wait(5);
  await run.closeAndSwitchDevice('tablet');
  await openAsPlayer({ login });
  expect(diamonds()).toBe(1010);
});

test('a phone that was left open says that the game continues elsewhere, and stops its music, whichever request finds that out', async () => {
  await openAsPlayer(await createPlayerPastGuides(run.server.address));
  const audio = AudioManager.instance;
  // The music begins with the room, after the story.
  run.finger.tap('skip_btn');
  audio.playMusic(AudioPath.BGM);
  await run.runUntil(() => audio.isMusicPlaying);
  // The window that reports the login on another device fails to load at first. The game must not
  // restart by itself, because that would log the player out on the other device.
  vi.spyOn(Entry.require(CommonViewController), 'showWithTimeout').mockResolvedValueOnce(false);
  const restart = vi.spyOn(gameControl, 'restartGame').mockImplementation(() => {});
  onTestFinished(() => restart.mockRestore());
  await logInElsewhere(run.server.address);
  // Any request will do. This one has nothing to do with saving, yet its answer must reveal the
  // other login.
  void askServer(pbMsg.EnMid.MID_NC_EMAIL_LIST);
  await run.runUntilShown('common_view');
  // The window must have no close button. Closing it would log the player out on the other device.
  expect(run.find('common_view/panel/close_btn')).toBeNull();
  expect(restart).not.toHaveBeenCalled();
  expect(audio.isMusicPlaying).toBe(false);
});

test('a player who continues on a phone that was left open is told at the first move that the game was opened elsewhere', async () => {
  await openAsPlayer(await createPlayerPastGuides(run.server.address));
  run.finger.tap({ x: 1, y: 1 });
  earnDiamonds(1, 1);
  run.screen.wait(60);
  // Everything is uploaded before the other login, so the phone has nothing left to send. Only the
  // next move can make it notice.
  await run.runUntil(() => record().store.facts.base === record().version);
  await logInElsewhere(run.server.address);
  // The player makes moves without a pause until the message appears.
  for (let move = 0; move < 10 && !run.find('common_view'); move++) {
    earnDiamonds(1, 1);
    await run.runPastFirstFrames();
  }
  await run.runUntilShown('common_view');
  // On a slow connection, the restart takes seconds. Everything that was played until then would be
  // lost, so the screen must be blocked.
  run.finger.tap('green_btn');
  run.screen.wait(1);
  expect(LoadingManager.instance.isWaiting).toBe(true);
  // If the host refuses to restart the game, the player must be able to try again.
  run.screen.wait(15);
  await run.runUntilShown('common_view');
  expect(LoadingManager.instance.isWaiting).toBe(false);
});

test('news that was read on the phone does not appear again on the tablet', async () => {
  await openAsPlayer(await createPlayerPastGuides(run.server.address, 30));
  await run.restartWithEvents('rose', 'halloween');
  const pinata = () => HalloweenController.instance;
  // Puts the contest into the state in which its news is due. It is called again on the tablet,
  // because otherwise the news could be missing there for lack of a contest.
  const joinSecondContest = () =>
    Object.assign(pinata().halloweenData.record, { joinCnt: 1, status: HalloweenStatus.FIGHTING });
  const isNews = () => [
    Entry.require(MainRuleViewController).isFirstShow,
    Entry.require(TabRankTipViewController).isFirstShow,
    rankingOf('rose').isFirstShow,
    passOf('rose').unLockMaxLevel,
    pinata().checkMatchSuccess(),
  ];
  passOf('rose').addExpAndUplevel(1_000_000);
  joinSecondContest();
  // All five must be news at first, or the same list of false values on the tablet would prove
  // nothing.
  expect(isNews()).toEqual([true, true, true, true, true]);
  // These five calls mark the news as read, in the order of the list in `isNews`.
  Entry.require(MainRuleViewController).viewWillAppear();
  Entry.require(TabRankTipViewController).viewDidDisappear();
  rankingOf('rose').markRulesSeen();
  passOf('rose').markTopLevelCelebrated();
  pinata().markGroupSeen();
  // The marks must reach the server before the switch, since the tablet gets nothing but the login
  // from the phone.
  await run.runUntil(() => record().store.facts.base === record().version);
  const login = JSON.stringify(storedLogin.read());
  await run.closeAndSwitchDevice('tablet');
  await openAsPlayer({ login });
  joinSecondContest();
  expect(isNews()).toEqual([false, false, false, false, false]);
});

test('a second account on the same phone starts with its own settings, and both accounts keep theirs', async () => {
  const { address } = run.server;
  const first = await createPlayerPastGuides(address, 30);
  const second = await createPlayerPastGuides(address, 30);
  await openAsPlayer(first);
  await run.restartWithEvents('scratch');
  const theme = () => record().themeData.currentBoardTheme;
  // Both values are read anew on each call, because the record changes with the account.
  const own = () => [BoardFuncHelper.isDoubleBetEnable, theme()];
  const festive = theme();
  const plain = Entry.require(ThemeController).defaultBoardTheme();
  BoardFuncHelper.toggleDoubleBet();
  Entry.require(ThemeController).saveChosenThemeId(plain);
  earnDiamonds(1, 1);

  // If both themes were the same, the comparisons below could not tell the two accounts apart.
  expect(festive).not.toBe(plain);
  await openAsPlayer(second);
  // The second account sees neither the switched bet nor the chosen theme of the first.
  expect(own()).toEqual([false, festive]);
  await openAsPlayer(first);
  expect(own()).toEqual([true, plain]);
  await run.runUntil(() => record().store.facts.base === record().version);
  await run.closeAndSwitchDevice('tablet');
  await openAsPlayer(first);
  // `first` was created before these choices were made, so on the tablet they can only come from
  // the server.
  expect(own()).toEqual([true, plain]);
});

test.each([0, 1])(
  'if guest %i deletes the account, the other guest keeps everything',
  async (leaver) => {
    const guests = [
      await createPlayerPastGuides(run.server.address),
      await createPlayerPastGuides(run.server.address),
    ];
    const ids: string[] = [];
    for (const [index, guest] of guests.entries()) {
      await openAsPlayer(guest);
      ids.push(record().userId);
      // The first guest gets 100 diamonds and the second 200, so a mix-up of their records would
      // show.
      earnDiamonds(100 * (index + 1), 1);
      PlayerPrefs.setInt('seen', index + 1);
    }
    // After the loop the second guest is logged in. The first one has to return before deleting
    // the account.
    if (leaver === 0) await openAsPlayer(guests[0]!);
    // The request reaches the server and only the reply is lost, so the game doesn't learn at
    // first that the account is gone.
    run.server.faults.planFault({ id: pbMsg.EnMid.MID_NC_ACCOUNT_UNREGISTER, lost: 'reply' });
    await deleteAccountAndRestart();
    // Settings of an account are stored under its id and a slash. None of the leaver's may remain
    // on the device.
    expect(
      host()
        .preferences.keys()
        .filter((key) => key.startsWith(`${ids[leaver]}/`)),
    ).toEqual([]);

    PrefUtils.setBool(PrivacyAgreedKey, true);
    // No login is given here. The game must find the remaining guest's by itself.
    await run.open();
    const stayer = 1 - leaver;
    // If guest 0 leaves, guest 1 must have 10 + 200 = 210 diamonds and the value 2. If guest 1
    // leaves, guest 0 must have 110 and 1.
    const own = [ids[stayer], 10 + 100 * (stayer + 1), stayer + 1];
    expect([record().userId, diamonds(), PlayerPrefs.getInt('seen', 0)]).toEqual(own);
  },
);
