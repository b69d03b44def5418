import { ShopModel } from '../../config/models';
import { ShopType } from '../../player/user-shop-data-model';

const qhTypes: Readonly<Partial<Record<number, string>>> = {
  [ShopType.Coin]: '1',
  [ShopType.Diamond]: '2',
  [ShopType.Power]: '3',
};

/** The kind of a good, as the reports of the QH channel name it. */
export const getQhType = (pId: string): string =>
  qhTypes[ShopModel.getModelById(pId)?.type ?? ShopType.None] ?? '999';
