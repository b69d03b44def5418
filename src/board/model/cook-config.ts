import { MachineType } from './item-define';

export interface TrashCookData {
  readonly trashItemId: string;
  /** Seconds that the machine needs to make the item. */
  readonly cookTime: number;
}

const trash: Readonly<Partial<Record<MachineType, TrashCookData>>> = {
  [MachineType.OVEN]: { trashItemId: '1620076', cookTime: 3 },
  [MachineType.JUICER]: { trashItemId: '1620076', cookTime: 3 },
};

/** Items that the chef board's machines make of ingredients that match no recipe. */
export const CookConfig = {
  isTrashItem: (itemId: string): boolean =>
    Object.values(trash).some(({ trashItemId }) => trashItemId === itemId),
  getTrashCookData: (machine: MachineType): TrashCookData | undefined => trash[machine],
};
