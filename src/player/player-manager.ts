import { withoutCountingAsPlay } from '../core/acts';
import { AudioManager } from '../core/audio-manager';
import { BaseManager } from '../core/base-manager';
import { Entry } from '../core/entry';
import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { i18nManager } from '../core/i18n-manager';
import { Logger } from '../core/logger';
import { startHooks } from '../core/ports';
import { RunLoop } from '../core/serial-queue';
import { TickManager, TickTokSecond } from '../core/tick-manager';
import { TipsManager } from '../core/tips-manager';
import { host, registered, timers } from '../engine';
import { pbMsg } from '../protocol/messages';
import { NetworkManager } from '../protocol/network-manager';
import type { NetworkResponse } from '../protocol/network-response';
import {
  gameControl,
  loggedInElsewhere,
  RESTART_TIMEOUT,
  requestSucceeded,
  type Tip,
  tipDialog,
} from '../protocol/ports';
import { gainLevelsAndRewards, type LevelUp, rewardsForCompletingLevel } from './levels';
import { PlayerPrefs, rememberFirstPlayer } from './player-prefs';
import { playerPorts } from './ports';
import { RecordSync, type RequestWithSave } from './record-sync';
import type { UpResModel } from './resource-change';
import { ResourceType } from './resource-type';
import { storedLogin } from './stored-login';
import { UserDataModel, UserModelOptions } from './user-data-model';
import type { UserResDataModel } from './user-res-data-model';

const { EnCode } = pbMsg;

/**
 * Number of saves that the server must refuse in a row until the game treats the cause as
 * permanent.
 */
const LASTING_REFUSALS = 8;
/** Seconds until a notice that couldn't be shown is tried again. */
const NOTICE_RETRY = 3;
/**
 * Seconds between two saves on the device. If the app is killed, no more play than this is lost.
 */
const LOCAL_SAVE_INTERVAL = 1;
/**
 * The record is uploaded when the player has done nothing for this many seconds. They may be
 * changing to another device, which gets the record from the server.
 */
const UPLOAD_PAUSE = 3;
/**
 * If the last automatic upload is more than this many seconds ago, the player's next action is
 * uploaded without waiting for a pause. Another device may have taken over in the meantime, and
 * only the server knows that.
 */
const LONGEST_UPLOAD_DELAY = 15;
/**
 * Key of the preference that stores the newest level if no window has announced it yet. The next
 * start announces it.
 */
const UNANNOUNCED_LEVEL_KEY = 'unannounced_level';

/** Holds the player's record while the game runs, and makes sure that it is saved. */
@registered('PlayerManager')
export class PlayerManager extends BaseManager {
  userData!: UserDataModel;
  /**
   * Levels that no window has announced yet, oldest first. Only the newest of them is kept when the
   * game restarts.
   */
  readonly unannouncedLevels: LevelUp[] = [];
  /**
   * Functions that wait for a reward from the server. The key consists of the request's id and
   * content, so that a late reply to an earlier attempt is accepted, too.
   */
  readonly pendingClaims = new Map<string, (reply: object) => void>();
  private records!: RecordSync;
  private isSaveQueued = false;
  private hasStarted = false;
  private secondsWithoutMove = 0;
  /**
   * Seconds since the player's moves were last uploaded automatically. Other uploads don't reset
   * this counter.
   */
  private secondsSinceUpload = 0;

  static get instance(): PlayerManager {
    return Entry.require(PlayerManager);
  }

  get userResData(): UserResDataModel {
    return this.userData.resData;
  }

  /**
   * Saves as soon as the code that is running now has finished, so that one save contains all its
   * changes.
   */
  static sync(): void {
    Entry.getManager(PlayerManager)?.queueSave();
  }

  /**
   * Saves now, and uploads as soon as possible. Returns whether the device has stored the record.
   */
  static forceSync(): boolean {
    return Entry.getManager(PlayerManager)?.records.save(true) ?? false;
  }

