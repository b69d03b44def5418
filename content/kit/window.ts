import type { NodeData, PropValue } from '../../src/engine/assets/format';
import type { RoleName } from '../art/palette';
import { type ButtonPlace, button, closeButton } from './button';
import { full, node, type Place, ref } from './node';
import { icon, plate, sprite } from './picture';
import { label, sentence, type Words } from './text';

/**
 * The sheet of a window, with a white rim round a cream area. The cream area begins 12 inside the
 * edges, and 22 above the lower edge.
 */
export const panel = (name: string, place: Place, ...children: NodeData[]): NodeData =>
  plate(name, 'window/panel', place, ...children);

/** A field that looks sunk into a window or a page. */
export const sunkenPanel = (name: string, place: Place, ...children: NodeData[]): NodeData =>
  plate(name, 'window/well', place, ...children);

export interface RibbonPlace extends Place, Words {
  readonly role?: RoleName;
  readonly width?: 240 | 320 | 400;
  readonly labelName?: string;
}

/** The title of a window on its awning. */
export function titleRibbon(name: string, options: RibbonPlace = {}): NodeData {
  const { role = 'rose', width = 320, labelName = 'title', text, string, key, ...place } = options;
  const words = { text, string, key, size: 44, look: role, y: 4, width: width - 40 };
  return sprite(name, `ribbon/${role}-${width}`, place, label(labelName, words));
}

export interface WindowOptions {
  readonly title?: string;
  /** Use this in place of `title` if code later changes the title by setting another text key. */
  readonly titleKey?: string;
  readonly titleWidth?: RibbonPlace['width'];
  readonly role?: RoleName;
  /** 640 for small windows, 690 for all others. */
  readonly width?: 640 | 690;
  readonly height: number;
  /**
   * Whether there is a close button; true if omitted. Set it to false only if the player must
   * choose.
   */
  readonly close?: boolean;
  /** Further settings of `ViewOptions`. */
  readonly view?: Readonly<Record<string, PropValue>>;
}

/** A view with one sheet in its middle. The children are placed on the sheet. */
export function window(name: string, options: WindowOptions, ...children: NodeData[]): NodeData {
  const { title, titleKey, titleWidth, role, width = 640, height, close = true, view } = options;
  const words = { text: title, key: titleKey };
  const hasTitle = (title ?? titleKey) !== undefined;
  return node(
    name,
    {
      pin: full,
      components: [['ViewOptions', { viewAnimationNode: ref(`${name}/panel`), ...view }]],
    },
    panel(
      'panel',
      // Stops touches that miss the buttons, because they aren't meant for anything behind the
      // window.
      { width, height, components: [['TouchBlocker']] },
      ...children,
      ...(hasTitle
        ? [titleRibbon('ribbon', { ...words, role, width: titleWidth, y: height / 2 - 4 })]
        : []),
      ...(close ? [closeButton({ x: width / 2 - 14, y: height / 2 - 14 })] : []),
    ),
  );
}

export interface QuestionOptions extends Omit<WindowOptions, 'height'> {
  readonly height?: number;
  /** Name of the icon on the disc above the question. */
  readonly icon: string;
  readonly question: Words;
  /** A second sentence in a softer colour. */
  readonly note?: Words;
  readonly buttons: readonly (ButtonPlace & { readonly name: string })[];
}

/** A window that asks one question, with one or two buttons. */
export function questionWindow(name: string, options: QuestionOptions): NodeData {
  const { icon: picture, question: asked, note, buttons, height = 540, ...rest } = options;
  const foot = -height / 2 + 84;
  const step = 272;
  return window(
    name,
    { height, ...rest },
    iconOnDisc('halo', picture, { y: height / 2 - 164 }),
    label('message', { ...asked, size: 33, lines: 2, width: 540, y: foot + 142 }),
    ...(note ? [sentence('note', { ...note, look: 'soft', width: 540, y: foot + 84 })] : []),
    ...buttons.map(({ name: buttonName, ...place }, index) =>
      button(buttonName, { x: (index - (buttons.length - 1) / 2) * step, y: foot, ...place }),
    ),
  );
}

/** An icon on a disc with a pale ring, which shows what a window is about. */
export const iconOnDisc = (name: string, picture: string, place: Place = {}): NodeData =>
  sprite(
    name,
    'disc',
    { color: '#F9E6CC', width: 184, height: 184, ...place },
    sprite('disc', 'disc', { color: '#FFF8E8' }, icon('icon', picture, 108)),
  );
