/*
 * Puts the node tree into the index unchanged, without files.
 */
import type { NodeData } from '../../../src/engine/assets/format';
import type { Maker } from './made';

export const make: Maker<NodeData> = (root) => ({ data: root });
