import type { NodeData } from '../../src/engine/assets/format';
import type { NpcId } from '../art/npc';
import { type RoleName, roles } from '../art/palette';
import { button } from './button';
import { greetingBanner, withRewardPrefab } from './letter';
import { row } from './list';
import { node } from './node';
import { card, textPill } from './parts';
import { icon, sprite } from './picture';
import { label } from './text';
import { sunkenPanel, window } from './window';

export interface PerkOptions {
  /** Prefix of two text keys: `{key}_title` and `{key}_host`. */
  readonly key: string;
  readonly role: RoleName;
  readonly npcs: readonly NpcId[];
  readonly prop: string;
  /**
   * The steps that the player must take. Each has the key of its text, which also names its node,
   * and an icon.
   */
  readonly steps: Readonly<Record<string, string>>;
  /**
   * Set this if the player can take the steps in any order. Each step then has a tick in place of a
   * number, and code shows the tick.
   */
  readonly ticked?: boolean;
}

const WIDTH = 622;
const GAP = 14;

/** The window of a `PerkView`: what the player must do, the rewards for it, and one button. */
export function perkWindow(name: string, options: PerkOptions): NodeData {
  const { key, role, npcs, prop, ticked } = options;
  const steps = Object.entries(options.steps);
  const width = (WIDTH - GAP * (steps.length - 1)) / steps.length;
  const corner = { x: -width / 2 + 22, y: 82 };
  const cards = steps.map(([step, picture], index) =>
    card(
      step,
      { x: (index - (steps.length - 1) / 2) * (width + GAP), width, height: 196 },
      sprite('disc', 'disc', {
        y: 26,
        width: 120,
        height: 120,
        color: roles[role].light,
        opacity: 130,
      }),
      icon('icon', picture, 84, { y: 28 }),
      label('caption', { text: step, size: 27, width: width - 20, y: -60 }),
      ticked
        ? icon('tick', 'badge/tick', 44, { ...corner, x: -corner.x, active: false })
        : textPill('number', { ...corner, role, width: 44, string: String(index + 1), scale: 1.2 }),
    ),
  );
  return withRewardPrefab(
    window(
      name,
      { title: `${key}_title`, role, width: 690, height: 860, view: { destroyWhenClose: true } },
      greetingBanner({ role, npcs, prop, text: `${key}_host`, width: WIDTH, y: 260 }),
      node('steps', { y: 26 }, ...cards),
      sunkenPanel(
        'well',
        { width: WIDTH, height: 160, y: -174 },
        label('brings', { text: 'perk_brings', size: 33, look: 'soft', x: -246 }),
        row('rewards', { width: 380 }),
      ),
      node(
        'invitation',
        { y: -330 },
        button('action_btn', {
          text: 'perk_claim',
          labelName: 'action_label',
          width: 340,
          height: 104,
        }),
      ),
    ),
  );
}
