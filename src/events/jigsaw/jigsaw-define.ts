export type PieceNumber = number;

/** The number of the wild piece, which fits everywhere. */
export const OMNIPOTENT_JIGSAW_IDX = 0;
/** Id of the row in the props table with the rewards for a finished picture. */
export const JigsawRewardPropsId = '232101';

export const BOX_CHAIN = '20057';
export const BOX_ITEM = '10331';

/**
 * The number of pictures, which take turns. Each has one atlas with small pieces, and one with
 * large ones.
 */
export const PICTURES = 4;
export const smallPiecesPath = (picture: number): string =>
  `remote/-jigsaw/jigsawnum/pieces_${picture}`;
export const largePiecesPath = (picture: number): string =>
  `remote/-jigsaw/mainview/pieces_${picture}`;

export enum GiveViewType {
  GiveView,
  ReceiveView,
}

export enum ActivityTriggerType {
  MainClick,
  BoardClick,
}
