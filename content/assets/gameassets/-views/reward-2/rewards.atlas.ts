export { rewardPictures } from '../../../../art/atlases/rewards';
