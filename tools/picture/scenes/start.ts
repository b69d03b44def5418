/*
 * Draws what players meet before the main screen: the loading picture with its windows, login
 * buttons and tips, and the pages of the story. Unlike the event scenes, it discards the prepared
 * root and starts the game itself. For the story it then taps through the pages, and otherwise it
 * replaces the host's start picture and runs one entry of `states`.
 */
import { MainScene } from '../../../src/app/loading/main-scene';
import { StoryViewController } from '../../../src/app/story/story-view-controller';
import { BuildModel } from '../../../src/config/models';
import { Entry } from '../../../src/core/entry';
import { i18nManager } from '../../../src/core/i18n-manager';
import { fitScreen } from '../../../src/core/start-up';
import { LoginBanPromptViewController } from '../../../src/platform/front/login-ban-prompt-view-controller';
import { LoginNoticeViewController } from '../../../src/platform/front/login-notice-view-controller';
import { TipsType } from '../../../src/platform/front/login-tips-view';
import { LoginTipsViewController } from '../../../src/platform/front/login-tips-view-controller';
import { PlayerChoiceViewController } from '../../../src/platform/front/player-choice-view-controller';
import { PrivacyViewController } from '../../../src/platform/front/privacy-view-controller';
import { PlayerManager } from '../../../src/player/player-manager';
import { pbMsg } from '../../../src/protocol/messages';
import { MigrateViewController } from '../../../src/rooms/migrate/migrate-view-controller';
import { openWindow, playSeconds, startGame, waitForWindow } from '../open-game';
import type { Scene, SceneContext } from '../scene';

const PLAYER_ID = '100248813';

/**
 * Returns a function, so building the table of states shows nothing. The window appears when the
 * scene calls the entry.
 */
const tip = (kind: TipsType) => () =>
  Entry.require(LoginTipsViewController).showView([kind, PLAYER_ID]);

/**
 * Without `button`, the window stays open and untouched. The pause lets it play for 0.3 seconds
 * before the tap.
 */
async function privacy(context: SceneContext, button?: string): Promise<void> {
  await openWindow(context, Entry.require(PrivacyViewController));
  await playSeconds(context, 0.3);
  if (button) context.screen.finger.tap(button);
}

/** Everything that can appear over the loading screen. */
const states: Readonly<Record<string, (context: SceneContext) => unknown>> = {
  loading: () => MainScene.showProgress(62),
  // `void` drops the result of `showLoginButtons`, so the scene goes on without waiting for a
  // login.
  login: () => void MainScene.showLoginButtons(() => ['quick']),
  // The login buttons on an iPhone, for guests and for the reviewers of the app store.
  guest: () => void MainScene.showLoginButtons(() => ['guest']),
  back: () => void MainScene.showLoginButtons(() => ['back', 'wechat']),
  wechat: () => void MainScene.showLoginButtons(() => ['wechat']),
  review: () => void MainScene.showLoginButtons(() => ['guest', 'apple']),
  player: (context) =>
    openWindow(context, Entry.require(PlayerChoiceViewController), {
      guestLevel: 3,
      accountLevel: 19,
    }),
  privacy: (context) => privacy(context),
  refused: (context) => privacy(context, 'refuse_btn'),
  terms: (context) => privacy(context, 'terms_btn'),
  offline: tip(TipsType.InternetError),
  outdated: tip(TipsType.pbVersionLow),
  disabled: tip(TipsType.AccountDiabled),
  consent: tip(TipsType.Privacy),
  // The window takes one string, with the player's ID before the underscore: "100248813_86400".
  ban: () => Entry.require(LoginBanPromptViewController).showView(`${PLAYER_ID}_86400`),
  notice() {
    const title = i18nManager.getLabel('notice_opening_title');
    const content = i18nManager.getLabel('notice_opening');
    Entry.require(LoginNoticeViewController).showView(pbMsg.Notice.create({ title, content }));
  },
  oldRoomsRefund() {
    // The game no longer contains rooms of the earlier kind, and no new record refers to one. So
    // this state makes up both: a room and a record that refers to it.
    BuildModel.replaceModels([{ id: '1', belongArea: 100, unlockMagicnum: 1240 }]);
    // The record must refer to the room before `migrate` runs. The migration isn't awaited, so the
    // scene can draw its window while it is still open.
    PlayerManager.instance.userData.roomData.id = '101';
    void Entry.require(MigrateViewController).migrate();
  },
};

/**
 * The screens that players see before the main screen. `--state` is a key of `states`, or story-1
 * to story-4.
 */
export const scene: Scene = async (context) => {
  // "story-3" gives the state "story" and the page "3". An empty state becomes "loading", and
  // without a dash the page is "1".
  const [state = '', page = '1'] = (context.state || 'loading').split('-');
  context.root.destroy();
  fitScreen();
  await startGame(context);
  if (state === 'story') {
    await context.screen.runUntilSettled(Entry.require(StoryViewController).showMeTheCampy());
    // Each turn taps the words once, so story-1 needs no tap and story-3 needs two. Waiting for
    // the window first keeps a tap from coming too early.
    for (let turn = 1; turn < Number(page); turn++) {
      await waitForWindow(context);
      context.screen.finger.tap('words');
    }
  } else {
    await context.screen.runUntilSettled(MainScene.replaceHostStartPicture());
    // An unknown state calls nothing, which leaves the bare loading screen.
    await states[state]?.(context);
  }
  await playSeconds(context, 1.5);
};

// The story pages are added by hand, because they are not keys of `states`.
scene.shots = [...Object.keys(states), 'story-1', 'story-2', 'story-3', 'story-4'];
