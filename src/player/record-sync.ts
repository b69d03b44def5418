import { actsSinceAppStart, withoutCountingAsPlay } from '../core/acts';
import { GameUtils } from '../core/game-utils';
import { Logger } from '../core/logger';
import { timers } from '../engine';
import { toBase64 } from '../protocol/base64';
import { signOperations } from '../protocol/envelope';
import { pbMsg } from '../protocol/messages';
import { NetworkManager } from '../protocol/network-manager';
import type { NetworkRequest } from '../protocol/network-request';
import type { NetworkResponse } from '../protocol/network-response';
import { deviceId } from './device-id';
import {
  type AreaKey,
  AreaKeys,
  type Areas,
  areaNumbersIn,
  type DataKey,
  DataKeys,
  decodeAreas,
  pickAreas,
} from './record-areas';
import { trailWithDevice, trailWithDeviceVersions, versionAndTrailOf } from './record-trail';
import { RetrySender } from './retry-sender';
import { type Login, storedLogin } from './stored-login';
import type { UserDataModel } from './user-data-model';

/** A request that contains the player's save, because the server will change the record, too. */
export interface RequestWithSave {
  readonly id: pbMsg.EnMid;
  readonly body: object;
  /** Puts the player's save into the body of the request. */
  attach(save: pbMsg.NcUserSaveData): void;
  /**
   * Changes this device's record in the same way as the server has changed its copy, according to
   * the reply. Returns this change. Called once for each request that took effect, even if its
   * caller has given up. `sent` is the record that the server received.
   */
  applyReply?(response: NetworkResponse, sent: pbMsg.UserData): pbMsg.UserDataChange | null;
}

export interface SyncEvents {
  /**
   * Called when the record can't be saved because of a fault in it. Not called again until a save
   * has worked.
   */
  onFault(fault: string): void;
  /** `times` is the number of refusals since the server last accepted a save. */
  onRefused(code: number, times: number): void;
  /**
   * Called when the player has continued elsewhere, such as on another device. This game no longer
   * saves the record.
   */
  onReplaced(): void;
}

interface Waiting {
  readonly request: RequestWithSave;
  /** Called with null if the server couldn't be asked. Only the first call counts. */
  readonly resolve: (response: NetworkResponse | null) => void;
  /** Failed attempts since the caller began to wait, including those of other requests. */
  failures: number;
}

/**
 * Seconds after which a caller stops waiting for a reply. If the request was already sent, it is
 * still repeated until the server has replied.
 */
const REPLY_TIMEOUT = 15;

/**
 * The area with the log of what the player has gained. A new entry alone doesn't count as a change
 * of the record. Each upload contains the log until the server has received it.
 */
const GAINS_LOG: DataKey = 'operationData';

const SERVER_CHANGED_AREAS: readonly DataKey[] = [
  'playerData',
  'resourceData',
  'propertyData',
  'activityData',
  'cardData',
];

/**
 * These refusals aren't faults. An earlier request got through but its reply was lost, another
 * player was quicker, or the live event closed while the request was on its way.
 */
const EXPECTED_REFUSALS: ReadonlySet<number> = new Set([
  pbMsg.EnCode.CODE_GOT_REWARD,
  pbMsg.EnCode.CODE_CANDY_ADVENTURE_IS_OCCUPY,
  pbMsg.EnCode.CODE_ACTIVITY_END,
  // The live event ended days ago, while the app was asleep.
  pbMsg.EnCode.CODE_ACTIVITY_NOT_FOUND,
  // A friend has given a card that this game is too old for.
  pbMsg.EnCode.CODE_ACTIVITY_NOT_OPEN,
]);

/**
 * Saves the record on the device at once, and on the server as soon as it can be reached. Requests
 * that contain a save are sent one after the other, because each is based on the server's reply to
 * the previous one.
 */
export class RecordSync {
  private readonly sender = new RetrySender();
  private waiting: Waiting[] = [];
  private running: Waiting | null = null;
  private isRunning = false;
  /** Until the login is known, the record is only saved on the device. */
  private login: Login | null = null;
  /** Whether the server lacks something of the record. */
  private isServerBehind = false;
  /**
   * Whether to save again after the current request, because a save was forced while this request
   * was under way. The request may lack the latest changes that the game has made on its own,
   * without an act of the player.
   */
  private needsAnotherSave = false;
  private refusals = 0;
  private hasFault = false;
  /** Whether the device accepted the last write. */
  private isOnDevice = true;
  private isDiscarded = false;
  /**
   * Id that marks this session's saves in the record's trail. It stays the same until the app
   * closes, even if the device is full and can't store a new id.
   */
  private readonly device: string;

