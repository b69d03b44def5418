export { roomPuzzles } from '../model/room-puzzles';
