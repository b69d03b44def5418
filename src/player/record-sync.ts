import { actCount, withoutCountingActs } from '../core/acts';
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
import { closeTrail, continueTrail, describeCopy } from './record-trail';
import { RetrySender } from './retry-sender';
import { type Login, storedLogin } from './stored-login';
import type { UserDataModel } from './user-data-model';

/** A request that takes the save along, because the server is to change the record as well. */
export interface SaveRequest {
  readonly id: pbMsg.EnMid;
  readonly body: object;
  /** Puts the save into the body. */
  attach(save: pbMsg.NcUserSaveData): void;
  /**
   * Does what the reply says that the server did to the record, and returns that. Runs once for
   * each request that took effect, also when its caller has given up. `sent` is the record from
   * which the server went out.
   */
  applyReply?(response: NetworkResponse, sent: pbMsg.UserData): pbMsg.UserDataChange | null;
}

export interface SyncEvents {
  /** The record can't be saved as it is. Told once, until a save has worked again. */
  onFault(fault: string): void;
  /** `times` counts the refusals since the last save that the server took. */
  onRefused(code: number, times: number): void;
  /** The player goes on elsewhere, and nothing is saved here any more. */
  onReplaced(): void;
}

interface Waiting {
  readonly request: SaveRequest;
  /** Without a response the server could not be asked. Only the first call counts. */
  readonly resolve: (response: NetworkResponse | null) => void;
  /** Attempts in vain, of whatever request, since the caller came. */
  failures: number;
}

/** Seconds for which anybody waits for a reply. What the server was asked goes on until it has replied. */
const REPLY_TIMEOUT = 15;

/** The log of gains is no change of its own: it goes along until the server has it. */
const LOG: DataKey = 'operationData';

/** What the server can change. */
const SERVER_CHANGED_AREAS: readonly DataKey[] = [
  'playerData',
  'resourceData',
  'propertyData',
  'activityData',
  'cardData',
];

/**
 * No faults: an earlier request got through whose reply was lost, another player was quicker, or the
 * activity closed while the request was on its way.
 */
const EXPECTED_REFUSALS: ReadonlySet<number> = new Set([
  pbMsg.EnCode.CODE_GOT_REWARD,
  pbMsg.EnCode.CODE_CANDY_ADVENTURE_IS_OCCUPY,
  pbMsg.EnCode.CODE_ACTIVITY_END,
  // That was days ago: the app has slept.
  pbMsg.EnCode.CODE_ACTIVITY_NOT_FOUND,
]);

/**
 * Saves the record: on the device at once, and on the server as soon as it can be reached. All that
 * carries a save goes one after the other, each built on the server's reply to the last.
 */
export class RecordSync {
  private readonly sender = new RetrySender();
  private waiting: Waiting[] = [];
  private running: Waiting | null = null;
  private isRunning = false;
  /** Before it is known, the record is on the device only. */
  private login: Login | null = null;
  /** The server lacks something of the record. */
  private isServerBehind = false;
  /** A save was forced while a request was under way, which may lack what has come by itself since. */
  private needsAnotherSave = false;
  private refusals = 0;
  private hasFault = false;
  /** The device took the last write. */
  private isOnDevice = true;
  private isDiscarded = false;
  /** The same for all saves of this run, also where the device is full and can't keep a new one. */
  private readonly device: string;

  /** What the device has. */
  private saved: Areas;
  /** The player's acts that are in it. */
  private savedActs = actCount();
  /** What the server has; null when that is not known, and then it gets everything. */
  private confirmed: { readonly areas: Areas; readonly version: number } | null = null;

  constructor(
    private readonly record: UserDataModel,
    private readonly events: SyncEvents,
  ) {
    this.saved = record.encode();
    this.writeToDevice();
    // What lies here gave way to this record and could not be backed up yet. Saves under the same id
    // would tell the next start that this record holds it.
    this.device = record.store.replacedRecord ? GameUtils.UUID() : deviceId();
  }

  connect(login: Login, needsUpload: boolean): void {
    this.login = login;
    this.isServerBehind = needsUpload;
    this.start();
  }

  /** A request of the game is under way or waits. */
  get isRequesting(): boolean {
    return this.running !== null || this.waiting.length > 0;
  }

  /** Does nothing when nothing changed, unless it is forced. Returns whether the device has it. */
  save(force = false): boolean {
    const changed = this.changedAreas();
    if (changed.length === 0 && !force) return this.isOnDevice;
    // One version is enough for what the server lacks: with another at each look at a phone without a
    // network, this copy would outrank what is played on another device.
    if (changed.length === 0 && this.isServerBehind) {
      this.needsAnotherSave = this.isRunning;
      this.writeToDevice();
    } else if (this.commit(changed, this.record.version + 1)) this.isServerBehind = true;
    else return false;
    if (force) this.sender.retryNow();
    this.start();
    return this.isOnDevice;
  }

