/*
 * Assigns a picture to each decoration in the catalogue: avatars, frames and business cards. Other
 * prefabs refer to these pictures by id, as in `decorations#180101`, so a changed key breaks those
 * paths.
 */
import type { decorations } from '../../../../../src/player/decoration-catalog';
import { avatar, avatarFrame, businessCard } from '../../../../art/decorations';
import type { Picture } from '../../../../art/picture';

/**
 * Collects the ids of every kind, both free and granted. The Record below needs exactly one
 * picture for each, so a new id in the catalogue fails type checking until its picture is added
 * here.
 */
type Id = (typeof decorations)[keyof typeof decorations]['free' | 'granted'][number];

/** Pictures by the id of the decoration. The avatars are animals that don't appear as NPCs. */
export const decorationPictures: Readonly<Record<Id, Picture>> = {
  180101: avatar('panda', '#FFF0CF'),
  180102: avatar('dog-face', '#DDF1FF'),
  180103: avatar('hamster', '#DDF7EA'),
  180104: avatar('tiger-face', '#EFE6FF'),
  180105: avatar('pig-face', '#DDF7EA'),
  180106: avatar('monkey-face', '#FFE3E9'),
  180107: avatar('cow-face', '#FFF0CF'),
  180108: avatar('mouse-face', '#DDF1FF'),

  180200: avatarFrame(),
  180201: avatarFrame('rose', 'cherry-blossom'),
  180202: avatarFrame('jade', 'four-leaf-clover'),
  180203: avatarFrame('grape', 'crescent-moon'),
  180204: avatarFrame('honey', 'glowing-star'),

  180300: businessCard(),
  180301: businessCard('rose', 'cherry-blossom'),
  180302: businessCard('sky', 'spiral-shell'),
  180303: businessCard('grape', 'crescent-moon'),
  180304: businessCard('honey', 'maple-leaf'),
};
