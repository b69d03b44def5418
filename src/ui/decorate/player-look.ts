import { Entry } from '../../core/entry';
import { i18nManager } from '../../core/i18n-manager';
import { Logger } from '../../core/logger';
import type { Label, Sprite } from '../../engine';
import { wornDecoration } from '../../player/decorations';
import { PlayerManager } from '../../player/player-manager';
import { DecorateController } from './decorate-controller';

export interface PlayerLook {
  readonly avatar: Sprite;
  readonly frame: Sprite;
  readonly card: Sprite;
  readonly player: Label;
}

/** Shows the player's name and what they wear. */
export function showPlayerLook({ avatar, frame, card, player }: PlayerLook): void {
  const { userData } = PlayerManager.instance;
  player.string = userData.playerData.nickName || i18nManager.getLabel('drawer_neighbour');
  void showDecoration(avatar, wornDecoration(userData, 'avatarId'));
  void showDecoration(frame, wornDecoration(userData, 'avatarBoxId'));
  void showDecoration(card, wornDecoration(userData, 'businessCardId'));
}

/** The sprite keeps its picture until the new one is there. All wait for one atlas, so in order. */
export async function showDecoration(sprite: Sprite, id: string): Promise<void> {
  try {
    const frame = await Entry.require(DecorateController).loadDecorateSprite(id);
    if (sprite.isValid) sprite.frame = frame;
  } catch (error) {
    Logger.info(`The decoration ${id} did not load: ${error}`);
  }
}