  /** As `save`, but on the device only; the server hears of it with the next `start`. */
  saveLocally(): boolean {
    const changed = this.changedAreas();
    if (changed.length > 0) {
      if (!this.commit(changed, this.record.version + 1)) return false;
      this.isServerBehind = true;
    } else if (!this.isOnDevice) {
      this.writeToDevice();
    }
    return this.isOnDevice;
  }

  /**
   * Saves what has come by itself since the last save. That is no play, and gets no version: left
   * open, the game would else outrank what is played on another device.
   */
  saveWithoutNewVersion(): void {
    if (this.isDiscarded || this.record.verify(this.changedAreas())) return;
    this.saved = this.record.encode();
    this.writeToDevice();
  }

  /** Null when the server could not be reached in a reasonable time, or the record has a fault. */
  async request(request: SaveRequest): Promise<NetworkResponse | null> {
    if (!this.login || this.sender.isClosed) return null;
    const reply = new Promise<NetworkResponse | null>((resolve) => {
      this.waiting.push({ request, resolve, failures: 0 });
    });
    this.sender.retryNow();
    this.start();
    const response = await timers.withTimeout(REPLY_TIMEOUT, reply);
    // What the server has not been asked yet is not wanted any more.
    if (!response) this.waiting = this.waiting.filter((one) => one.request !== request);
    return response;
  }

  /** Lets the server have the record as it is now. False when it could not be reached. */
  async flush(): Promise<boolean> {
    this.save();
    return !this.isServerBehind || (await this.request(createUpload())) !== null;
  }

  /** As `flush`, but only while it isn't known what the server has. */
  async waitForFirstUpload(): Promise<void> {
    if (this.isServerBehind && !this.confirmed) await this.request(createUpload());
  }

  /** Sends what the server lacks, unless that is on its way. */
  start(): void {
    if (this.login && !this.isRunning) void this.sendAll();
  }

  retryNow(): void {
    this.sender.retryNow();
  }

  /** The device keeps what it has; nothing goes out any more. */
  close(): void {
    this.sender.close();
    this.resolveCallers();
  }

  /** The server takes nothing more of this login. What was played stays on the device. */
  endSession(): void {
    this.saveLocally();
    this.stopAsReplaced();
  }

  /** As `close`, and the device gets nothing more either. */
  stopSaving(): void {
    this.isDiscarded = true;
    this.isOnDevice = false;
    this.close();
  }

  private async sendAll(): Promise<void> {
    this.isRunning = true;
    // Whoever saves finishes its own step first, and may save more in it.
    await null;
    while (!this.sender.isClosed) {
      this.running = this.waiting.shift() ?? null;
      try {
        if (this.running) await this.sendRequest(this.running);
        else if (this.isServerBehind) await this.upload();
        else if (this.needsAnotherSave) {
          this.needsAnotherSave = false;
          this.save(true);
        } else break;
      } catch (error) {
        // Whatever it is, later saves must still reach the server.
        Logger.error('A save failed:', error);
        this.running?.resolve(null);
        await this.sender.backOff(++this.refusals);
      }
    }
    this.running = null;
    this.isRunning = false;
  }

  private async upload(): Promise<void> {
    const { request, save } = this.buildRequest(createUpload());
    const { saved } = this;
    await this.sender.send(request, () => this.onNoReply());
    if (this.sender.isClosed) return;
    if (request.isSuccess) {
      this.onAccepted(saved, save.version);
      this.isServerBehind = this.record.version !== save.version;
    } else {
      this.onRefused(request);
      await this.sender.backOff(this.refusals);
    }
  }

  private async sendRequest({ request: asked, resolve }: Waiting): Promise<void> {
    const { record } = this;
    const { applyReply: receive } = asked;
    if (!this.commit(this.changedAreas(), record.version + 1, receive !== undefined)) {
      return resolve(null);
    }
    const { request, save } = this.buildRequest(asked);
    const { saved } = this;
    await this.sender.send(request, () => this.onNoReply());
    if (this.sender.isClosed) return resolve(null);
    const { response } = request;
    let { version } = record;
    if (request.isSuccess && response) {
      const change = withoutCountingActs(() =>
        receive?.(response, decodeAreas(pickAreas(saved, SERVER_CHANGED_AREAS))),
      );
      // Hearing the reply may change more than the server did: one version never names two records.
      this.isServerBehind =
        version !== save.version || this.hasNewActs || this.changedAreas().length > 0;
      const known = change?.version ?? save.version;
      this.onAccepted(saved, known, change ? SERVER_CHANGED_AREAS : []);
      version = Math.max(version, known) + (this.isServerBehind ? 1 : 0);
    } else {
      this.onRefused(request);
    }
    record.store.facts = { ...record.store.facts, sent: 0 };
    this.commit(this.changedAreas(), version);
    resolve(response);
  }

