import './node';
import { PlayerManager } from '../../../src/player/player-manager';
import { roomsDone } from '../features/rooms';
import { Session } from '../session';
import { temperamentNamed } from '../temperaments';
import { TouchDriver } from '../touch-driver';

declare global {
  interface Window {
    /** How the bot fares in this page. */
    player?: typeof state;
  }
}

const state = {
  level: 0,
  rooms: 0,
  minutes: 0,
  finding: '',
  /** The closing table; null while it plays. */
  end: null as string | null,
};
window.player = state;

const query = new URL(location.href).searchParams;
const session = new Session({
  seed: Number(query.get('seed')),
  keepsBooks: false,
  temperament: temperamentNamed(query.get('temperament') ?? 'frugal'),
  driver: TouchDriver,
});

function isOver(): boolean {
  state.level = PlayerManager.instance.userData.level;
  state.rooms = roomsDone();
  state.minutes = Math.round(session.played / 60);
  return session.played / 3600 >= Number(query.get('hours'));
}

try {
  await session.begin();
  await session.playUntil(isOver);
} catch (error) {
  // In WebKit the stack is without the message.
  state.finding = error instanceof Error ? `${error.message}\n${error.stack}` : String(error);
}
state.end = String(session.tally);
