/*
 * Three tabs choose which kind of decoration the tiles offer, and a tap on a tile puts that
 * decoration on. Tiles know no ids of their own: `refresh` reads the owned ids from the player's
 * record, and tile number n stands for entry n of that list until the next refresh. Opening the
 * window, changing the tab and tapping a tile all end in `refresh`, so the record stays the only
 * source of what is drawn.
 */
import { formatActivityButtonTime } from '../../core/durations';
import { i18nManager } from '../../core/i18n-manager';
import { fade, fadeInNewContent, Label, Node, registered, Sprite, ToggleGroup } from '../../engine';
import type { DecorateKind } from '../../player/decoration-catalog';
import {
  ownedDecorations,
  ownedSecondsLeft,
  wearIfOwned,
  wornDecoration,
} from '../../player/decorations';
import { PlayerManager } from '../../player/player-manager';
import { BaseView } from '../base-view';
import { findParts } from '../parts';
import { showAvatar, showOwnLook } from './player-look';

/** The kinds of decorations, in the order of the tabs. */
const kinds: readonly DecorateKind[] = ['avatarId', 'avatarBoxId', 'businessCardId'];
/** For each kind, the part of this window that shows what the player wears now. */
const looks = { avatarId: 'avatar', avatarBoxId: 'frame', businessCardId: 'card' } as const;

const choiceParts = { picture: Sprite, chosen: Node, tick: Node };

@registered('DecorateView')
export class DecorateView extends BaseView {
  private readonly parts = this.needs({
    avatar: Sprite,
    frame: Sprite,
    card: Sprite,
    player: Label,
    kinds: ToggleGroup,
    choices: Node,
    note: Label,
  });
  /** Ids of the decorations that the tiles show, in the same order. */
  private owned: readonly string[] = [];

  override viewPrefabDirectory(): string {
    return 'remote/-views/decorate';
  }

  /**
   * Handlers are attached once and look up the id at the moment of the tap, so they stay right
   * when `refresh` replaces `owned`.
   */
  protected override onInit(): void {
    const { kinds: tabs, choices } = this.parts;
    tabs.onSelect = () => {
      this.refresh();
      fadeInNewContent(choices);
    };
    choices.children.forEach((choice, index) => {
      this.addClickEventListener(choice, () => this.wearAndSave(this.owned[index] ?? ''));
    });
  }

  protected override onOpen(): void {
    this.parts.kinds.selectedIndex = 0;
    this.refresh();
  }

  /**
   * Falls back to avatars if the selected index has no entry in `kinds`.
   */
  private get kind(): DecorateKind {
    return kinds[this.parts.kinds.selectedIndex] ?? 'avatarId';
  }

  /**
   * Saves only if the decoration could be put on, but refreshes in both cases, so the tiles follow
   * the record again after a refusal.
   */
  private wearAndSave(id: string): void {
    const isOwned = wearIfOwned(PlayerManager.instance.userData, this.kind, id);
    if (isOwned) PlayerManager.sync();
    this.refresh(0.15);
    if (isOwned) fadeInNewContent(this.parts[looks[this.kind]].node);
  }

  private refresh(fadeSeconds = 0): void {
    const { userData } = PlayerManager.instance;
    const worn = wornDecoration(userData, this.kind);
    this.owned = ownedDecorations(userData, this.kind);
    showOwnLook(this.parts);
    // `noteFor` also reads `this.owned`, so the list has to be replaced before this call.
    this.parts.note.string = this.noteFor(ownedSecondsLeft(userData, this.kind, worn));
    this.parts.choices.children.forEach((choice, index) => {
      const id = this.owned[index];
      // With 3 owned ids, tiles 0 to 2 are active and the others are hidden. Ids beyond the last
      // tile aren't shown.
      choice.active = id !== undefined;
      if (!id) return;
      const { picture, chosen, tick } = findParts(choice, choiceParts, choice.name);
      for (const mark of [chosen, tick]) fade(mark, id === worn, fadeSeconds);
      // Frames and cards also go through `showAvatar`, because it removes the profile picture that
      // a reused tile may still show.
      showAvatar(picture, id, userData.playerData.avatarUrl);
    });
  }

  /**
   * An infinite number of seconds means there is no time to count down. The hint about choosing
   * then needs at least two owned decorations.
   */
  private noteFor(secondsLeft: number): string {
    if (Number.isFinite(secondsLeft)) {
      return i18nManager.getLabel('decorate_left', [formatActivityButtonTime(secondsLeft)]);
    }
    return i18nManager.getLabel(this.owned.length > 1 ? 'decorate_hint' : 'decorate_none');
  }
}
