import { withoutCountingActs } from '../core/acts';
import { AudioManager } from '../core/audio-manager';
import { BaseManager } from '../core/base-manager';
import { Entry } from '../core/entry';
import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { i18nManager } from '../core/i18n-manager';
import { Logger } from '../core/logger';
import { startHooks } from '../core/ports';
import { RunLoop } from '../core/run-loop';
import { TickManager, TickTokSecond } from '../core/tick-manager';
import { TipsManager } from '../core/tips-manager';
import { host, registered, timers } from '../engine';
import { pbMsg } from '../protocol/messages';
import { NetworkManager } from '../protocol/network-manager';
import type { NetworkResponse } from '../protocol/network-response';
import {
  networkPort,
  RESTART_TIMEOUT,
  serverReached,
  sessionEnded,
  type Tip,
} from '../protocol/ports';
import { convertExpToLevels, type LevelUp, rewardsOfLevel } from './levels';
import { PlayerPrefs, rememberFirstPlayer } from './player-prefs';
import { playerPorts } from './ports';
import { RecordSync, type SaveRequest } from './record-sync';
import type { UpResModel } from './resource-change';
import { ResourceType } from './resource-type';
import { UserDataModel, UserModelOptions } from './user-data-model';
import type { UserResDataModel } from './user-res-data-model';

const { EnCode } = pbMsg;

/** So many refusals in a row are no accident. */
const LASTING_REFUSALS = 8;
/** Seconds until a message that did not come is tried again. */
const NOTICE_RETRY = 3;
/** Seconds of play that an app which dies without a word may forget. */
const LOCAL_SAVE_INTERVAL = 1;
/** Seconds without a move: the player may be taking up another device, which asks the server. */
const UPLOAD_PAUSE = 3;
/** Seconds after which the next move goes up without a pause: another device may have taken over meanwhile. */
const LONGEST_UPLOAD_DELAY = 15;
/** The preference with the newest level that no window has announced, for the next start. */
const UNANNOUNCED_LEVEL_KEY = 'unannounced_level';

/** Has the player's record for the whole run, and has it saved. */
@registered('PlayerManager')
export class PlayerManager extends BaseManager {
  userData!: UserDataModel;
  /** Levels that no window has announced yet, oldest first; of those of an earlier run the last. */
  readonly unannouncedLevels: LevelUp[] = [];
  /** Who waits for a reward of the server, by what was asked for. They take the reply to an earlier try. */
  readonly pendingClaims = new Map<string, (reply: object) => void>();
  private records!: RecordSync;
  private isSaveQueued = false;
  private hasStarted = false;
  /** Seconds since the last move. */
  private stillFor = 0;
  /** Seconds since moves were last sent. */
  private unsentFor = 0;

  static get instance(): PlayerManager {
    return Entry.require(PlayerManager);
  }

  get userResData(): UserResDataModel {
    return this.userData.resData;
  }

  /** Saves what changed in this step of the game, once it is over. */
  static sync(): void {
    Entry.getManager(PlayerManager)?.queueSave();
  }

  /** Saves now and uploads as soon as possible. Returns whether the device has the record. */
  static forceSync(): boolean {
    return Entry.getManager(PlayerManager)?.records.save(true) ?? false;
  }

  /** The local half of a save. False when the record has a fault or the device refuses it. */
  static synchronizeUserData(): boolean {
    return Entry.getManager(PlayerManager)?.records.saveLocally() ?? false;
  }

  /**
   * Before asking the server for what it reads from the record, such as a score. False when it could not
   * be reached; never rejects.
   */
  static async flush(): Promise<boolean> {
    return (await Entry.getManager(PlayerManager)?.records.flush()) ?? false;
  }

  /** As `flush`, but only until the server has had this session's first save. Never rejects. */
  static async waitForFirstUpload(): Promise<void> {
    await Entry.getManager(PlayerManager)?.records.waitForFirstUpload();
  }

  /** A request that takes the save along is under way. */
  static get requesting(): boolean {
    return Entry.getManager(PlayerManager)?.records.isRequesting ?? false;
  }

  /**
   * Sends a request that takes the save along. Null when the server could not be reached in a
   * reasonable time; should the request have taken effect, its `receive` still hears of it.
   */
  static async request(request: SaveRequest): Promise<NetworkResponse | null> {
    return (await Entry.getManager(PlayerManager)?.records.request(request)) ?? null;
  }

