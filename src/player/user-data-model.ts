import { Logger } from '../core/logger';
import { slot } from '../core/port';
import { pbMsg } from '../protocol/messages';
import { expNeededAt } from './levels';
import { playerPorts } from './ports';
import {
  AreaEncoder,
  type AreaKey,
  AreaKeys,
  type Areas,
  type DataKey,
  DataKeys,
  decodeAreas,
  encodeArea,
  encodeUnknownAreas,
  sameBytes,
  UNKNOWN_AREAS,
  withUnknownAreasBundled,
} from './record-areas';
import { backUpBeforeNextWrite, switchToRecordOf } from './record-backups';
import { type AreaModel, createAreaClass } from './record-model';
import { RecordStore } from './record-store';
import { containsPlayOf, trailWithDeviceVersions, versionAndTrailOf } from './record-trail';
import { compareCopies, type Verdict } from './record-verdict';
import { OrderType, ResourceType } from './resource-type';
import { applyChanges, changesBetween } from './server-changes';
import {
  UserAdDataModel,
  UserAdGiftBoxDataModel,
  UserSignInDataModel,
  UserSpaceTravelDataModel,
  UserThemeDataModel,
} from './small-areas';
import { UserActivityDataModel } from './user-activity-data-model';
import { UserOperationDataModel } from './user-operation-data-model';
import { UserPlayerDataModel } from './user-player-data-model';
import { UserResDataModel } from './user-res-data-model';
import { UserShopDataModel } from './user-shop-data-model';
import { UserStatisticDataModel } from './user-statistic-data-model';
import { UserTaskDataModel } from './user-task-data-model';
import { UserUnclaimedItemModel } from './user-unclaimed-item-model';

/** The class of each area, by the name that the game uses for it. */
const models = {
  playerData: UserPlayerDataModel,
  // Must be created before the other areas, because they log a new player's first resources in it.
  operationData: UserOperationDataModel,
  roomData: createAreaClass(pbMsg.UserRoomData),
  boardData: createAreaClass(pbMsg.UserBoardData),
  resData: UserResDataModel,
  unclaimedData: UserUnclaimedItemModel,
  taskData: UserTaskDataModel,
  shopData: UserShopDataModel,
  statisticData: UserStatisticDataModel,
  activityData: UserActivityDataModel,
  decorateInfo: createAreaClass(pbMsg.UserDecorateInfo),
  sceneData: createAreaClass(pbMsg.UserSceneData),
  passCardData: createAreaClass(pbMsg.UserPassCard),
  adData: UserAdDataModel,
  subscribeData: createAreaClass(pbMsg.UserSubscribeData),
  xyzData: createAreaClass(pbMsg.UserXyzData),
  cardData: createAreaClass(pbMsg.UserCardData),
  cupData: createAreaClass(pbMsg.UserCupData),
  themeData: UserThemeDataModel,
  chefData: createAreaClass(pbMsg.UserChefData),
  spaceTravelData: UserSpaceTravelDataModel,
  returningData: createAreaClass(pbMsg.UserReturningData),
  circleTaskData: createAreaClass(pbMsg.UserCircleTasksData),
  miniBoardData: createAreaClass(pbMsg.UserMiniBoardData),
  signInData: UserSignInDataModel,
  adGiftBoxData: UserAdGiftBoxDataModel,
  mainBpTaskData: createAreaClass(pbMsg.UserMainBpTaskData),
  dreamData: createAreaClass(pbMsg.UserDreamActivityData),
};

type AreaName = keyof typeof models;
type AreaModels = { -readonly [Name in AreaName]: InstanceType<(typeof models)[Name]> };

type AreaClasses = { [Name in AreaName]: new (owner: UserDataModel) => AreaModels[Name] };

/** Areas that are saved under another name than the game uses. */
const savedNames: Partial<Record<AreaName, DataKey>> = {
  resData: 'resourceData',
  unclaimedData: 'propertyData',
  adData: 'userAdData',
  subscribeData: 'userSubscribeData',
  circleTaskData: 'circleTasksData',
  dreamData: 'dreamActivityData',
};

const areas = Object.keys(models).map((name) => {
  const key = savedNames[name as AreaName] ?? name;
  return { name: name as AreaName, key: key as DataKey };
});

