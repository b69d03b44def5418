/*
 * One entrance button with size argument 96; the center button passes 124.
 */
import { entranceButton } from '../../../../../kit';

export const activityButton = entranceButton('activity_btn', 96);
