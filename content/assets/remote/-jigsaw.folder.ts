/*
 * Defines the jigsaw event's assets as one map from path to content: two atlases for each jigsaw
 * picture, the entrance, the board, the give window, the records and the rule and pack windows. A
 * point number ties them together. It names the frame in an atlas, the slot on the board, the
 * piece above it and the tile in the tray, and 0 stands for the wild piece. Many sprites are left
 * blank, because the picture in play is chosen only while the game runs.
 */
import { largePiecesPath, smallPiecesPath } from '../../../src/events/jigsaw/jigsaw-define';
import { itemPicture } from '../../art/items';
import {
  columnAndRow,
  emptyFrame,
  jigsawScene,
  PICTURE_SIZE,
  PIECE_SIZE,
  pieceNumbers,
  piecePicture,
  wholePicture,
  wildPiece,
} from '../../art/jigsaw';
import { jigsawPictures } from '../../art/jigsaw-pictures';
import type { Picture } from '../../art/picture';
import {
  animatedNpc,
  button,
  card,
  confetti,
  countdown,
  type EventLook,
  entranceCard,
  eventPacksWindow,
  goodsRow,
  icon,
  label,
  list,
  node,
  pressable,
  roundButton,
  ruleWindow,
  sceneProp,
  sentence,
  smallButton,
  sprite,
  sunkenPanel,
  tabs,
  textPill,
  window,
} from '../../kit';
import { type Place, withComponent } from '../../kit/node';

const role = 'sky';
/**
 * Side of the pieces in the small atlases. The wild piece is drawn at the same size, so it matches
 * the others in the tray.
 */
const SMALL = 132;
const view = { destroyWhenClose: true };

/**
 * Takes the piece from the first picture's small atlas. Point 0 works too, because that atlas also
 * has the wild piece.
 */
const small = (point: number) => `${smallPiecesPath(0)}#puzzle_${point}`;
/**
 * Cuts a picture into frames named "puzzle_" and the point. Small and large atlases use the same
 * names, so code can switch between them by path alone.
 */
const framesOf = (from: Picture, size?: number) =>
  Object.fromEntries(
    pieceNumbers.map((point) => [`puzzle_${point}`, piecePicture(from, point, size)]),
  );
/**
 * Turns a full asset path into a key of the exported map: "remote/-jigsaw/a/b" becomes
 * "a/b.atlas".
 */
const atlasAt = (path: string) => `${path.replace('remote/-jigsaw/', '')}.atlas`;

/** A sprite without a picture. Code sets a piece of the current jigsaw picture. */
const blank = (name: string, place: Place) => node(name, withComponent(place, 'Sprite', {}));
const square = (side: number) => ({ width: side, height: side });

/**
 * Puts the middle cell of the 3 by 3 grid at the origin. Rows count downwards while y grows
 * upwards, so row is subtracted: column 0 and row 0 with a side of 36 give x -36 and y 36.
 */
function placeOf(point: number, side = PIECE_SIZE) {
  const { column, row } = columnAndRow(point);
  return { x: (column - 1) * side, y: (1 - row) * side };
}

/**
 * The scene borrows pieces 8 and 3 and the wild piece from the first picture, so it depends on
 * that picture's small atlas.
 */
const look: EventLook = {
  role,
  scene: 'remote/-jigsaw/window/scene',
  cast: [
    animatedNpc('painter', 'npc8', { y: -150, scale: 1.2 }),
    sceneProp('artist-palette', 84, 84, -86, -14),
    sceneProp(small(8), 140, -170, -34, 12),
    sceneProp(small(3), 116, 214, -20, -16),
    sceneProp(small(0), 84, -252, 44, -10),
  ],
};

/**
 * An empty slot that shows its number. The node name is the point, and the piece with the same
 * name lies at the same position in "pieces".
 */
const place = (point: number) =>
  node(
    String(point),
    pressable({ ...placeOf(point), width: PIECE_SIZE, height: PIECE_SIZE }),
    label('icon', { string: String(point), size: 56, look: 'soft', opacity: 190 }),
  );

/**
 * A piece that the player holds. The wild piece, which fits everywhere, is the last in the tray.
 */