  /**
   * Saves on the device only. Returns false if the record contains an invalid value or the device
   * refuses it.
   */
  static synchronizeUserData(): boolean {
    return Entry.getManager(PlayerManager)?.records.saveLocally() ?? false;
  }

  /**
   * Uploads the record. Call this before asking the server for something that it reads from the
   * record, such as a score. Returns false if the server couldn't be reached. Never rejects.
   */
  static async flush(): Promise<boolean> {
    return (await Entry.getManager(PlayerManager)?.records.flush()) ?? false;
  }

  /**
   * Uploads the record, unless the server has it already or has confirmed an upload in this
   * session. Never rejects.
   */
  static async ensureUploadThisSession(): Promise<void> {
    await Entry.getManager(PlayerManager)?.records.ensureUploadThisSession();
  }

  /** Whether a request that contains the player's save is under way or waiting. */
  static get requesting(): boolean {
    return Entry.getManager(PlayerManager)?.records.hasWaitingCaller ?? false;
  }

  /**
   * Sends a request that contains the player's save. Returns null if the server couldn't be reached
   * in a reasonable time. If the request took effect nevertheless, its `applyReply` is called
   * later.
   */
  static async request(request: RequestWithSave): Promise<NetworkResponse | null> {
    return (await Entry.getManager(PlayerManager)?.records.request(request)) ?? null;
  }

  /** Stores who has logged in, and signs this player's requests from now on. */
  updateUserInfo(login: pbMsg.NsUserLogin | null | undefined): void {
    if (!login) return;
    this.userData.playerData.updatePlayerData(login);
    storedLogin.store(login);
    const { configuration } = NetworkManager.session;
    configuration.addParamerter('uid', login.uid);
    configuration.addParamerter('token', login.token);
  }

  /**
   * Turns experience into levels. This happens automatically after the code that has added the
   * experience. Call it only if you can't wait for that.
   */
  gainLevelsAndRewards(): void {
    withoutCountingAsPlay(() =>
      gainLevelsAndRewards(this.userData, (gained) => {
        this.unannouncedLevels.push(gained);
        PlayerPrefs.setInt(UNANNOUNCED_LEVEL_KEY, gained.level);
      }),
    );
  }

  /** Called when the player has closed the window for the newest level. */
  markLevelsAnnounced(): void {
    PlayerPrefs.clearData(UNANNOUNCED_LEVEL_KEY);
  }

  /**
   * Called when the account was deleted. From now on, no save may bring its record back, not even
   * the one when the app closes.
   */
  stopAllSaving(): void {
    this.records.stopAllSaving();
  }

  /** Starts the game from the beginning and saves that. The player keeps the account. */
  resetData(): void {
    this.userData.clearData();
    PlayerManager.forceSync();
  }

  // ---- life cycle ----

  protected override onInit(): void {
    const { user } = playerPorts.loginResult() ?? {};
    this.userData = new UserDataModel(UserModelOptions.All, user?.uid);
    const { needsUpload } = this.applyLogin();
    this.resetPlayerIfGuideUnfinished();
    this.userData.playerData.lastLoginTs = TickManager.timestamp;
    this.userData.playerData.chooseEventTagOnce();
    this.records = new RecordSync(this.userData, {
      onFault: (fault) => this.reportFaultAndOfferRestart(fault),
      onRefused: (code, times) => this.explainUploadRefusal(code, times),
      onReplaced: () => {
        // The music stops on this device, because the player continues on another one.
        Entry.getManager(AudioManager)?.beginSilence('elsewhere');
        this.offerToContinueHere();
      },
    });
    if (user) this.records.startUploading(user, needsUpload);
    const hurry = () => this.records.retryNow();
    // When any request reaches the server, a waiting save is sent at once. It must not wait long,
    // because the server recognises a repeated request only if it is among the player's latest
    // requests.
    this.scope.add(requestSucceeded, hurry);
    const { events } = host();
    events.on('online', hurry);
    this.scope.defer(() => events.off('online', hurry));
    this.scope.add(loggedInElsewhere, () => {
      this.records.saveLocally();
      this.records.stopAsReplaced();
    });
    this.repeatEvery(LOCAL_SAVE_INTERVAL, () => this.recoverEnergyAndSave());
    // After the phone has slept, many seconds pass at once. The energy that has recovered meanwhile
    // is added right away, because the player may tap immediately.
    const wakeUp = (elapsed: number) => elapsed > 1 && this.recoverEnergyAndSave();
    TickManager.registerTickTokListener(TickTokSecond.S, wakeUp, this);
    EventManager.instance.addListener(EventName.UP_LEVEL, PlayerManager.sync);
    EventManager.instance.addListener(EventName.GUIDE_END, this.completeRookieGuideAndSave, this);
    EventManager.instance.addListener(EventName.UP_RES, this.queueLevelGain, this);
  }

