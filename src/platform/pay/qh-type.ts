import { ShopModel } from '../../config/models';
import { ShopType } from '../../player/user-shop-data-model';

const qhTypes: Readonly<Partial<Record<number, string>>> = {
  [ShopType.Coin]: '1',
  [ShopType.Diamond]: '2',
  [ShopType.Power]: '3',
};

/** Returns the kind of a good, as a number in the reports to the QH channel. */
export const getQhType = (goodsId: string): string =>
  qhTypes[ShopModel.getModelById(goodsId)?.type ?? ShopType.None] ?? '999';
