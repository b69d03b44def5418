/*
 * Gives each listed cup its colour role, trophy and room, keyed by cup id.
 */
import { CupId } from '../../src/events/cup/cup-define';
import type { RoleName } from './palette';
import type { Picture } from './picture';
import { beachHut } from './rooms/beach-hut';
import type { RoomArt } from './rooms/room-art';
import { snowCabin } from './rooms/snow-cabin';
import { tones } from './rooms/soft';
import { crystal, gold, trophy } from './trophy';

export interface CupLook {
  readonly role: RoleName;
  readonly trophy: Picture;
  readonly room: RoomArt;
}

/**
 * The key type is plain `string`, so the compiler doesn't notice a cup without an entry. Looking
 * one up gives undefined, and a new cup therefore needs its look here.
 */
export const cupLooks: Readonly<Record<string, CupLook>> = {
  [CupId.SUMMER]: { role: 'sky', trophy: trophy(gold, tones.sky, 'palm-tree'), room: beachHut },
  [CupId.WINTER]: {
    role: 'grape',
    trophy: trophy(crystal, tones.grape, 'snowflake'),
    room: snowCabin,
  },
};
