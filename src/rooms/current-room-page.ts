/*
 * Looks up the room page by module in the table of tab pages. Only Main and Cup are accepted, so
 * callers must expect null while another module is on the screen.
 */
import { GameModule } from '../core/game-enum';
import { feature } from '../ui/tabs/feature';
import { pages } from '../ui/tabs/pages';
import { TabStage } from '../ui/tabs/tab-stage';
import type { BaseRoomViewController } from './base-room-view-controller';
import { RoomInfoProvider } from './model/room-info-provider';

/** The page with the room of the module on the screen. */
export function currentRoomPage(): BaseRoomViewController | null {
  const module = RoomInfoProvider.currentGameModule;
  if (module !== GameModule.Main && module !== GameModule.Cup) return null;
  return feature<BaseRoomViewController>(pages[module][TabStage.Room]);
}
