import { Entry } from '../../core/entry';
import { clock, type Label, type Sprite } from '../../engine';
import { type Catalog, decorations } from '../../player/decoration-catalog';
import { wornDecoration } from '../../player/decorations';
import { PlayerManager } from '../../player/player-manager';
import type { pbMsg } from '../../protocol/messages';
import { setFrameAndFadeInIfLate } from '../change-frame';
import { DecorateController, type DecorationAtlas } from './decorate-controller';
import { displayNameOf } from './player-name';
import { Portrait } from './portrait';

export interface PlayerLook {
  readonly avatar: Sprite;
  readonly frame: Sprite;
  readonly card: Sprite;
  readonly player: Label;
}

/** Shows the name, avatar, frame and business card of the player who plays on this device. */
export function showOwnLook({ avatar, frame, card, player }: PlayerLook): void {
  const { userData } = PlayerManager.instance;
  player.string = displayNameOf(userData.playerData);
  showOwnAvatar(avatar);
  void showDecoration(frame, wornDecoration(userData, 'avatarBoxId'));
  void showDecoration(card, wornDecoration(userData, 'businessCardId'));
}

export function showOwnAvatar(sprite: Sprite): void {
  const { userData } = PlayerManager.instance;
  showAvatar(sprite, wornDecoration(userData, 'avatarId'), userData.playerData.avatarUrl);
}

type Face = Pick<pbMsg.Rank, 'systemAvatar' | 'avatarUrl' | 'avatarBox'>;

/** Shows the avatar and frame of any player, for example in a ranking. */
export function showFramedAvatar(avatar: Sprite, frame: Sprite, face: Face): void {
  showAvatar(avatar, face.systemAvatar, face.avatarUrl);
  void showDecoration(frame, face.avatarBox);
}

/**
 * Shows a player's avatar. Everybody wears the first avatar until they choose another. If `id` is
 * that first one, the profile picture from `avatarUrl` covers it.
 */
export function showAvatar(sprite: Sprite, id: string, avatarUrl: string): void {
  void showDecoration(sprite, id);
  const url = id === decorations.avatarId.free[0] ? avatarUrl : '';
  const { node } = sprite;
  const portrait = node.getComponent(Portrait) ?? (url ? node.addComponent(Portrait) : null);
  void portrait?.show(url);
}

/**
 * Shows a player's business card behind a row of a ranking. Returns false, and hides the sprite, if
 * the player has no special card, or one that this release doesn't know.
 */
export function showCardBehindRow(sprite: Sprite, id: string): boolean {
  const { granted }: Catalog = decorations.businessCardId;
  const hasCard = granted.includes(id);
  sprite.node.active = hasCard;
  if (hasCard) void showDecoration(sprite, id, 'wide_cards');
  return hasCard;
}

/** Id of the decoration that each sprite should show, even if its picture is still loading. */
const wanted = new WeakMap<Sprite, string>();

/**
 * Changes the picture immediately if its atlas has loaded. Even a short wait would be visible: lists
 * reuse their rows, so a row would show the previous player's picture for a frame.
 */
async function showDecoration(sprite: Sprite, id: string, atlas?: DecorationAtlas): Promise<void> {
  wanted.set(sprite, id);
  const asked = clock.drawSteps;
  const pictures = Entry.require(DecorateController);
  const frame =
    pictures.findLoadedSprite(id, atlas) ?? (await pictures.loadDecorateSprite(id, atlas));
  if (frame && sprite.isValid && wanted.get(sprite) === id)
    setFrameAndFadeInIfLate(sprite, frame, asked);
}