  override onGameStart(): void {
    this.hasStarted = true;
    this.recoverEnergyAndSave();
    const { level } = this.userData;
    if (PlayerPrefs.getInt(UNANNOUNCED_LEVEL_KEY, 0) === level) {
      this.unannouncedLevels.push({ level, rewards: rewardsForCompletingLevel(level - 1) });
    }
    // The game may have ended after the player gained experience, but before it became a level.
    this.gainLevelsAndRewards();
  }

  override onAppEnterBackground(): void {
    PlayerManager.forceSync();
  }

  /** The game's clock may have stopped in the background. The reply to this save corrects it. */
  override onAppEnterForeground(): void {
    PlayerManager.forceSync();
  }

  override onDestroy(): void {
    this.records.close();
  }

  private applyLogin(): { needsUpload: boolean } {
    const { user, userType, userData: copy } = playerPorts.loginResult() ?? {};
    if (!user) return { needsUpload: false };
    rememberFirstPlayer(user.uid);
    const isTaken = copy !== undefined && this.userData.override(copy);
    this.updateUserInfo(user);
    // A server that was restored from a backup may report somebody as a new player although they
    // have played here for a long time.
    this.userData.playerData.isNew &&= this.userData.version === 0;
    this.userData.playerData.userType = userType ?? this.userData.playerData.userType;
    return { needsUpload: !isTaken && this.userData.version > (copy?.version ?? 0) };
  }

  /**
   * Makes players who didn't finish the rookie guide start again, because the guide can't continue
   * in the middle.
   */
  private resetPlayerIfGuideUnfinished(): void {
    const { playerData } = this.userData;
    if (playerData.isNew) {
      playerData.checkNovice = true;
      playerData.noviceGuideOver = false;
    } else if (!playerData.checkNovice) {
      return;
    }
    // Never reset players if the game has no rookie guide, or if they have progress that is only
    // possible after it.
    const isPastGuide = playerData.level > 1 || playerData.totalBornStar > 0;
    playerData.noviceGuideOver ||= isPastGuide || !playerPorts.hasRookieGuide();
    if (playerData.noviceGuideOver) playerData.finishGuides.add('RookieGuideChecker');
    else this.userData.resetCauseNotFinishNoviceGuide();
  }

  private repeatEvery(seconds: number, action: () => void): void {
    const loop = timers.loop(seconds, seconds, action);
    this.scope.defer(() => timers.cancel(loop));
  }

  /**
   * Runs every second. Saves the player's moves, and uploads them when the player pauses. Recovered
   * energy is saved separately, without a new version of the record, because it isn't the player's
   * doing.
   */
  private recoverEnergyAndSave(): void {
    const { version } = this.userData;
    this.records.saveLocally();
    const hasMoved = this.userData.version !== version;
    this.secondsWithoutMove = hasMoved ? 0 : this.secondsWithoutMove + 1;
    this.secondsSinceUpload++;
    if (
      this.secondsWithoutMove === UPLOAD_PAUSE ||
      (hasMoved && this.secondsSinceUpload > LONGEST_UPLOAD_DELAY)
    ) {
      this.secondsSinceUpload = 0;
      this.records.uploadIfNeeded();
    }
    if (!this.hasStarted) return;
    const { userResData } = this;
    const before = userResData.getResourceByType(ResourceType.Power);
    userResData.countPower();
    const hasGained = userResData.getResourceByType(ResourceType.Power) !== before;
    if (hasGained) this.records.saveWithoutNewVersion();
  }

