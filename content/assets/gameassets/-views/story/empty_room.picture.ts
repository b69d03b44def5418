import { emptyRoom } from '../../../../art/story';

export const room = emptyRoom();
