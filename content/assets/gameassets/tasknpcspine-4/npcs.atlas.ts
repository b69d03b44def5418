export { npcPictures } from '../../../art/atlases/npcs';