  /**
   * The level-up doesn't happen at once, because a new level opens orders, which must not happen in
   * the middle of a delivery.
   */
  private queueLevelGain({ resourceType, addValue }: UpResModel): void {
    if (resourceType !== ResourceType.Exp || addValue <= 0) return;
    RunLoop.serialQueue.enqueue({ name: 'gain_levels', run: () => this.gainLevelsAndRewards() });
  }

  private completeRookieGuideAndSave(): void {
    if (!playerPorts.isInRookieGuide()) return;
    startHooks.afterRookieGuideEnd.emit();
    this.userData.playerData.noviceGuideOver = true;
    PlayerManager.forceSync();
  }

  private queueSave(): void {
    if (this.isSaveQueued) return;
    this.isSaveQueued = true;
    RunLoop.serialQueue.enqueue({
      name: 'sync_user_data',
      run: () => {
        this.isSaveQueued = false;
        this.records.save();
      },
    });
  }

  // ---- what can go wrong with a save ----

  private reportFaultAndOfferRestart(fault: string): void {
    Logger.error(`The record can't be saved: ${fault}.`);
    playerPorts.report('cheat_user', {});
    this.offerRestart('save_damaged');
  }

  private explainUploadRefusal(code: number, times: number): void {
    if (code === EnCode.CODE_INVALID_PB_VERSION) {
      // The game was updated while this page was open. The server only talks to the new version.
      this.records.close();
      if (gameControl.isUpdatedByStore())
        showFinalTip('UI_pb_version_low', 'login_to_store', () => gameControl.exitGame());
      else this.offerRestart('net_game_update', 'net_game_update_ok');
    } else if (code === EnCode.CODE_INVALID_USER) {
      // The account was deleted on another device. Or the server was restored from a backup, and
      // will know the player again after a new login.
      this.records.close();
      this.offerRestart('account_unknown', 'account_unknown_ok');
    } else if (code === EnCode.CODE_INVALID_USER_DATA_VERSION && times >= LASTING_REFUSALS) {
      playerPorts.report('save_version_low', {});
      this.offerRestart('UI_save_version_low');
    } else if (code !== EnCode.CODE_DATA_VERIFY_FAIL && times === LASTING_REFUSALS) {
      // The record is too large, or the server's disk is full. A restart wouldn't help, so the game
      // keeps trying.
      showTip('save_refused', 'ui_ok', () => {});
    }
  }

  /** Tells the player that the game continues elsewhere, and offers to continue here instead. */
  private offerToContinueHere(): void {
    // The game must not restart without the player's wish, because that would end it on the other
    // device.
    const tell = (): void =>
      showFinalTip('logged_in_elsewhere', 'play_here', comeBack, {
        hasNoClose: true,
        onMissed: () => void timers.delay(NOTICE_RETRY, tell),
      });
    // Some hosts refuse to restart a game. In that case, show the notice again, because this game
    // no longer saves anything.
    const comeBack = (): void => {
      gameControl.restartGame();
      timers.delay(RESTART_TIMEOUT, tell);
    };
    tell();
  }

  private offerRestart(text: string, button = 'ui_ok'): void {
    showFinalTip(text, button, () => gameControl.restartGame());
  }
}

type TipOptions = Pick<Tip, 'hasNoClose' | 'onMissed'>;

/**
 * Shows a tip after which the player can't continue this game. Further tips are ignored, because
 * they would be pointless.
 */
function showFinalTip(text: string, button: string, onPress: () => void, more?: TipOptions): void {
  Entry.getManager(TipsManager)?.ignoreFurtherTips();
  showTip(text, button, onPress, more);
}

function showTip(text: string, button: string, onPress: () => void, more: TipOptions = {}): void {
  tipDialog.show({
    text: i18nManager.getLabel(text),
    button: i18nManager.getLabel(button),
    onPress,
    ...more,
  });
}