  /** Knows the player who logged in, and signs their requests. */
  updateUserInfo(login: pbMsg.NsUserLogin | null | undefined): void {
    if (!login) return;
    this.userData.playerData.updatePlayerData(login);
    const { configuration } = NetworkManager.session;
    configuration.addParamerter('uid', login.uid);
    configuration.addParamerter('token', login.token);
  }

  /** Happens by itself when the step that gave experience is over; for those who can't wait. */
  convertExpToLevels(): void {
    withoutCountingActs(() =>
      convertExpToLevels(this.userData, (gained) => {
        this.unannouncedLevels.push(gained);
        PlayerPrefs.setInt(UNANNOUNCED_LEVEL_KEY, gained.level);
      }),
    );
  }

  /** The player has closed the window of the newest level. */
  markLevelsAnnounced(): void {
    PlayerPrefs.clearData(UNANNOUNCED_LEVEL_KEY);
  }

  /** The account is deleted: no save may bring its record back, not even the one as the app ends. */
  stopSaving(): void {
    this.records.stopSaving();
  }

  resetData(): void {
    this.userData.clearData();
    PlayerManager.forceSync();
  }

  // ---- life ----

  protected override onInit(): void {
    const { user } = playerPorts.loginResult() ?? {};
    this.userData = new UserDataModel(UserModelOptions.All, user?.uid);
    const isBehind = this.applyLogin();
    this.resetUnfinishedRookie();
    this.userData.playerData.beginSession();
    this.records = new RecordSync(this.userData, {
      onFault: (fault) => this.onFault(fault),
      onRefused: (code, times) => this.onRefused(code, times),
      onReplaced: () => this.showLoggedInElsewhere(),
    });
    if (user) this.records.connect(user, isBehind);
    const hurry = () => this.records.retryNow();
    // Once any request gets through, a save that waits for its next attempt will, too.
    this.scope.add(serverReached, hurry);
    const { events } = host();
    events.on('online', hurry);
    this.scope.defer(() => events.off('online', hurry));
    this.scope.add(sessionEnded, () => this.records.endSession());
    this.repeatEvery(LOCAL_SAVE_INTERVAL, () => this.saveAndRecoverEnergy());
    // A sleep ends with one long second: who taps at once has the energy that came back meanwhile.
    const wakeUp = (elapsed: number) => elapsed > 1 && this.saveAndRecoverEnergy();
    TickManager.registerTickTokListener(TickTokSecond.S, wakeUp, this);
    EventManager.instance.addListener(EventName.UP_LEVEL, PlayerManager.sync);
    EventManager.instance.addListener(EventName.GUIDE_END, this.onGuideEnd, this);
    EventManager.instance.addListener(EventName.UP_RES, this.onResourceChange, this);
  }

  override onGameStart(): void {
    this.hasStarted = true;
    this.saveAndRecoverEnergy();
    const { level } = this.userData;
    if (PlayerPrefs.getInt(UNANNOUNCED_LEVEL_KEY, 0) === level) {
      this.unannouncedLevels.push({ level, rewards: rewardsOfLevel(level - 1) });
    }
    // The last run may have ended between a gain and its level-up.
    this.convertExpToLevels();
  }

  override onAppEnterBackground(): void {
    PlayerManager.forceSync();
  }

  /** The game's clock stood still meanwhile: the reply tells how late it is. */
  override onAppEnterForeground(): void {
    PlayerManager.forceSync();
  }

  override onDestroy(): void {
    this.records.close();
  }

  /** Returns whether this device has something that the server lacks. */
  private applyLogin(): boolean {
    const { user, userType, userData: copy } = playerPorts.loginResult() ?? {};
    if (!user) return false;
    rememberFirstPlayer(user.uid);
    const isTaken = copy !== undefined && this.userData.override(copy);
    this.updateUserInfo(user);
    // A restored server may take for new who has played here for long.
    this.userData.playerData.isNew &&= this.userData.version === 0;
    this.userData.playerData.userType = userType ?? this.userData.playerData.userType;
    return !isTaken && this.userData.version > (copy?.version ?? 0);
  }

  /** Who did not finish the rookie guide begins afresh: it can't go on in the middle. */
  private resetUnfinishedRookie(): void {
    const { playerData } = this.userData;
    if (playerData.isNew) {
      playerData.checkNovice = true;
      playerData.noviceGuideOver = false;
    } else if (!playerData.checkNovice) {
      return;
    }
    // Who plays without that guide, or has earned what comes only after it, must never be reset.
    const isPastGuide = playerData.level > 1 || playerData.totalBornStar > 0;
    playerData.noviceGuideOver ||= isPastGuide || !playerPorts.hasRookieGuide();
    if (playerData.noviceGuideOver) playerData.finishGuides.add('RookieGuideChecker');
    else this.userData.resetCauseNotFinishNoviceGuide();
  }

