/*
 * Builds switches, tick boxes and text fields as a node with a component that refers to the node's
 * own children. The references are paths that start with the control's name, so a child can't be
 * renamed without its path.
 */
import type { NodeData } from '../../src/engine/assets/format';
import { node, type Place, ref, withComponent } from './node';
import { plate, sprite } from './picture';
import { sentence, type Words } from './text';

/**
 * If `checked` is left out, the knob of a switch starts on the left, as for false.
 */
interface Switched extends Place {
  readonly checked?: boolean;
}

/** A switch that is on or off, for settings. */
export const toggle = (name: string, { checked, ...place }: Switched = {}): NodeData =>
  node(
    name,
    withComponent({ width: 96, height: 88, ...place }, 'Toggle', {
      checkMark: ref(`${name}/on`),
      knob: ref(`${name}/knob`),
      checked,
    }),
    sprite('off', 'toggle/off'),
    sprite('on', 'toggle/on'),
    sprite('knob', 'toggle/knob', { x: checked ? 22 : -22 }),
  );

/** A box to tick, for example to give consent. */
export const checkBox = (name: string, { checked, ...place }: Switched = {}): NodeData =>
  node(
    name,
    withComponent({ width: 60, height: 60, ...place }, 'Toggle', marks(name, checked)),
    sprite('off', 'check/off'),
    sprite('on', 'check/on'),
  );

/**
 * `checkBox` can use this constant from above because it reads it only when it is called. A call
 * at the top level before this line would throw.
 */
const marks = (name: string, checked?: boolean) => ({
  checkMark: ref(`${name}/on`),
  emptyMark: ref(`${name}/off`),
  checked,
});

export interface FieldPlace extends Place {
  readonly width: number;
  readonly hint?: Words;
  readonly maxLength?: number;
}

/** An input field for one line of text. */
export const textField = (name: string, { hint, maxLength, ...place }: FieldPlace): NodeData => {
  // Leaves 24 free on each side: a field 360 wide has 312 for its text. This is why `FieldPlace`
  // requires a width.
  const writing = { size: 27, align: 'left', width: place.width - 48 } as const;
  // `hint` may replace the size or alignment in `writing`, but not the soft look, which is set
  // last.
  return plate(
    name,
    'field',
    withComponent({ height: 72, ...place }, 'EditBox', {
      maxLength,
      label: ref(`${name}/text`, 'Label'),
      placeholder: ref(`${name}/hint`),
    }),
    sentence('text', { ...writing, string: '' }),
    sentence('hint', { ...writing, ...hint, look: 'soft' }),
  );
};
