/*
 * Builds the order card that the strip holds as `task_bottom`.
 */
import { orderCard } from '../../../../kit';

export const taskBottom = orderCard('task_bottom');
