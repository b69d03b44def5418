/*
 * Draws the cup pass icon from the second entry of the cup skins.
 */
import { iconPicture } from '../../../../art/icon-picture';
import { passSkins } from '../../../../art/pass-skins';
import type { Pictures } from '../../../../art/picture';

export const cupPassIcon: Pictures = { cup_pass: iconPicture(passSkins.cup[1], 48) };