/**
 * Higher layers can provide a class for an area, with the area's rules. They must do so before the
 * record is loaded. `UserDataModel.getArea` returns the area as that class.
 */
export const areaModels = slot<AreaClasses>('areaModels', { ...models });

export enum UserModelOptions {
  /**
   * Loads only `playerData`, which says who the player is. Used during the login, when the tables
   * aren't loaded yet.
   */
  Player = 1,
  All = 0xffffffff,
}

/** Remembers which area belongs to a class, because rules look up their area all the time. */
const areaNames = new WeakMap<object, AreaName>();

const AreaFields = class {} as new () => AreaModels;

/** The player's whole record, area by area. */
export class UserDataModel extends AreaFields {
  readonly store = new RecordStore();
  /**
   * Result of comparing this record with the server's copy at the login. Null before that, and if
   * the server sent no copy.
   */
  verdict: Verdict | null = null;
  private encoded: Areas;
  private readonly encoders = areas.map(({ name, key }) => ({
    name,
    key,
    encoder: new AreaEncoder(key),
  }));

  /** `uid` is the id of the player who has logged in, if it is known. */
  constructor(options = UserModelOptions.All, uid?: string) {
    super();
    const isWhole = options === UserModelOptions.All;
    const read = switchToRecordOf(this.store, isWhole ? AreaKeys : ['playerData'], uid);
    const record = decodeAreas(read.values());
    this.encoded = withUnknownAreasBundled(read, record);
    this.playerData = new UserPlayerDataModel().deserialization(record.playerData);
    this.playerData.userId = uid || this.playerData.userId;
    if (isWhole) this.loadAllButPlayerData(record);
  }

  get userId(): string {
    return this.playerData.userId;
  }
  get level(): number {
    return this.playerData.level;
  }
  /** Rises when changes are saved. Helps to decide which of two copies of the record stays. */
  get version(): number {
    return this.playerData.version;
  }
  set version(version: number) {
    this.playerData.version = version;
  }

  /**
   * Returns the area whose class is `type`. Higher layers call this for the areas whose classes
   * they provide.
   */
  getArea<Model extends object>(type: new (owner: UserDataModel) => Model): Model {
    const known = areaNames.get(type);
    const cached = known && this[known];
    if (cached instanceof type) return cached;
    const name = areas.find((one) => this[one.name] instanceof type)?.name;
    const found = name && this[name];
    if (!name || !(found instanceof type)) {
      throw new Error(`${type.name} isn't the class of any area. Provide it with areaModels.`);
    }
    areaNames.set(type, name);
    return found;
  }

  // ---- level ----

  /** Returns the experience that the next level costs, or 0 if there is no next level. */
  getNowLevelNeedExp(): number {
    return expNeededAt(this.level);
  }

  /**
   * Buys the next level with experience, if there is enough and a next level exists. Returns
   * whether the player has gained a level.
   */
  upgrade(): boolean {
    const need = this.getNowLevelNeedExp();
    if (need <= 0 || !this.resData.minusResource(ResourceType.Exp, need)) return false;
    this.playerData.level++;
    if (this.level === 2) playerPorts.report('register', {});
    playerPorts.report('level_up', { level: this.level });
    return true;
  }

  // ---- the record as a whole ----

  /**
   * Returns the encoded record. Only the areas in `possiblyChanged` are checked for changes; the
   * others are returned as they were encoded last.
   */
  encodeAll(possiblyChanged: readonly DataKey[] = DataKeys): Areas {
    let encoded: Map<AreaKey, Uint8Array> | undefined;
    for (const { name, key, encoder } of this.encoders) {
      if (possiblyChanged !== DataKeys && !possiblyChanged.includes(key)) continue;
      const before = this.encoded.get(key);
      const bytes = encoder.encodeIfChanged(this[name], before);
      if (bytes === before) continue;
      encoded ??= new Map(this.encoded);
      encoded.set(key, bytes);
    }
    this.encoded = encoded ?? this.encoded;
    return this.encoded;
  }

  /** Returns why these areas can't be saved, or null if they can. */
  verify(keys: readonly DataKey[]): string | null {
    for (const { name, key } of areas) {
      const fault =
        keys.includes(key) && pbMsg.UserData.verify({ [key]: this[name].serialization() });
      if (fault) return fault;
    }
    return null;
  }

