import { retryLoadWhileWanted } from '../../core/assets/load-while-wanted';
import { AudioPath } from '../../core/audio-path';
import { GameModule } from '../../core/game-enum';
import { i18nLabel } from '../../core/i18n-label';
import {
  type Atlas,
  fade,
  Label,
  Node,
  ProgressBar,
  Skeleton,
  Sprite,
  tween,
  uiSound,
} from '../../engine';
import { PLButton, pulseOnce, TableViewCell } from '../../ui';
import { findParts, type Parts } from '../../ui/parts';
import { RoomConfigController } from '../model/room-config-controller';
import { mapCellDataOfRoom, type RoomRoadMapData } from './chapter-map-data';

/** What a cell of the map needs from the map's window. Each cell shows a room as a shop. */
export interface RoadMap {
  readonly canShareRooms: boolean;
  loadThumbnails(chapter: number): Promise<Atlas>;
  watchCompleteRoom(roomId: string): void;
  shareRoom(roomId: string): void;
  hideView(): void;
}

export interface ShopPictures {
  readonly shops: Atlas;
  readonly npcs: Atlas;
}

const needs = {
  shop: Node,
  lit: Node,
  lit_wall: Sprite,
  npc: Node,
  body: Sprite,
  head: Sprite,
  thumbnail: Sprite,
  cover: Node,
  lights: Node,
  lit_awning: Sprite,
  count_label: Label,
  name_label: i18nLabel,
  locked: Node,
  lock: PLButton,
  when: Node,
  progress: Node,
  progress_bar: ProgressBar,
  progress_label: Label,
  buttons: Node,
  watch_btn: PLButton,
  share_button: PLButton,
  done: Node,
  unlock_spine: Skeleton,
};

/** Colours of the walls and awnings. Neighbouring shops have different ones. */
const colors = ['rose', 'jade', 'honey', 'sky'] as const;
/**
 * Number of the NPC at the counter of each room, in the order of the rooms: the florist in the
 * flower shop, and so on.
 */
const keepers = [1, 4, 5, 7, 3, 2, 8, 6, 1];

/** A room on the map. It looks like a shop that is closed, being built, or open. */
export class RoadMapCell extends TableViewCell {
  private readonly parts: Parts<typeof needs>;
  private roomId = '';
  /**
   * Grows each time that the cell shows another room, so that a photo that loads too late is
   * ignored.
   */
  private turn = 0;

  constructor(
    node: Node,
    private readonly map: RoadMap,
    private readonly pictures: ShopPictures,
  ) {
    super();
    this.addContent(node);
    this.parts = findParts(node, needs, 'The prefab "road_map_cell"');
    this.parts.watch_btn.onTouchEnd = () => this.map.watchCompleteRoom(this.roomId);
    this.parts.lock.onTouchEnd = () => pulseOnce(this.parts.when);
    // A tap on the photo of a finished room shows it being built again. Any other photo belongs to
    // the current room, and leads back there.
    this.parts.thumbnail.node.component(PLButton).onTouchEnd = () => {
      if (mapCellDataOfRoom(this.roomId)?.isComplete) this.map.watchCompleteRoom(this.roomId);
      else this.map.hideView();
    };
    this.parts.share_button.onTouchEnd = () => this.map.shareRoom(this.roomId);
  }

  show(roomId: string): void {
    const { parts } = this;
    const { shops, npcs } = this.pictures;
    const rooms = RoomConfigController.getAllRoomModels(GameModule.Main);
    const index = Math.max(
      0,
      rooms.findIndex(({ id }) => id === roomId),
    );
    const color = colors[index % colors.length];
    const npc = `npc${keepers[index % keepers.length]}`;
    this.turn++;
    this.roomId = roomId;
    parts.lit_wall.frame = shops.frame(`wall-${color}`);
    parts.lit_awning.frame = shops.frame(`awning-${color}`);
    parts.body.frame = npcs.frame(`${npc}/body`);
    parts.head.frame = npcs.frame(`${npc}/head`);
    parts.thumbnail.node.active = false;
    this.refresh();
  }

