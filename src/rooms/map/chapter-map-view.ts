import { Entry } from '../../core/entry';
import { i18nLabel } from '../../core/i18n-label';
import { tip } from '../../core/tips-manager';
import {
  Atlas,
  Node,
  PageView,
  type Point,
  Prefab,
  registered,
  type TouchEvent,
  type Tween,
  timers,
  tween,
  Widget,
} from '../../engine';
import { BaseView } from '../../ui';
import { MainViewController } from '../../ui/main/main-view-controller';
import { RoomConfigController } from '../model/room-config-controller';
import { RoomInfoProvider } from '../model/room-info-provider';
import { chapterModels, curChapterIndex, lastChapterIndexWithRooms } from './chapter-map-data';
import type { ChapterMapViewController } from './chapter-map-view-controller';
import { ChapterStrip } from './chapter-strip';
import { RoomRoadMapView } from './room-road-map-view';

/** Number of page nodes. They are reused, so more chapters don't need more nodes. */
const PAGES = 4;
/**
 * Minimum distance of a drag that turns to another chapter. On the last chapter, such a drag shows
 * the message that more chapters will follow.
 */
const DRAG = 50;
const PAGING = 0.3;
/** Seconds for scrolling to the next shop or to the next chapter. */
const WALK = 0.8;

@registered('ChapterMapView')
export class ChapterMapView extends BaseView<boolean | undefined> {
  declare viewController: ChapterMapViewController;

  private readonly parts = this.needs({
    area_layout: PageView,
    title: i18nLabel,
    close_btn: Node,
    unlock_mask: Node,
    bottom_bg: Node,
    item_layout: Node,
    room_road_map_view: Prefab,
    chapter_item: Prefab,
    npcs: Atlas,
  });
  private readonly pages = new Map<Node, RoomRoadMapView>();
  private strip: ChapterStrip | null = null;
  private pageAtTouch = 0;
  private rise: Tween | null = null;

  override viewPrefabDirectory(): string {
    return 'remote/-views/roomroadmap';
  }

  protected override onInit(): void {
    const { area_layout, item_layout, room_road_map_view, chapter_item, npcs } = this.parts;
    this.strip = this.addChildView(
      new ChapterStrip(item_layout, chapter_item, npcs, (index) => this.selectCurChapter(index)),
    );
    area_layout.turningDistance = DRAG;
    const count = Math.min(PAGES, lastChapterIndexWithRooms() + 1);
    for (let page = 0; page < count; page++) {
      const node = room_road_map_view.instantiate();
      const view = this.addChildView(new RoomRoadMapView(this.viewController));
      area_layout.content?.addChild(node);
      view.bindNode(node);
      this.pages.set(node, view);
    }
    area_layout.setPageRenderEvent((node, index) =>
      this.pages.get(node)?.setRoomIds(chapterModels()[index]?.belongArea ?? []),
    );
    area_layout.node
      .on('page-changed', (index) => this.showSelectedChapter(index), this)
      .on(
        'capture-start',
        () => {
          this.pageAtTouch = area_layout.pageIndex;
        },
        this,
      )
      .on('capture-end', (event) => this.onDragEnd(event), this);
  }

  /**
   * `isUnlocking` means that the map opens to show how the next room is unlocked. The player can't
   * close it then, because it closes by itself.
   */
  protected override onOpen(isUnlocking: boolean | undefined): void {
    const chapter = curChapterIndex();
    this.parts.close_btn.active = !isUnlocking;
    this.parts.unlock_mask.active = isUnlocking === true;
    this.parts.area_layout.numPages = lastChapterIndexWithRooms() + 1;
    this.parts.area_layout.scrollToPage(chapter, 0);
    this.strip?.refresh();
    this.strip?.select(chapter);
    this.showSelectedChapter(chapter);
    this.pageOf(chapter)?.scrollToRoom(RoomInfoProvider.mainRoom.roomId);
    this.playEnterAnimation();
  }

  protected override onClose(): void {
    Entry.require(MainViewController).updateBuildButton();
  }

  protected override onDestroy(): void {
    this.parts.area_layout.node.offOwner(this);
    this.viewController.releaseThumbnails();
  }

  playEnterAnimation(): void {
    this.pageOf(this.parts.area_layout.pageIndex)?.playEnterAnimation();
    const { bottom_bg } = this.parts;
    const place = bottom_bg.component(Widget);
    // If the map was opened a moment ago, the row at the bottom is still moving. Stop this
    // animation, and begin again from the row's proper place.
    this.rise?.stop();
    place.align();
    const { y, height } = bottom_bg;
    bottom_bg.y = y - height;
    this.rise = tween(bottom_bg)
      .to(0.3, { y }, { easing: 'backOut' })
      // The phone may have been turned during the motion, so the row's proper place may have
      // changed.
      .call(() => place.align())
      .start();
  }

  // ---- turning to another chapter ----

  /**
   * Scrolls the map to the chapter that the player tapped in the row below it. If the chapter has
   * no rooms yet, says that more will follow.
   */
  selectCurChapter(tappedIndex: number): void {
    if (tappedIndex > lastChapterIndexWithRooms()) this.announceMoreChapters();
    else this.parts.area_layout.scrollToPage(tappedIndex, PAGING);
  }

  private showSelectedChapter(index: number): void {
    this.strip?.select(index, PAGING);
    this.parts.title.string = chapterModels()[index]?.chapterName ?? '';
    this.viewController.releaseThumbnailsFarFrom(index);
  }

  /** A player who drags past the last chapter is told that more will follow. */
  private onDragEnd({ startPoint, point }: TouchEvent): void {
    const way: Point = { x: startPoint.x - point.x, y: startPoint.y - point.y };
    const isLast = this.pageAtTouch === lastChapterIndexWithRooms();
    if (isLast && way.x > DRAG && way.x > Math.abs(way.y)) this.announceMoreChapters();
  }

  private announceMoreChapters(): void {
    tip('area_dont_have');
  }

  private pageOf(chapter: number): RoomRoadMapView | undefined {
    const { content } = this.parts.area_layout;
    const page = content?.children[chapter % this.pages.size];
    return page && this.pages.get(page);
  }

  // ---- opening the next room ----

  async playRoomUnlockAnimation(currentRoomId: string, nextRoomId: string): Promise<void> {
    const [from, to] = [
      RoomConfigController.chapterIndexOfRoom(currentRoomId),
      RoomConfigController.chapterIndexOfRoom(nextRoomId),
    ];
    await timers.sleep(0.5);
    await this.pageOf(from)?.playCellCompleteAnimation(currentRoomId);
    if (!this.isValid()) return;
    this.strip?.fakeGrowUp(from);
    if (to !== from) this.parts.area_layout.scrollToPage(to, WALK);
    this.pageOf(to)?.scrollToRoom(nextRoomId, to === from ? WALK : 0);
    await timers.sleep(WALK + 0.05);
    if (!this.isValid()) return;
    if (to !== from) this.strip?.fakeHighlight(to);
    await this.pageOf(to)?.playCellUnlockAnimation(nextRoomId);
  }
}
