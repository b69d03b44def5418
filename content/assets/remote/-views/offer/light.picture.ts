export { offerLight } from '../../../../art/offer-scene';
