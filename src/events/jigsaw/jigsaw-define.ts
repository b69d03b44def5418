/** The number of the piece that fits everywhere. */
export const OMNIPOTENT_JIGSAW_IDX = 0;
/** The props row that a finished picture pays. */
export const JigsawRewardPropsId = '232101';

export const BOX_CHAIN = '20057';
export const BOX_ITEM = '10331';

/** So many pictures take turns. Each has an atlas of its pieces in both sizes. */
export const PICTURES = 4;
export const smallPieces = (picture: number): string =>
  `remote/-jigsaw/jigsawnum/pieces_${picture}`;
export const largePieces = (picture: number): string => `remote/-jigsaw/mainview/pieces_${picture}`;

export enum GiveViewType {
  GiveView,
  ReceiveView,
}

export enum ActivityTriggerType {
  MainClick,
  BoardClick,
}