  private repeatEvery(seconds: number, action: () => void): void {
    const loop = timers.loop(seconds, seconds, action);
    this.scope.defer(() => timers.cancel(loop));
  }

  /** Saves what has been played, and apart from that the energy that has come back. */
  private saveAndRecoverEnergy(): void {
    const { version } = this.userData;
    this.records.saveLocally();
    const hasMoved = this.userData.version !== version;
    this.stillFor = hasMoved ? 0 : this.stillFor + 1;
    this.unsentFor++;
    if (this.stillFor === UPLOAD_PAUSE || (hasMoved && this.unsentFor > LONGEST_UPLOAD_DELAY)) {
      this.unsentFor = 0;
      this.records.start();
    }
    if (!this.hasStarted) return;
    const { userResData } = this;
    const before = userResData.getResourceByType(ResourceType.Power);
    userResData.countPower();
    const hasGained = userResData.getResourceByType(ResourceType.Power) !== before;
    if (hasGained) this.records.saveWithoutNewVersion();
  }

  /** Not at once: a level opens orders, which must not happen in the middle of a delivery. */
  private onResourceChange({ resourceType, addValue }: UpResModel): void {
    if (resourceType !== ResourceType.Exp || addValue <= 0) return;
    RunLoop.serialQueue.enqueue({ name: 'gain_levels', run: () => this.convertExpToLevels() });
  }

  private onGuideEnd(): void {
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

  private onFault(fault: string): void {
    Logger.error(`The record can't be saved: ${fault}.`);
    playerPorts.report('cheat_user', {});
    this.offerRestart('save_damaged');
  }

  private onRefused(code: number, times: number): void {
    if (code === EnCode.CODE_INVALID_PB_VERSION) {
      // The game was updated while it was open: the server talks to the new one only.
      this.records.close();
      if (networkPort.isUpdatedByStore()) this.askForUpdate();
      else this.offerRestart('net_game_update', 'net_game_update_ok');
    } else if (code === EnCode.CODE_INVALID_USER) {
      // Deleted on another device; or the server was restored, and knows the player again after a new login.
      this.records.close();
      this.offerRestart('account_unknown', 'account_unknown_ok');
    } else if (code === EnCode.CODE_INVALID_USER_DATA_VERSION && times >= LASTING_REFUSALS) {
      playerPorts.report('save_version_low', {});
      this.offerRestart('UI_save_version_low');
    } else if (code !== EnCode.CODE_DATA_VERIFY_FAIL && times === LASTING_REFUSALS) {
      // A record over the bound, or a full disk: no restart helps, and the game keeps trying.
      showTip('save_refused', 'ui_ok', () => {});
    }
  }

  /** The music is heard where the player is now. */
  private showLoggedInElsewhere(): void {
    Entry.getManager(AudioManager)?.beginSilence('elsewhere');
    Entry.getManager(TipsManager)?.ignoreFurtherTips();
    // A restart that nobody asked for would take the game away from there.
    const tell = (): void =>
      showTip('logged_in_elsewhere', 'play_here', comeBack, {
        hasNoClose: true,
        onMissed: () => void timers.delay(NOTICE_RETRY, tell),
      });
    // Some hosts refuse to start a game again, and what is played in this one would be lost.
    const comeBack = (): void => {
      networkPort.restartGame();
      timers.delay(RESTART_TIMEOUT, tell);
    };
    tell();
  }

  private askForUpdate(): void {
    Entry.getManager(TipsManager)?.ignoreFurtherTips();
    showTip('UI_pb_version_low', 'login_to_store', () => networkPort.exitGame());
  }

  private offerRestart(text: string, button = 'ui_ok'): void {
    Entry.getManager(TipsManager)?.ignoreFurtherTips();
    showTip(text, button, () => networkPort.restartGame());
  }
}

type TipOptions = Pick<Tip, 'hasNoClose' | 'onMissed'>;

function showTip(text: string, button: string, onPress: () => void, more: TipOptions = {}): void {
  networkPort.showTip({
    text: i18nManager.getLabel(text),
    button: i18nManager.getLabel(button),
    onPress,
    ...more,
  });
}
