// Release builds leave this file out, with all that only it needs.
import { TestBox } from '../ui/developer/test-box';
import '../rooms/room-test-actions';

export const openTestTools = (): Promise<void> => TestBox.open();
