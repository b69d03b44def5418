import { limits } from '../../server/limits';
import { DAY } from '../../src/core/calendar-time';
import { pbMsg } from '../../src/protocol/messages';
import type { GameServer } from '../../tests/browser/game-server';
import { Client } from './client';

const { newRecordBytes, recordBytes, recordBytesPerDay } = limits;
const DAYS = Math.ceil((recordBytes - newRecordBytes) / recordBytesPerDay);
const step = pbMsg.UserData.encode({ playerData: { level: 2 } });

/** One who has played for so many days of the server's clock that the record may be of any size. */
export async function createGrownGuest(server: GameServer): Promise<Client> {
  const guest = await new Client(server.address).logIn();
  for (let day = 1; day <= DAYS; day++) {
    await server.setClockAhead(day * DAY * 1000);
    await guest.save(step, [1]);
  }
  return guest;
}
