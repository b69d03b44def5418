/*
 * Makes a prefab from the shared card face at its default size.
 */
import { cardFace } from '../../../../kit/card';

export const singleCardView = cardFace('single_card_view');