  /**
   * Compares this record with the server's copy. Depending on the result, keeps this record,
   * replaces it, or combines it with the copy. Returns true only if it was replaced.
   */
  override({ data, version }: pbMsg.NsUserData): boolean {
    const copy = data ?? pbMsg.UserData.create();
    const { recordAwaitingReply } = this.store;
    const asking = recordAwaitingReply?.playerData;
    // Another device may have sent a request with the same version number. The login time shows the
    // difference, because that device's session began at another time.
    const isSameSession = asking?.lastLoginTs === copy.playerData?.lastLoginTs;
    const sent = isSameSession ? (asking?.version ?? 0) : 0;
    const own = { ...versionAndTrailOf(this), sent };
    const theirs = versionAndTrailOf(copy);
    this.verdict = compareCopies(own, { ...theirs, version });
    Logger.info(
      `The server has version ${version} of the record, and this device ${own.saved}: ${this.verdict}.`,
    );
    // The unknown areas belong to later releases, so only a newer build changes them. Such a build
    // may have been played last on this device without a network. So the server's unknown areas
    // aren't always newer.
    const isOlder =
      this.verdict === 'behind' || this.verdict === 'parted' || !containsPlayOf(own, theirs);
    const unknownAreas = encodeUnknownAreas(copy);
    if (unknownAreas.length > 0 && (isOlder || !this.encoded.has(UNKNOWN_AREAS))) {
      this.encoded = new Map([...this.encoded, [UNKNOWN_AREAS, unknownAreas]]);
    }
    if (this.verdict === 'parted') backUpBeforeNextWrite(this.store);
    this.store.facts = { base: version, sent: 0 };
    if (this.verdict === 'ahead') {
      // If two different copies had the same version, neither device would notice the other's copy.
      const isSame = containsPlayOf(own, theirs) && containsPlayOf(theirs, own);
      if (!isSame) this.version = Math.max(this.version, version + 1);
      return false;
    }
    if (this.verdict === 'lost reply' && recordAwaitingReply) {
      this.applyLostReply(recordAwaitingReply, copy);
      // Both copies have changed, so the combined record is newer than either.
      this.version = Math.max(this.version, version) + 1;
      return false;
    }
    this.playerData = new UserPlayerDataModel().deserialization(copy.playerData);
    this.version = version;
    // `operationData`, the log of gains, starts empty, because the server already has its entries.
    const xyzData = { ...copy.xyzData, xyz: trailWithDeviceVersions(theirs) };
    this.loadAllButPlayerData(pbMsg.UserData.create({ ...copy, xyzData, operationData: null }));
    return true;
  }

  /** Starts the game from the beginning, but the player keeps the account. */
  clearData(): void {
    Object.assign(this.playerData, { level: 1, totalBornStar: 0, hasSetTotalStar: false });
    this.loadAllButPlayerData(pbMsg.UserData.create());
  }

  resetCauseNotFinishNoviceGuide(): void {
    this.clearData();
    Logger.info('Reset user data because not finish novice guide.');
  }

  private loadAllButPlayerData(record: pbMsg.UserData): void {
    for (const { name, key } of areas) if (name !== 'playerData') this.loadArea(name, record[key]);
  }

  private loadArea(name: AreaName, saved: object | null): void {
    const model: AreaModel = new areaModels[name](this);
    Object.assign(this, { [name]: model.deserialization(saved) });
    this.encoders.find((one) => one.name === name)?.encoder.rememberUnknownFields(saved);
  }

  /**
   * Applies the changes that the server made for a request whose reply was lost, because the app
   * ended before it arrived.
   */
  private applyLostReply(sent: pbMsg.UserData, copy: pbMsg.UserData): void {
    applyChanges(this, changesBetween(sent, copy), sent);
    for (const id of copy.resourceData?.orderData?.mailId ?? []) {
      this.resData.addOrderId(OrderType.Mail, id);
    }
    const cards = encodeArea('cardData', sent.cardData ?? {});
    if (sameBytes(cards, this.encoded.get('cardData'))) this.loadArea('cardData', copy.cardData);
    else this.cardData.repeatServerChanges?.(sent.cardData, copy.cardData);
  }
}