  /** The areas of the record, as they were last saved on the device. */
  private saved: Areas;
  /** Number of the player's acts that `saved` contains. */
  private savedActs = actsSinceAppStart();
  /**
   * The areas and the version that the server has. Null if that isn't known; then the server gets
   * the whole record.
   */
  private confirmed: { readonly areas: Areas; readonly version: number } | null = null;

  constructor(
    private readonly record: UserDataModel,
    private readonly events: SyncEvents,
  ) {
    this.saved = record.encodeAll();
    this.storeOrStopAsReplaced();
    // The record that was on the device before this one may not be backed up yet. In that case, the
    // session gets an id of its own, as if it were on another device. Otherwise the next start
    // would assume that this record contains everything that was played in the earlier one.
    this.device = record.store.replacedRecord ? GameUtils.UUID() : deviceId();
  }

  startUploading(login: Login, needsUpload: boolean): void {
    this.login = login;
    this.isServerBehind = needsUpload;
    this.uploadIfNeeded();
  }

  /** Whether a request is under way or waiting. Automatic uploads don't count. */
  get hasWaitingCaller(): boolean {
    return this.running !== null || this.waiting.length > 0;
  }

  /**
   * Saves the record. Does nothing if nothing has changed, unless `force` is set. Returns whether
   * the device has stored the record.
   */
  save(force = false): boolean {
    const changed = this.unsavedAreas();
    if (changed.length === 0 && !force) return this.isOnDevice;
    // The version stays the same until something changes again. If it rose each time the game is
    // opened on a phone without a network, this copy would win over one that is played on another
    // device.
    if (changed.length === 0 && this.isServerBehind) {
      this.needsAnotherSave = this.isRunning;
      this.storeOrStopAsReplaced();
    } else if (this.saveLocallyAs(this.record.version + 1, changed)) this.isServerBehind = true;
    else return false;
    if (force) this.sender.retryNow();
    this.uploadIfNeeded();
    return this.isOnDevice;
  }

  /**
   * Same as `save`, but only on the device. The server gets the changes with the next
   * `uploadIfNeeded`.
   */
  saveLocally(): boolean {
    const changed = this.unsavedAreas();
    if (changed.length > 0) {
      if (!this.saveLocallyAs(this.record.version + 1, changed)) return false;
      this.isServerBehind = true;
    } else if (!this.isOnDevice) {
      this.storeOrStopAsReplaced();
    }
    return this.isOnDevice;
  }

  /**
   * Saves changes that the player didn't cause, and keeps the version of the record. With a new
   * version, a game that was only left open would win over a copy that is played on another device.
   */
  saveWithoutNewVersion(): void {
    if (this.isDiscarded || this.record.verify(this.unsavedAreas())) return;
    this.saved = this.record.encodeAll();
    this.storeOrStopAsReplaced();
  }

  /**
   * Sends a request together with a save of the record. Returns null if the server couldn't be
   * reached in a reasonable time, or if the record has a fault and can't be saved.
   */
  async request(request: RequestWithSave): Promise<NetworkResponse | null> {
    if (!this.login || this.sender.isClosed) return null;
    const reply = new Promise<NetworkResponse | null>((resolve) => {
      this.waiting.push({ request, resolve, failures: 0 });
    });
    this.sender.retryNow();
    this.uploadIfNeeded();
    const response = await timers.withTimeout(REPLY_TIMEOUT, reply);
    // If the request hasn't been sent yet, it is dropped, because the caller no longer waits for a
    // reply.
    if (!response) this.waiting = this.waiting.filter((one) => one.request !== request);
    return response;
  }

  /** Uploads the record as it is now. Returns false if the server couldn't be reached. */
  async flush(): Promise<boolean> {
    this.save();
    return !this.isServerBehind || (await this.request(createUpload())) !== null;
  }

  /**
   * Uploads the record if the server lacks something and hasn't confirmed any upload in this
   * session. The game then doesn't know which version the server has.
   */
  async ensureUploadThisSession(): Promise<void> {
    if (this.isServerBehind && !this.confirmed) await this.request(createUpload());
  }

  /** Sends what the server still lacks, unless sending is already under way. */
  uploadIfNeeded(): void {
    if (this.login && !this.isRunning) void this.sendWaitingSaves();
  }

  retryNow(): void {
    this.sender.retryNow();
  }

