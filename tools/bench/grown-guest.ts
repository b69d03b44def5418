import { limits } from '../../server/limits';
import { DAY } from '../../src/core/calendar-time';
import { pbMsg } from '../../src/protocol/messages';
import type { GameServer } from '../../tests/browser/game-server';
import { Client } from './client';

const { newRecordBytes, recordBytes, recordBytesPerDay } = limits;
const DAYS = Math.ceil((recordBytes - newRecordBytes) / recordBytesPerDay);
const step = pbMsg.UserData.encode({ playerData: { level: 2 } });

/**
 * Creates a guest whose record may have the maximum size. The server lets a record grow only a
 * little each day, so its clock is moved on day by day.
 */
export async function growGuestOverDays(server: GameServer): Promise<Client> {
  const guest = await new Client(server.address).logIn();
  for (let day = 1; day <= DAYS; day++) {
    await server.setClockOffset(day * DAY * 1000);
    await guest.save(step, [1]);
  }
  return guest;
}
