export { offerClouds } from '../../../../art/offer-scene';
