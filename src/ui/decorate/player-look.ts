import { Entry } from '../../core/entry';
import { clock, type Label, type Sprite } from '../../engine';
import { decorations } from '../../player/decoration-catalog';
import { wornDecoration } from '../../player/decorations';
import { PlayerManager } from '../../player/player-manager';
import type { pbMsg } from '../../protocol/messages';
import { setLoadedFrame } from '../change-frame';
import { DecorateController } from './decorate-controller';
import { displayNameOf } from './player-name';
import { Portrait } from './portrait';

export interface PlayerLook {
  readonly avatar: Sprite;
  readonly frame: Sprite;
  readonly card: Sprite;
  readonly player: Label;
}

/** Shows the player's name and what they wear. */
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

/** Any player's avatar, in its frame. */
export function showFramedAvatar(avatar: Sprite, frame: Sprite, face: Face): void {
  showAvatar(avatar, face.systemAvatar, face.avatarUrl);
  void showDecoration(frame, face.avatarBox);
}

/** A profile picture of the host takes the place of the first avatar, which all wear until they choose. */
export function showAvatar(sprite: Sprite, id: string, avatarUrl: string): void {
  void showDecoration(sprite, id);
  const url = id === decorations.avatarId.free[0] ? avatarUrl : '';
  const { node } = sprite;
  const portrait = node.getComponent(Portrait) ?? (url ? node.addComponent(Portrait) : null);
  void portrait?.show(url);
}

/** What each sprite is to show. */
const wanted = new WeakMap<Sprite, string>();

/** The sprite keeps its picture until the new one is there, however long that takes. */
async function showDecoration(sprite: Sprite, id: string): Promise<void> {
  wanted.set(sprite, id);
  const asked = clock.drawnFrames;
  const frame = await Entry.require(DecorateController).loadDecorateSprite(id);
  if (frame && sprite.isValid && wanted.get(sprite) === id) setLoadedFrame(sprite, frame, asked);
}