  /** Stops sending to the server. What is saved on the device stays there. */
  close(): void {
    this.sender.close();
    this.resolveCallersWithNull();
  }

  /** Same as `close`, but from now on nothing is saved on the device either. */
  stopAllSaving(): void {
    this.isDiscarded = true;
    this.isOnDevice = false;
    this.close();
  }

  /**
   * Called when the player continues on another device or in another window. This game's copy of
   * the record is then outdated. If the game continued to save, this copy could reach a higher
   * version than the one that is being played, and replace it at a later login.
   */
  stopAsReplaced(): void {
    if (this.isDiscarded) return;
    this.stopAllSaving();
    this.events.onReplaced();
  }

  private async sendWaitingSaves(): Promise<void> {
    this.isRunning = true;
    // Lets the caller finish what it is doing, because it may save more.
    await null;
    while (!this.sender.isClosed) {
      this.running = this.waiting.shift() ?? null;
      try {
        if (this.running) await this.saveAndSend(this.running);
        else if (this.isServerBehind) await this.upload();
        else if (this.needsAnotherSave) {
          this.needsAnotherSave = false;
          this.save(true);
        } else break;
      } catch (error) {
        // Whatever the fault is, later saves must still reach the server.
        Logger.error('A save failed, and is tried again:', error);
        this.running?.resolve(null);
        await this.sender.waitBeforeRetry(++this.refusals);
      }
    }
    this.running = null;
    this.isRunning = false;
  }

  private async upload(): Promise<void> {
    const { request, save } = this.buildRequest(createUpload());
    const { saved } = this;
    await this.sender.send(request, () => this.releaseCallersAfterSecondFailure());
    if (this.sender.isClosed) return;
    if (request.isSuccess) {
      this.markUploaded(saved, save.version);
      this.isServerBehind = this.record.version !== save.version;
    } else {
      this.reportRefusalAndMarkUnsent(request);
      await this.sender.waitBeforeRetry(this.refusals);
    }
  }

  private async saveAndSend({ request: asked, resolve }: Waiting): Promise<void> {
    const { record } = this;
    const { applyReply: receive } = asked;
    if (!this.saveLocallyAs(record.version + 1, this.unsavedAreas(), receive !== undefined)) {
      return resolve(null);
    }
    const { request, save } = this.buildRequest(asked);
    const { saved } = this;
    await this.sender.send(request, () => this.releaseCallersAfterSecondFailure());
    if (this.sender.isClosed) return resolve(null);
    const { response } = request;
    let { version } = record;
    if (request.isSuccess && response) {
      const change = withoutCountingAsPlay(() =>
        receive?.(response, decodeAreas(pickAreas(saved, SERVER_CHANGED_AREAS))),
      );
      // The game may react to the reply with changes of its own. These need another version,
      // because two different records must never have the same one.
      this.isServerBehind =
        version !== save.version || this.hasNewActs || this.unsavedAreas().length > 0;
      const known = change?.version ?? save.version;
      this.markUploaded(saved, known, change ? SERVER_CHANGED_AREAS : []);
      version = Math.max(version, known) + (this.isServerBehind ? 1 : 0);
    } else {
      this.reportRefusalAndMarkUnsent(request);
    }
    record.store.facts = { ...record.store.facts, sent: 0 };
    this.saveLocallyAs(version, this.unsavedAreas());
    resolve(response);
  }

  /**
   * Creates the request with everything that the server doesn't have yet. Later changes to the
   * record don't affect it.
   */
  private buildRequest(asked: RequestWithSave): {
    request: NetworkRequest;
    save: pbMsg.NcUserSaveData;
  } {
    const { saved, confirmed, record } = this;
    const keys = AreaKeys.filter(
      (key) => key !== GAINS_LOG && saved.get(key) !== confirmed?.areas.get(key),
    );
    const data = decodeAreas(pickAreas(saved, keys));
    const log = record.operationData.beginUpdate();
    if (log) data.operationData = log;
    const validData = areaNumbersIn(data);
    const save = pbMsg.NcUserSaveData.create({ data, version: record.version, validData });
    if (confirmed) save.preVersion = confirmed.version;
    asked.attach(save);

    const { session } = NetworkManager;
    const request = session.POST(asked.id, asked.body);
    if (log) {
      const { signingToken } = session.configuration;
      request.signBody = (head) => {
        log.sign = signOperations(head, signingToken, toBase64(log.data));
      };
    }
    session.reencode(request);
    return { request, save };
  }

