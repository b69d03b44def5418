/*
 * A small label that starts as "+1", for the space entrance.
 */
import { label } from '../../../../../kit';

export const flutterNum = label('flutter_num', { string: '+1', size: 36, look: 'grape' });
