import { type Feature, featuresThenScreens } from '../../src/core/define-feature';
import { Entry } from '../../src/core/entry';
import {
  Button,
  fonts,
  Label,
  type Node,
  PageView,
  type Rect,
  RemoteSprite,
  rectContains,
  registeredName,
  ScrollView,
  Sprite,
  stage,
  Toggle,
} from '../../src/engine';
import { EventViewController } from '../../src/events/common/event-view-controller';
import { type AnyViewController, BaseViewController } from '../../src/ui';
import type { Inspection } from './shot';
import { visibleNodes } from './visible';

/**
 * Matches text that players must never see: a text key, a placeholder that wasn't filled in, markup
 * that wasn't interpreted, or a missing value.
 */
const RAW =
  /\b[a-z][a-z\d]*(_[a-z\d]+)+\b|&\d|<\/?(b|br|color|size|img)\b|undefined|null|NaN|\[object/;
/** Font size in design units. It corresponds to 7 points on the smallest phone. */
const SMALLEST_TEXT = 16;
/**
 * Design units by which a node may stick out, because its box is slightly larger than what it
 * shows.
 */
const TOLERANCE = 4;
/** Nodes that their views deliberately move over the edge of the screen. */
const SLIDING = new Set(['chapter_item', 'bank_floating_window', 'top_layout']);
/** Buttons that need no handler, because the host lays a button of its own over them. */
const HOST_BUTTONS = new Set(['club_btn', 'wx_club']);

/**
 * The checks for each visible node. If the node has the fault, a check returns a text with details,
 * which may be empty.
 */
const checks: Readonly<Record<string, (node: Node) => string | false | null>> = {
  'raw text': ofText((label) => RAW.test(shownText(label))),
  'missing glyph': ofText(({ lines }) =>
    lines.some(({ runs }) =>
      runs.some(({ text, style }) =>
        [...text].some(
          (character) => character.trim() && !fonts.hasCharacter(style.fontFamily, character),
        ),
      ),
    ),
  ),
  'cut text': ofText((label) => !label.showsWholeText),
  'tiny text': ofText((label) => sizeOf(label) < SMALLEST_TEXT),
  'text wider than its plate': ofText(overhangsPlate),
  'text off the screen': ofText((label) => leavesScreen(label.node, textBounds(label))),
  'button off the screen': (node) =>
    isOn(node.getComponent(Button)) &&
    !isBackdrop(node) &&
    leavesScreen(node, node.worldBounds) &&
    '',
  'button without a handler': (node) =>
    !HOST_BUTTONS.has(node.name) && doesNothing(node.getComponent(Button)) && '',
  'sprite without a frame': (node) => leavesGap(node) && '',
};

/** Returns the windows that the screen shows now, and the faults on it. */
export function inspectScreen(features: readonly Feature[]): Inspection {
  const nodes = [...visibleNodes(stage.root)];
  const views = new Map<Node, string>();
  for (const type of viewControllersOf(features)) {
    const view = Entry.getController(type)?.view;
    if (view?.isValid()) views.set(view.node, windowNameOf(type));
  }
  const placeOf = (node: Node): string =>
    views.has(node) || !node.parent ? node.name : `${placeOf(node.parent)}/${node.name}`;
  const faults = nodes.flatMap((node) =>
    Object.entries(checks).flatMap(([kind, check]) => {
      const detail = check(node);
      return typeof detail === 'string' ? `${kind}: ${placeOf(node)} ${detail}`.trim() : [];
    }),
  );
  return { windows: nodes.flatMap((node) => views.get(node) ?? []), faults: [...new Set(faults)] };
}

export const windowNamesOf = (features: readonly Feature[]): string[] => [
  ...new Set(viewControllersOf(features).map(windowNameOf)),
];

type ControllerClass = new () => AnyViewController;

const viewControllersOf = (features: readonly Feature[]): ControllerClass[] =>
  featuresThenScreens(features)
    .flatMap(({ forLogin = [], controllers = [] }) => [...forLogin, ...controllers])
    .filter((type): type is ControllerClass => type.prototype instanceof BaseViewController);

/**
 * Returns the name of the controller's window. Controllers with the same view share one name,
 * except in live events, where each controller has a prefab of its own.
 */
function windowNameOf(type: ControllerClass): string {
  const controller: AnyViewController = Object.create(type.prototype);
  return controller instanceof EventViewController
    ? (registeredName(type) ?? '').replace('Controller', '')
    : controller.viewName;
}

function ofText(isFaulty: (label: Label) => boolean) {
  return (node: Node) => {
    const label = node.getComponent(Label);
    return label?.enabled && label.string !== '' && isFaulty(label)
      ? JSON.stringify(shownText(label))
      : null;
  };
}

const isOn = (component: { enabled: boolean } | null): boolean => component?.enabled ?? false;

/**
 * Whether players can tap the button, but nothing handles the tap. A toggle needs no handler,
 * because its state can be read later.
 */
function doesNothing(button: Button | null): boolean {
  if (!button?.enabled || !button.interactable || button instanceof Toggle) return false;
  return !button.onTouchStart && !button.onTouchEnd && !button.node.hasListener('clicked');
}

const shownText = ({ lines }: Label): string =>
  lines.flatMap(({ runs }) => runs.map(({ text }) => text)).join('');

const scaleOf = (node: Node | null): number =>
  node ? Math.abs(node.scaleY) * scaleOf(node.parent) : 1;

/** Returns the size of the label's largest letters, as they appear on the screen. */
const sizeOf = ({ lines, node }: Label): number =>
  Math.max(...lines.flatMap(({ runs }) => runs.map(({ style }) => style.fontSize))) * scaleOf(node);

/** Returns the area of the text itself, because the label's box may be far wider. */
function textBounds({ node, lines, align }: Label): Rect {
  const box = node.worldBounds;
  const width = Math.max(...lines.map((line) => line.width)) * scaleOf(node);
  const share = { left: 0, center: 0.5, right: 1 }[align];
  return { ...box, x: box.x + (box.width - width) * share, width };
}

function overhangsPlate(label: Label): boolean {
  const { parent } = label.node;
  if (parent?.getComponent(Sprite)?.type !== 'sliced') return false;
  const [plate, ink] = [parent.worldBounds, textBounds(label)];
  const overhang = Math.max(plate.x - ink.x, ink.x + ink.width - plate.x - plate.width);
  return rectContains(plate, ink.x + ink.width / 2, ink.y + ink.height / 2) && overhang > TOLERANCE;
}

/**
 * Whether a picture is missing. A sprite may stay empty while it has no URL, or if another picture
 * is drawn in its place.
 */
function leavesGap(node: Node): boolean {
  const sprite = node.getComponent(Sprite);
  if (!sprite?.enabled || sprite.frame) return false;
  if (sprite instanceof RemoteSprite && !sprite.urlPath) return false;
  const { x, y, width, height } = node.worldBounds;
  const above = node.parent?.children.slice(node.siblingIndex) ?? [];
  return !above
    .flatMap((one) => [...visibleNodes(one)])
    .some(
      (one) =>
        one.getComponent(Sprite)?.frame &&
        one.worldBounds.width >= width / 2 &&
        rectContains(one.worldBounds, x + width / 2, y + height / 2),
    );
}

/**
 * Whether the node may be off the screen, because players can scroll to it, or because its view
 * deliberately moves it over the edge.
 */
const isSliding = (node: Node | null): boolean =>
  node !== null &&
  (Boolean(node.getComponent(ScrollView) ?? node.getComponent(PageView)) ||
    SLIDING.has(node.name) ||
    isSliding(node.parent));

const isBackdrop = (node: Node): boolean => node.worldBounds.width >= stage.size.width;

function leavesScreen(node: Node, { x, y, width, height }: Rect): boolean {
  const overhang = Math.max(-x, -y, x + width - stage.size.width, y + height - stage.size.height);
  return overhang > TOLERANCE && !isSliding(node);
}