  refresh(): void {
    const data = mapCellDataOfRoom(this.roomId);
    const { parts } = this;
    this.setLit(data !== null && (data.isCurrent || data.isComplete));
    parts.count_label.string = data?.roomNo ?? '';
    parts.name_label.string = data?.areaName ?? '';
    parts.progress.active = data?.isCurrent ?? false;
    parts.buttons.active = data?.isComplete ?? false;
    parts.share_button.node.active = this.map.canShareRooms;
    parts.done.active = data?.isComplete ?? false;
    if (data) this.showProgress(data);
  }

  private showProgress({ progress, speed }: RoomRoadMapData): void {
    this.parts.progress_bar.progress = progress / 100;
    this.parts.progress_label.string = speed;
  }

  private setLit(isLit: boolean): void {
    const { lit, lights, cover, locked, progress, npc, name_label } = this.parts;
    lit.active = isLit;
    lights.active = isLit;
    cover.active = !isLit;
    locked.active = !isLit;
    for (const node of [lit, lights, cover, locked, progress]) node.opacity = 255;
    cover.setPosition(0, 0);
    npc.scaleY = npc.scaleX;
    name_label.color = isLit ? '#4B2A4A' : '#8A6482';
    if (isLit) void this.showRoomThumbnail();
  }

  private async showRoomThumbnail(): Promise<void> {
    const { roomId, turn } = this;
    const { thumbnail } = this.parts;
    const chapter = RoomConfigController.chapterIndexOfRoom(roomId);
    const load = () => this.map.loadThumbnails(chapter);
    const isWanted = () => turn === this.turn && thumbnail.isValid;
    const atlas = await retryLoadWhileWanted(`The picture of room ${roomId}`, load, isWanted);
    if (!atlas) return;
    thumbnail.frame = atlas.frame(roomId);
    fade(thumbnail.node, thumbnail.frame !== null);
  }

  // ---- animations; each resolves, even if the cell disappears before its end ----

  /**
   * Slides the shop in when the map opens. `order` delays it, so that the shops come one after the
   * other.
   */
  playEnterAnimation(order: number): void {
    const { shop } = this.parts;
    shop.x = -750;
    tween(shop)
      .delay(0.05 * order)
      .to(0.34, { x: 0 }, { easing: 'backOut' })
      .start();
  }

  async playCompleteAnimation(): Promise<void> {
    const { progress, buttons, done, share_button, watch_btn } = this.parts;
    uiSound.play(AudioPath.EPISODE_DONE);
    fade(progress, false);
    buttons.active = true;
    share_button.node.active = false;
    done.active = true;
    done.scale = 2;
    done.opacity = 0;
    watch_btn.node.scale = 0;
    tween(watch_btn.node).delay(0.2).to(0.15, { scale: 1.15 }).to(0.08, { scale: 1 }).start();
    await tween(done)
      .to(0.2, { scale: 0.92, opacity: 255 }, { easing: 'quadIn' })
      .to(0.1, { scale: 1 })
      .delay(0.35)
      .start().done;
  }

  async playUnlockAnimation(): Promise<void> {
    const { parts } = this;
    const data = mapCellDataOfRoom(this.roomId);
    this.setLit(true);
    for (const node of [parts.cover, parts.locked, parts.progress]) node.active = true;
    if (data) this.showProgress({ ...data, progress: 0 });
    uiSound.play(AudioPath.EPISODE_UNLOCK);
    for (const node of [parts.lit, parts.lights, parts.progress]) {
      node.opacity = 0;
      tween(node).delay(0.1).to(0.25, { opacity: 255 }).start();
    }
    tween(parts.locked)
      .to(0.15, { opacity: 0 })
      .call(() => {
        parts.locked.active = false;
      })
      .start();
    const { npc } = parts;
    npc.scaleY = 0;
    tween(npc).delay(0.4).to(0.3, { scaleY: npc.scaleX }, { easing: 'backOut' }).start();
    tween(parts.cover)
      .to(0.12, { y: -10 })
      .to(0.4, { y: 150, opacity: 0 }, { easing: 'quadOut' })
      .call(() => {
        parts.cover.active = false;
      })
      .start();
    parts.unlock_spine.node.active = true;
    void parts.unlock_spine.playOnce('animation').then(() => {
      if (this.content.isValid) parts.unlock_spine.node.active = false;
    });
    await tween(parts.shop)
      .to(0.08, { scale: 0.98 })
      .to(0.12, { scale: 1.03 })
      .to(0.12, { scale: 1 })
      .delay(0.6)
      .start().done;
  }
}