  /**
   * Marks the areas as uploaded, except those in `except`: the server has changed these, so they
   * are uploaded again with the next save.
   */
  private markUploaded(areas: Areas, version: number, except: readonly AreaKey[] = []): void {
    this.record.operationData.endUpdate();
    this.refusals = 0;
    const known = [...areas].filter(([key]) => !except.includes(key));
    this.confirmed = { areas: new Map(known), version };
    this.record.store.facts = { ...this.record.store.facts, base: version };
  }

  private reportRefusalAndMarkUnsent(request: NetworkRequest): void {
    this.record.operationData.rollback();
    this.refusals++;
    this.confirmed = null;
    this.isServerBehind = true;
    const reason = request.isTooLarge ? 'it is too large' : request.response?.errorMessage();
    if (!EXPECTED_REFUSALS.has(request.refusalCode)) {
      Logger.error(`Sync user data to cloud failed: ${reason}.`, request.name);
    }
    this.events.onRefused(request.refusalCode, this.refusals);
  }

  /**
   * Answers the callers with null after their second failed attempt, so that nobody waits for long.
   * A single failure may be a short network problem, or belong to an attempt that began before the
   * call.
   */
  private releaseCallersAfterSecondFailure(): void {
    const { running, waiting } = this;
    for (const caller of running ? [running, ...waiting] : waiting) {
      if (++caller.failures > 1) caller.resolve(null);
    }
    this.waiting = waiting.filter(({ failures }) => failures < 2);
  }

  private resolveCallersWithNull(): void {
    this.running?.resolve(null);
    for (const { resolve } of this.waiting.splice(0)) resolve(null);
  }

  /** Whether the player has done something since the last version was saved. */
  private get hasNewActs(): boolean {
    return actsSinceAppStart() > this.savedActs;
  }

  private unsavedAreas(): DataKey[] {
    const areas = this.record.encodeAll();
    if (areas === this.saved) return [];
    return DataKeys.filter((key) => key !== GAINS_LOG && areas.get(key) !== this.saved.get(key));
  }

  /**
   * Saves the current state on the device as this version. Returns false and saves nothing if the
   * state has a fault. `needsReply` means that the save is sent with a request whose reply can
   * change the record. The device then also remembers what was sent.
   */
  private saveLocallyAs(version: number, changed: readonly DataKey[], needsReply = false): boolean {
    if (this.isDiscarded) return false;
    const { record } = this;
    const fault = record.verify(changed);
    if (fault && !this.hasFault) this.events.onFault(fault);
    this.hasFault = fault !== null;
    if (fault) return false;
    const before = versionAndTrailOf(record);
    // The trail (the list of devices on which this record was played) only changes together with
    // the version. So if the device and the server have the same version, they also have the same
    // trail.
    if (version !== before.saved) {
      record.xyzData.xyz = this.hasNewActs
        ? trailWithDevice(before, this.device)
        : trailWithDeviceVersions(before);
      this.savedActs = actsSinceAppStart();
    }
    record.version = version;
    this.saved = record.encodeAll(['playerData', 'xyzData']);
    if (needsReply) record.store.rememberSent(version, pickAreas(this.saved, SERVER_CHANGED_AREAS));
    this.storeOrStopAsReplaced();
    return true;
  }

  /**
   * Writes the record to the device. If another window of the game has taken over, this stops the
   * game's saving instead.
   */
  private storeOrStopAsReplaced(): void {
    if (this.isDiscarded) return;
    if (this.isReplacedByWindow) {
      // Tells the player that another window has taken over. Without a network, the server can't
      // report it.
      this.stopAsReplaced();
      return;
    }
    // Stores the login again if it is missing, because a browser's storage can be deleted while the
    // game is open. Without the login, a guest would have to start again.
    if (this.login && !storedLogin.read()) storedLogin.store(this.login);
    const isWritten = this.record.store.write(this.saved);
    if (!isWritten && this.isOnDevice)
      Logger.warn("The device can't store the record. Its storage is probably full.");
    this.isOnDevice = isWritten;
  }

  /**
   * Whether another window of the game has continued with the record, or has logged another player
   * in.
   */
  private get isReplacedByWindow(): boolean {
    const { store, userId } = this.record;
    const { uid } = storedLogin.read() ?? {};
    return (
      store.wasChangedByOtherWindow || (this.login !== null && uid !== undefined && uid !== userId)
    );
  }
}

function createUpload(): RequestWithSave {
  const body = pbMsg.NcUserSaveData.create();
  return { id: pbMsg.EnMid.MID_NC_USER_SAVE_DATA, body, attach: (all) => Object.assign(body, all) };
}
