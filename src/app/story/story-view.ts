import { AssetsManager } from '../../core/assets/assets-manager';
import { AudioPath } from '../../core/audio-path';
import { Logger } from '../../core/logger';
import { Label, Node, registered, tween, uiSound } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { letPetalsFall } from '../loading/falling-petals';
import type { StoryViewController } from './story-view-controller';

const FOLDER = 'gameassets/-views/story';

/** Tells in a few pictures how a panda came to the lane. A tap anywhere turns the page. */
@registered('StoryView')
export class StoryView extends BaseView {
  declare viewController: StoryViewController;

  private readonly parts = this.needs({
    pages: Node,
    words: Label,
    next: Node,
    petals: Node,
    skip_btn: PLButton,
  });
  private page = -1;
  /**
   * Whether a page is being turned. Until that has ended, further taps are ignored, so that a
   * double tap doesn't skip a page.
   */
  private turning = false;
  /** Whether the later pages have loaded. They load while the player reads the first one. */
  private arePagesHere = false;
  private isNextAwaited = false;

  override viewPrefabDirectory(): string {
    return FOLDER;
  }

  protected override onInit(): void {
    const { skip_btn, next, petals } = this.parts;
    skip_btn.onTouchEnd = () => this.viewController.signalEnd();
    this.node.on('touch-end', () => this.turnPageOrEndStory(), this);
    tween(next).to(0.7, { opacity: 90 }).to(0.7, { opacity: 255 }).repeatForever().start();
    letPetalsFall(petals);
    void this.loadLaterPages().then(() => {
      if (this.isNextAwaited && this.isValid()) this.turnPageOrEndStory();
    });
  }

  protected override onOpen(): void {
    this.turnPageOrEndStory();
  }

  /** If the later pages can't be loaded, the story ends after its first page. */
  private async loadLaterPages(): Promise<void> {
    try {
      const prefab = await AssetsManager.instance.loadPrefabAsync(`${FOLDER}/later_pages`);
      if (!this.isValid()) return;
      const later = prefab.instantiate();
      for (const page of [...later.children]) this.parts.pages.addChild(page);
      later.destroy();
    } catch (error) {
      Logger.info('The story ends after its first page, because the others did not load:', error);
    }
    this.arePagesHere = true;
  }

  private turnPageOrEndStory(): void {
    if (this.turning) return;
    const pages = this.parts.pages.children;
    const before = pages[this.page];
    const page = pages[this.page + 1];
    this.isNextAwaited = !page && !this.arePagesHere;
    if (this.isNextAwaited) return;
    if (before) uiSound.play(AudioPath.SFX_BUTTONPRESS);
    if (!page) {
      this.viewController.signalEnd();
      return;
    }
    this.page++;
    this.turning = true;
    this.parts.words.string = `story_${this.page + 1}`;
    page.active = true;
    page.opacity = before ? 0 : 255;
    tween(page)
      .to(0.3, { opacity: 255 })
      .call(() => {
        if (before) before.active = false;
        this.turning = false;
      })
      .start();
    page.find('cast')?.children.forEach(slideUp);
  }
}

/**
 * Distance that the characters slide up when a page appears, in design units. It is short enough
 * that the caption always hides their lower ends.
 */
const RISE = 120;

function slideUp(actor: Node, index: number): void {
  const { y } = actor;
  actor.y = y - RISE;
  tween(actor)
    .delay(0.07 * index)
    .to(0.42, { y }, { easing: 'sineOut' })
    .start();
  const head = actor.find('head');
  if (head) nod(head, index);
}

/** Each character nods at a speed of its own. */
function nod(head: Node, index: number): void {
  const seconds = 1.1 + (index % 3) * 0.2;
  tween(head)
    .to(seconds, { angle: 3 }, { easing: 'sineInOut' })
    .to(seconds, { angle: -3 }, { easing: 'sineInOut' })
    .repeatForever()
    .start();
}
