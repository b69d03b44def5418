import { AssetsManager } from '../../core/assets/assets-manager';
import { AudioManager } from '../../core/audio-manager';
import { AudioPath } from '../../core/audio-path';
import { Logger } from '../../core/logger';
import { type AudioClip, AudioSource, Label, Node, registered, tween, uiSound } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { letPetalsFall } from '../loading/falling-petals';
import type { StoryViewController } from './story-view-controller';

const FOLDER = 'gameassets/-views/story';
/**
 * Sounds of the second page and those after it. The first page has none, because it appears before
 * any sound has loaded.
 */
const PAGE_SOUNDS = [AudioPath.DOOR_OPEN, AudioPath.NEIGHBOURS_GREET, AudioPath.NEIGHBOURS_CHEER];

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
    sound: AudioSource,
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
  /** The sounds that have loaded, by path. */
  private readonly clips = new Map<string, AudioClip>();

  override viewPrefabDirectory(): string {
    return FOLDER;
  }

  protected override onInit(): void {
    const { skip_btn, next, petals } = this.parts;
    skip_btn.onTouchEnd = () => this.endStory();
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

  protected override onDestroy(): void {
    for (const path of this.clips.keys()) AssetsManager.release(path, 'audio');
  }

  async loadSounds(): Promise<void> {
    if (!AudioManager.instance.isAudioOn) return;
    try {
      for (const path of PAGE_SOUNDS) {
        const clip = await AssetsManager.instance.loadAudioAsync(path);
        if (!this.isValid()) {
          AssetsManager.release(path, 'audio');
          return;
        }
        this.clips.set(path, clip);
      }
    } catch (error) {
      Logger.info('Some pages of the story are silent, because their sounds did not load:', error);
    }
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
      this.endStory();
      return;
    }
    this.page++;
    this.playSoundOfPage();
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

  /**
   * Ends the previous page's sound and plays this page's. If it hasn't loaded yet, the page stays
   * silent, because a late sound wouldn't fit what the player sees.
   */
  private playSoundOfPage(): void {
    const { sound } = this.parts;
    sound.clip = this.clips.get(PAGE_SOUNDS[this.page - 1] ?? '') ?? null;
    sound.play();
  }

  private endStory(): void {
    this.parts.sound.stop();
    this.viewController.signalEnd();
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
