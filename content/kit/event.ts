import type { NodeData } from '../../src/engine/assets/format';
import { backdropSize } from '../art/event-scene';
import { offerSceneSize } from '../art/offer-scene';
import type { RoleName } from '../art/palette';
import { button, pressable } from './button';
import { confetti } from './celebration';
import { node } from './node';
import { countdown, goodsRow, sceneY } from './offer-window';
import { card } from './parts';
import { icon, plate, sprite } from './picture';
import { label, sentence } from './text';
import { window } from './window';

/** What makes an event's windows its own. */
export interface EventLook {
  readonly role: RoleName;
  /** The asset path of a picture that was drawn with `eventScene`. */
  readonly scene: string;
  /** Who and what is in the scene, from its middle: a `animatedNpc`, and each `prop`, which floats. */
  readonly cast: readonly NodeData[];
}

/** From the top of a window to where its own parts may begin. */
export const EVENT_HEAD = 388;
/** Of this, the room of the countdown. */
const CLOCK = 50;

interface EventHead {
  readonly title: string;
  readonly height: number;
  readonly close?: boolean;
  readonly hasClock?: boolean;
  /** It tells how the event is played, which may be open below. */
  readonly isRule?: boolean;
}

/** A wide window with the event's scene and countdown at its head, for an `EventView`. */
export const eventWindow = (
  name: string,
  { role, scene, cast }: EventLook,
  { title, height, close, hasClock = true, isRule }: EventHead,
  ...children: NodeData[]
): NodeData =>
  window(
    name,
    {
      ...{ title, titleWidth: 400, role, width: 690, height, close },
      view: { destroyWhenClose: true, ...(isRule && { baresWindowBelow: true }) },
    },
    sprite(
      'scene',
      scene,
      { y: sceneY(height) },
      ...cast,
      sprite('clouds', 'remote/-views/offer/clouds', { y: 32 - offerSceneSize.height / 2 }),
    ),
    ...(hasClock ? [countdown('time', { y: height / 2 - 346 })] : []),
    ...children,
  );

const okButton = (text: string, height: number): NodeData =>
  button('ok_btn', { text, labelName: 'ok_label', height: 104, y: 96 - height / 2 });

/** Its picture (an icon's name, a frame, or a node), and the keys of its heading and its sentence. */
export type RuleStep = readonly [picture: string | NodeData, heading: string, note: string];

const STEP = 140;

function ruleCard([picture, heading, note]: RuleStep, index: number): NodeData {
  const words = { align: 'left', x: 60, width: 470 } as const;
  return card(
    'step',
    { y: -STEP * (index + 0.5), width: 626, height: STEP - 12 },
    node(
      'picture',
      { x: -244, y: 4 },
      typeof picture === 'string' ? icon('icon', picture, 88) : picture,
    ),
    label('heading', { ...words, text: heading, size: 31, y: 34 }),
    sentence('note', { ...words, text: note, look: 'soft', lines: 2, y: -17, height: 66 }),
  );
}

/** How the event is played, in up to four steps. */
export function ruleWindow(
  name: string,
  look: EventLook,
  options: { title: string; steps: readonly RuleStep[]; button?: string },
): NodeData {
  const { title, steps, button: text = 'event_go' } = options;
  const height = EVENT_HEAD + steps.length * STEP + 168;
  return eventWindow(
    name,
    look,
    { title, height, isRule: true },
    node('cards', { y: height / 2 - EVENT_HEAD }, ...steps.map(ruleCard)),
    okButton(text, height),
  );
}

export interface PosterOptions {
  /** Text keys. Code may write the labels "message" and "note" instead. */
  readonly title: string;
  readonly message?: string;
  readonly note?: string;
  readonly button?: string;
  /** With a well for the rewards that its controller names. */
  readonly hasRewards?: boolean;
  /** False where it tells of a run's end while the next one may be open. */
  readonly hasClock?: boolean;
}

/** The start or the end of a run. */
export function posterWindow(name: string, look: EventLook, options: PosterOptions): NodeData {
  const { title, message, note, button: text = 'event_go', hasRewards, hasClock = true } = options;
  const head = EVENT_HEAD - (hasClock ? 0 : CLOCK);
  const height = head + (hasRewards ? 530 : 340);
  const top = height / 2 - head;
  const rewards = [
    plate('goods_well', 'window/well', { y: top - 258, width: 634, height: 176 }),
    // What a whole run has left can be of many kinds.
    goodsRow({ y: top - 256, width: 610, height: 160, count: 14 }),
  ];
  return eventWindow(
    name,
    look,
    { title, height, hasClock },
    label('message', { text: message, size: 38, y: top - 40, width: 600 }),
    sentence('note', { text: note, size: 27, look: 'soft', lines: 2, y: top - 112, width: 580 }),
    ...(hasRewards ? rewards : []),
    okButton(text, height),
    confetti('confetti', 24, { y: top + 120 }),
  );
}

const PACK = 196;

/** The parts of a `GiftBoxItem`. */
const packCard = (index: number): NodeData =>
  card(
    `pack_${index}`,
    { y: -PACK * (index + 0.5), width: 634, height: PACK - 14 },
    plate('goods_well', 'window/well', { x: -102, y: 4, width: 404, height: 146 }),
    goodsRow({ x: -102, y: 6, width: 388, size: 112, count: 4 }),
    label('org_price', { size: 22, look: 'soft', x: 208, y: 62, width: 190 }),
    button('buy_btn', { role: 'honey', width: 186, x: 208, labelName: 'price', string: '￥6' }),
    plate(
      'buied_btn',
      'button/mute-88',
      pressable({ x: 208, width: 186, height: 88, active: false }),
      label('buied_label', { text: 'offer_over', size: 36, look: 'mute', y: 4, width: 160 }),
    ),
    label('buy_count', { size: 22, look: 'soft', x: 208, y: -62, width: 190 }),
    sprite(
      'dis_node',
      'round/rose',
      { x: -292, y: 66, angle: 12, width: 72, height: 72 },
      label('dis_label', { size: 26, look: 'rose', y: 3, width: 60 }),
    ),
    // Only for packs that are renewed by time: an event's end with it, as the window's countdown says.
    plate(
      'count_down_bg',
      'pill/white',
      { active: false, x: -102, y: -76, width: 220, height: 36 },
      label('count_down', { size: 22, look: 'soft', width: 200 }),
    ),
  );

/** The event's three gift packs. Those that are always on offer have a note in place of the time. */
export function packWindow(
  name: string,
  look: EventLook,
  { title, note }: { readonly title: string; readonly note?: string },
): NodeData {
  const height = EVENT_HEAD + 3 * PACK + 36;
  return eventWindow(
    name,
    look,
    { title, height, hasClock: !note },
    ...(note ? [label('note', { text: note, size: 27, y: height / 2 - 346, width: 580 })] : []),
    node('cards', { y: height / 2 - EVENT_HEAD }, ...[0, 1, 2].map(packCard)),
  );
}

/** All of `remote/-theme/-boardbg/{name}-5.folder.ts`, from the shapes of its backdrop. */
export const boardTheme = (name: string, ...parts: readonly string[]) => ({
  'backdrop.picture': { ...backdropSize, svg: parts.join('') },
  'theme.prefab': sprite('theme', `remote/-theme/-boardbg/${name}-5/backdrop`, {
    ...backdropSize,
    components: [['Backdrop']],
  }),
});