const trayTile = (point: number, index: number) =>
  card(
    String(point),
    pressable({ x: ((index % 5) - 2) * 124, y: index < 5 ? 60 : -58, width: 116, height: 112 }),
    card('lit', { tint: 'mint', width: 124, height: 120, active: false }),
    blank('icon', { ...square(112), y: 4 }),
    ...(point
      ? [label('number', { string: String(point), size: 24, look: role, x: -42, y: 38 })]
      : []),
    label('count', { string: '×1', size: 27, look: 'number', x: 28, y: -32, width: 64 }),
    icon('spare', 'love-letter', 40, { x: 42, y: 40, angle: -12, active: false }),
  );

/**
 * The frame, slots, pieces, finished picture and confetti all use this height. If one of them had
 * its own value, the pieces would no longer lie on their slots.
 */
const PICTURE_Y = 172;

/**
 * The order of the children matters. Pieces come after the slots, so they cover the slot numbers,
 * and the finished picture comes after the pieces, so it hides the seams once it is made active.
 * The tray gets 0 as its last entry; as 0 is falsy, that tile has no number label. Tiles fill rows
 * of five, so index 0 is at x -248, y 60 and index 5 starts the second row at y -58.
 */
const jigsawView = window(
  'jigsaw_view',
  { title: 'jigsaw_title', titleWidth: 400, role, width: 690, height: 1190, view },
  sprite(
    'frame',
    'remote/-jigsaw/mainview/frame',
    { y: PICTURE_Y },
    node('shade', { opacity: 48 }, blank('ghost', square(PICTURE_SIZE))),
  ),
  node('places', { y: PICTURE_Y }, ...pieceNumbers.map(place)),
  label('hint', { key: 'jigsaw_hint_collect', size: 28, y: -164, width: 620 }),
  sunkenPanel('tray', { y: -320, width: 644, height: 252 }, ...[...pieceNumbers, 0].map(trayTile)),
  animatedNpc('painter', 'npc8', { x: -262, y: -564, scale: 0.62 }),
  label('prize', { text: 'jigsaw_prize', size: 28, lines: 2, x: -122, y: -508, width: 150 }),
  goodsRow({ x: 134, y: -508, width: 350, size: 104, count: 3 }),
  node(
    'pieces',
    { y: PICTURE_Y },
    ...pieceNumbers.map((point) => blank(String(point), placeOf(point))),
  ),
  blank('finished', { ...square(PICTURE_SIZE), y: PICTURE_Y, active: false }),
  countdown('time', { y: 508 }),
  smallButton('rule_btn', 'help', { x: -284, y: 520 }),
  roundButton('record_btn', 'love-letter', { x: 236, y: 518, size: 72 }),
  confetti('confetti', 28, { y: PICTURE_Y }),
);

/**
 * The give and claim buttons have the same place and height, so only one of them should be active.
 */
const action = { height: 104, y: -284 } as const;

/**
 * All pieces lie on top of one another in "piece", named by point. Code has to leave just the
 * wanted one visible.
 */
const giveView = window(
  'give_jigsaw_view',
  { titleKey: 'jigsaw_give_title', titleWidth: 400, role, height: 770, view },
  sprite('glow', 'glow', { y: 130, width: 520, height: 460, color: '#FFD97A' }),
  node('piece', { y: 130 }, ...pieceNumbers.map((point) => blank(String(point), { scale: 1.35 }))),
  label('message', { size: 36, y: -90, width: 560 }),
  sentence('note', { key: 'jigsaw_give_note', look: 'soft', lines: 2, y: -166, width: 560 }),
  button('give_btn', {
    ...action,
    text: 'jigsaw_give',
    icon: 'love-letter',
    deliberate: true,
    width: 360,
  }),
  button('claim_btn', { ...action, text: 'jigsaw_receive' }),
);

/**
 * With the anchor at the left end, each text starts at x -170 whatever its width. A field written
 * after the spread replaces the shared one, as the player label does with its width.
 */
const words = { align: 'left', anchorX: 0, x: -170, width: 290 } as const;

/**
 * The done pill and the share button have the same centre, so a row should show one or the other.
 * The list finds this prefab by its path, which has to stay in step with its key in the exported
 * map.
 */
const recordRow = card(
  'jigsaw_record_row',
  { width: 620, height: 140 },
  blank('icon', { ...square(128), x: -240, y: 3 }),
  label('piece_name', { ...words, size: 32, y: 26 }),
  label('player', { ...words, size: 25, look: 'soft', y: -20, width: 308 }),
  textPill('done', { role: 'jade', text: 'jigsaw_record_done', x: 212, width: 120 }),
  button('share_btn', { role, text: 'jigsaw_record_share', height: 74, x: 212, width: 160 }),
);