  /** The request with all that the server doesn't have yet. It stays as it is from here on. */
  private buildRequest(asked: SaveRequest): {
    request: NetworkRequest;
    save: pbMsg.NcUserSaveData;
  } {
    const { saved, confirmed, record } = this;
    const keys = AreaKeys.filter(
      (key) => key !== LOG && saved.get(key) !== confirmed?.areas.get(key),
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
      const { token } = session.configuration;
      request.signBody = (head) => {
        log.sign = signOperations(head, token, toBase64(log.data));
      };
    }
    session.reencode(request);
    return { request, save };
  }

  /** Areas that the server changed by itself go up again with the next save. */
  private onAccepted(areas: Areas, version: number, changed: readonly AreaKey[] = []): void {
    this.record.operationData.endUpdate();
    this.refusals = 0;
    const known = [...areas].filter(([key]) => !changed.includes(key));
    this.confirmed = { areas: new Map(known), version };
    this.record.store.facts = { ...this.record.store.facts, base: version };
  }

  private onRefused(request: NetworkRequest): void {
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

  /** Left open, this game would save on until its version is above that of the other. */
  private stopAsReplaced(): void {
    if (this.isDiscarded) return;
    this.stopSaving();
    this.events.onReplaced();
  }

  /**
   * One failure may be a hiccup, or that of an attempt from before the caller came; after the second
   * nobody is kept waiting.
   */
  private onNoReply(): void {
    const { running, waiting } = this;
    for (const caller of running ? [running, ...waiting] : waiting) {
      if (++caller.failures > 1) caller.resolve(null);
    }
    this.waiting = waiting.filter(({ failures }) => failures < 2);
  }

  private resolveCallers(): void {
    this.running?.resolve(null);
    for (const { resolve } of this.waiting.splice(0)) resolve(null);
  }

  /** The player has done something since the last version. */
  private get hasNewActs(): boolean {
    return actCount() > this.savedActs;
  }

  private changedAreas(): DataKey[] {
    const areas = this.record.encode();
    if (areas === this.saved) return [];
    return DataKeys.filter((key) => key !== LOG && areas.get(key) !== this.saved.get(key));
  }

  /**
   * Writes the present state to the device under that version. False, and nothing is written, when
   * it has a fault. For a request that asks for changes the device remembers what it takes along.
   */
  private commit(changed: readonly DataKey[], version: number, isAsking = false): boolean {
    if (this.isDiscarded) return false;
    const { record } = this;
    const fault = record.verify(changed);
    if (fault && !this.hasFault) this.events.onFault(fault);
    this.hasFault = fault !== null;
    if (fault) return false;
    const before = describeCopy(record);
    // Under one version the server and the device have the same trail, too.
    if (version !== before.saved) {
      record.xyzData.xyz = this.hasNewActs
        ? continueTrail(before, this.device)
        : closeTrail(before);
      this.savedActs = actCount();
    }
    record.version = version;
    this.saved = record.encode(['playerData', 'xyzData']);
    if (isAsking) record.store.rememberSent(version, pickAreas(this.saved, SERVER_CHANGED_AREAS));
    this.writeToDevice();
    return true;
  }

  private writeToDevice(): void {
    if (this.isDiscarded) return;
    if (this.isReplacedByWindow) {
      // Without a network, nobody else would tell the player.
      this.stopAsReplaced();
      return;
    }
    // A browser can be emptied while the game runs, and without it a guest would begin anew.
    if (this.login && !storedLogin.read()) storedLogin.store(this.login);
    const isWritten = this.record.store.write(this.saved);
    if (!isWritten && this.isOnDevice) Logger.warn('The device does not store the record.');
    this.isOnDevice = isWritten;
  }

  /** Another window of the game goes on with the record, or has logged another player in. */
  private get isReplacedByWindow(): boolean {
    const { store, userId } = this.record;
    const { uid } = storedLogin.read() ?? {};
    return (
      store.isWrittenByOtherWindow || (this.login !== null && uid !== undefined && uid !== userId)
    );
  }
}

function createUpload(): SaveRequest {
  const body = pbMsg.NcUserSaveData.create();
  return { id: pbMsg.EnMid.MID_NC_USER_SAVE_DATA, body, attach: (all) => Object.assign(body, all) };
}
