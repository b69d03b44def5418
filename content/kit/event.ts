import type { NodeData } from '../../src/engine/assets/format';
import { backdropSize } from '../art/event-scene';
import { offerSceneSize } from '../art/offer-scene';
import type { RoleName } from '../art/palette';
import { button, pressable } from './button';
import { confetti } from './celebration';
import { node } from './node';
import { countdown, goodsRow, offerSceneY } from './offer-window';
import { card } from './parts';
import { icon, plate, sprite } from './picture';
import { label, sentence } from './text';
import { window } from './window';

/** What distinguishes an event's windows from those of other events. */
export interface EventLook {
  readonly role: RoleName;
  /** Asset path of a picture that was made with `eventScene`. */
  readonly scene: string;
  /**
   * The figures in the scene: usually an `animatedNpc`, and floating things, each made with
   * `sceneProp`. Their positions are measured from the middle of the scene.
   */
  readonly cast: readonly NodeData[];
}

/**
 * Height of the scene and the countdown at the top of a window. The window's own parts begin below.
 */
export const EVENT_HEAD = 388;
/** Height of the countdown, which is part of `EVENT_HEAD`. */
const CLOCK = 50;

interface EventHead {
  readonly title: string;
  readonly height: number;
  readonly close?: boolean;
  readonly hasClock?: boolean;
  /**
   * Whether the window explains the event's rules. While it is open, the window below it shows no
   * title and no close button, because both would lie in nearly the same place as its own.
   */
  readonly isRule?: boolean;
}

/** A wide window for an `EventView`, with the event's scene and a countdown at the top. */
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
      { y: offerSceneY(height) },
      ...cast,
      sprite('clouds', 'remote/-views/offer/clouds', { y: 32 - offerSceneSize.height / 2 }),
    ),
    ...(hasClock ? [countdown('time', { y: height / 2 - 346 })] : []),
    ...children,
  );

const okButton = (text: string, height: number): NodeData =>
  button('ok_btn', { text, labelName: 'ok_label', height: 104, y: 96 - height / 2 });

/** `picture` is the name of an icon, a frame or a node. `heading` and `note` are keys of texts. */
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

/** A window that explains how the event is played, in up to four steps. */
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
  /** Keys of texts. Leave out `message` and `note` if code writes these labels. */
  readonly title: string;
  readonly message?: string;
  readonly note?: string;
  readonly button?: string;
  /**
   * Whether there is a field for rewards. The window's controller decides which rewards it shows.
   */
  readonly hasRewards?: boolean;
  /**
   * Set this to false if the window reports the end of a run: the countdown might belong to the
   * next run, which may be open already.
   */
  readonly hasClock?: boolean;
}

/** A window that announces the start or the end of a run. */
export function eventAnnouncementWindow(
  name: string,
  look: EventLook,
  options: PosterOptions,
): NodeData {
  const { title, message, note, button: text = 'event_go', hasRewards, hasClock = true } = options;
  const head = EVENT_HEAD - (hasClock ? 0 : CLOCK);
  const height = head + (hasRewards ? 530 : 340);
  const top = height / 2 - head;
  const rewards = [
    plate('goods_well', 'window/well', { y: top - 258, width: 634, height: 176 }),
    // There can be many kinds of goods, because this shows everything that is left of a whole run.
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

/** One gift pack. A `GiftBoxItem` fills its parts. */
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
    // Time until the pack can be bought again, only for packs whose limits are reset by time. The
    // packs of an event end with the event, and the window's countdown shows that.
    plate(
      'count_down_bg',
      'pill/white',
      { active: false, x: -102, y: -76, width: 220, height: 36 },
      label('count_down', { size: 22, look: 'soft', width: 200 }),
    ),
  );

/**
 * A window with the event's three gift packs. If the packs are always on offer, a note takes the
 * place of the countdown.
 */
export function eventPacksWindow(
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

/**
 * Returns all assets for `remote/-theme/-boardbg/{name}-5.folder.ts`. `parts` are the shapes of the
 * board's background.
 */
export const boardThemeAssets = (name: string, ...parts: readonly string[]) => ({
  'backdrop.picture': { ...backdropSize, svg: parts.join('') },
  'theme.prefab': sprite('theme', `remote/-theme/-boardbg/${name}-5/backdrop`, {
    ...backdropSize,
    components: [['Backdrop']],
  }),
});