/**
 * The list and the empty message lie over the same well, so code has to show one of them. The list
 * is 24 lower than the well, which leaves a border of 12 above and below.
 */
const recordView = window(
  'jigsaw_record_view',
  { title: 'jigsaw_record_title', role, width: 690, height: 940, view },
  tabs(
    'tabs',
    { width: 620, y: 360 },
    { name: 'given', text: 'jigsaw_record_given' },
    { name: 'taken', text: 'jigsaw_record_taken' },
  ),
  sunkenPanel('well', { width: 644, height: 740, y: -62 }),
  list('list', 'remote/-jigsaw/record/jigsaw_record_row', { width: 640, height: 716, y: -62 }),
  node(
    'empty',
    {},
    icon('letter', 'love-letter', 150, { y: 60 }),
    sentence('empty_note', {
      key: 'jigsaw_record_none',
      size: 28,
      look: 'soft',
      y: -60,
      width: 580,
    }),
    button('retry_btn', { role, text: 'jigsaw_record_retry', y: -170 }),
  ),
);

/**
 * Cell size of the small easel. The wood is 3 * 36 + 12 = 120 wide and the paper 108, so a rim of
 * 6 shows on each side.
 */
const MINI = 36;

/**
 * Pieces are 54 wide on a grid of 36, so neighbours overlap by 18. This leaves room for the parts
 * of a piece that reach out of its cell.
 */
const miniature = node(
  'easel',
  { y: 28, scale: 0.85 },
  sprite('wood', 'plain', { width: 3 * MINI + 12, height: 3 * MINI + 12, color: '#DB9A5B' }),
  sprite('paper', 'plain', { width: 3 * MINI, height: 3 * MINI, color: '#FFF6E6' }),
  node(
    'miniature',
    {},
    ...pieceNumbers.map((point) =>
      blank(String(point), { ...square(1.5 * MINI), ...placeOf(point, MINI) }),
    ),
  ),
  icon('sign', 'remote/-jigsaw/entrance/sign', 64, { x: 62, y: -30, angle: -14 }),
);

/**
 * Each picture gives two pairs of key and frames, and flatMap removes one level of nesting, so the
 * result is a flat list of pairs for Object.fromEntries. The index goes into the path, so a new
 * order of the pictures changes which path leads to which picture.
 */
const atlases = jigsawPictures.flatMap((from, index) => [
  [
    atlasAt(smallPiecesPath(index)),
    { puzzle_0: wildPiece(SMALL), ...framesOf(from, SMALL) },
  ] as const,
  [atlasAt(largePiecesPath(index)), { whole: wholePicture(from), ...framesOf(from) }] as const,
]);

/**
 * The atlases are spread first, so a fixed key below would replace an atlas with the same key.
 */
export const jigsaw = {
  ...Object.fromEntries(atlases),
  'entrance/sign.picture': wildPiece(64),
  'entrance/prefab/jigsaw_entrance.prefab': entranceCard('jigsaw_entrance', {
    role,
    token: 'puzzle-piece',
    figure: [miniature],
  }),

  'mainview/frame.picture': emptyFrame,
  'mainview/jigsaw_view.prefab': jigsawView,
  'mainview/give_jigsaw_view.prefab': giveView,

  'record/jigsaw_record_row.prefab': recordRow,
  'record/jigsaw_record_view.prefab': recordView,

  'window/scene.picture': jigsawScene,
  'window/whole.picture': wholePicture(jigsawPictures[0] as Picture, 108),
  'window/box.picture': itemPicture('jigsaw:box'),
  'window/jigsaw_rule_view.prefab': ruleWindow('jigsaw_rule_view', look, {
    title: 'jigsaw_title',
    button: 'pass_understood',
    steps: [
      ['remote/-jigsaw/window/box', 'jigsaw_rule_1', 'jigsaw_rule_note_1'],
      ['remote/-jigsaw/window/whole', 'jigsaw_rule_2', 'jigsaw_rule_note_2'],
      ['puzzle-piece', 'jigsaw_rule_3', 'jigsaw_rule_note_3'],
    ],
  }),
  'window/activity_package_view.prefab': eventPacksWindow('activity_package_view', look, {
    title: 'jigsaw_pack_title',
  }),
};
