import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import type { GameModule } from '../../core/game-enum';
import { payOrExplain } from '../../player/pay';
import { PlayerManager } from '../../player/player-manager';
import { GetType, ResourceType } from '../../player/resource-type';
import { UpdateUnclaimedDisplayItem } from '../../player/server-changes';
import { RoomConfigController, type RoomObjectRow, type RoomRow } from './room-config-controller';

/** The saved progress in the room that the player is furnishing. */
export interface SavedRoom {
  readonly currentRoomId: string;
  readonly allBuiltObjectIds: readonly string[];
  buildObject(objectId: string): void;
}

/** An object that has just been paid for and saved. Only its animation remains to be shown. */
export interface Purchase {
  readonly object: RoomObjectRow;
  /**
   * Item for the board that the room gives as a reward after a certain number of objects. It waits
   * in the board's box.
   */
  readonly rewardItemId: string | undefined;
}

/**
 * The room that the player is furnishing in one module: what is built, what can be built next, and
 * buying it.
 */
export class CurrentRoom {
  constructor(
    readonly module: GameModule,
    /** The resource that pays for objects. */
    readonly buildStar: ResourceType,
    /** Returns null if the player has no room in this module, for example without a cup. */
    private readonly saved: () => SavedRoom | null,
  ) {}

  get roomId(): string {
    return this.saved()?.currentRoomId ?? '';
  }
  get model(): RoomRow | undefined {
    return RoomConfigController.roomModelWithRoomId(this.module, this.roomId);
  }
  get builtObjectIds(): readonly string[] {
    const built = this.saved()?.allBuiltObjectIds ?? [];
    return RoomConfigController.existingObjectIds(this.module, this.roomId, built);
  }
  get objects(): readonly RoomObjectRow[] {
    return RoomConfigController.getObjectModelsWithRoomId(this.module, this.roomId);
  }
  get upgradeLines(): readonly (readonly RoomObjectRow[])[] {
    return RoomConfigController.roomObjectModelsWithObjectId(this.module, this.roomId);
  }
  /** The player's stars that can pay for objects of this room. */
  get starCount(): number {
    return PlayerManager.instance.userResData.getResourceByType(this.buildStar);
  }

  // ---- progress ----

  /** Share of the objects that are built, in whole percent. */
  get roomProgress(): number {
    const { length } = this.objects;
    return length > 0 ? Math.floor((this.builtObjectIds.length * 100) / length) : 0;
  }
  /** Number of built objects and of all objects, such as "4/12". */
  get roomSpeed(): `${number}/${number}` {
    return `${this.builtObjectIds.length}/${this.objects.length}`;
  }
  get isRoomObjectAllBuilt(): boolean {
    const { length } = this.objects;
    return length > 0 && this.builtObjectIds.length >= length;
  }
  get nextRoom(): RoomRow | undefined {
    return RoomConfigController.nextRoomModelWithRoomId(this.module, this.roomId);
  }
  get canGoNextRoom(): boolean {
    return this.isRoomObjectAllBuilt && this.nextRoom !== undefined;
  }

  /**
   * Whether the last room is finished, so that nothing is left to build in this module (the main
   * game or the cup).
   */
  get roomAllBuilt(): boolean {
    return this.isRoomObjectAllBuilt && this.nextRoom === undefined;
  }

  // ---- what can be built ----

  /** Whether the object is built. */
  isObjectIdUnlocked(objectId: string): boolean {
    return this.builtObjectIds.includes(objectId);
  }

  /** Whether the object is the next one of its line and the player has enough stars. */
  canRoomObjectBuild(objectId: string): boolean {
    return this.nextObjects.some((object) => object.id === objectId && this.canAfford(object));
  }

  nextToBuildObjectIds(): string[] {
    return this.nextObjects.map(({ id }) => id);
  }

  /** Whether the player has enough stars for any object that can be built next. */
  get hasRoomObjectCanUnlock(): boolean {
    return this.nextObjects.some((object) => this.canAfford(object));
  }

  get canBuildOrMoveOn(): boolean {
    return this.hasRoomObjectCanUnlock || this.canGoNextRoom;
  }

  canAfford({ unlockMagicnum }: RoomObjectRow): boolean {
    return this.starCount >= unlockMagicnum;
  }

  nextObjectOf(line: readonly RoomObjectRow[]): RoomObjectRow | undefined {
    return line.find(({ id }) => !this.isObjectIdUnlocked(id));
  }

  private get nextObjects(): readonly RoomObjectRow[] {
    return this.objects.filter(({ id, unlockType: former }) => {
      const isReached = former === '' || this.isObjectIdUnlocked(former);
      return isReached && !this.isObjectIdUnlocked(id);
    });
  }

  // ---- building ----

  /**
   * Returns the item that the room gives as a reward for the next object, whichever the player
   * builds.
   */
  getNextBuildRewardItemId(): string | undefined {
    const { unlockprogress = [], unlockreward = [] } = this.model ?? {};
    const index = unlockprogress.indexOf(String(this.builtObjectIds.length + 1));
    return unlockreward[index] || undefined;
  }

  /**
   * Pays for an object, builds it, grants its rewards and asks for a save, all in one step. Returns
   * null and changes nothing if the object isn't the next one of its line or the player can't pay
   * for it.
   */
  unlockRoomObject(objectId: string): Purchase | null {
    const object = RoomConfigController.roomObjectModelWithObjectId(this.module, objectId);
    const { userData, userResData } = PlayerManager.instance;
    const rewardItemId = this.getNextBuildRewardItemId();
    if (!this.nextToBuildObjectIds().includes(objectId)) return null;
    if (!payOrExplain(this.buildStar, object.unlockMagicnum)) return null;
    this.saved()?.buildObject(objectId);
    userResData.addResource(ResourceType.Exp, object.xpreward, { isNotShowAnimation: true });
    if (rewardItemId) userData.unclaimedData.addItem(rewardItemId, GetType.BuildRoom);
    PlayerManager.sync();
    if (rewardItemId) EventManager.dispatch(UpdateUnclaimedDisplayItem);
    EventManager.dispatch(EventName.UNLOCK_NEW_ROOM_OBJECT, objectId);
    return { object, rewardItemId };
  }
}
