/** The number of the piece that fits everywhere. */
export const OMNIPOTENT_JIGSAW_IDX = 0;
/** The props row that a finished picture pays. */
export const JigsawRewardPropsId = '232101';

export const BOX_CHAIN = '20057';
export const BOX_ITEM = '10331';

export enum GiveViewType {
  GiveView,
  ReceiveView,
}

export enum ActivityTriggerType {
  MainClick,
  BoardClick,
}
