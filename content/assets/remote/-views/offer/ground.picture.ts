export { offerGround } from '../../../../art/offer-scene';
