import type { NodeData } from '../../src/engine/assets/format';
import type { RankName } from '../../src/passcard/rank/rank-settings';
import type { NpcId } from '../art/npc';
import type { RoleName } from '../art/palette';
import { passSkins } from '../art/pass-skins';
import { node } from './node';
import { titleRibbon } from './window';

/**
 * Colours and pictures of an event's ranking, which are those of the event's pass, and the NPC who
 * presents the ranking.
 */
export interface RankSkin {
  readonly role: RoleName;
  readonly point: string;
  readonly hero: string;
  readonly motif: string;
  /** Null if the event's own scene already has a figure. */
  readonly host: NpcId | null;
}

/**
 * The NPC who presents the ranking of each event. An event also needs the texts
 * "event_rank_title_{name}" and "event_rank_earn_{name}".
 */
const hosts: Readonly<Record<RankName, NpcId | null>> = {
  rose: 'npc2',
  butterfly: 'npc3',
  cup: 'npc8',
  chef: 'npc4',
  pet: 'npc5',
  midAutumn: null,
  balloon: 'npc7',
  workshop: 'npc8',
};

/**
 * Draws the parts of a ranking's window that differ between events, once for each event. A
 * `SkinnedView` keeps only those of its own event.
 */
export const rankEventVariants = (draw: (skin: RankSkin, name: RankName) => NodeData[]): NodeData =>
  node(
    'skins',
    {},
    ...(Object.keys(hosts) as RankName[]).map((name, index) => {
      const [role, point, hero, motif] = passSkins[name];
      const parts = draw({ role, point, hero, motif, host: hosts[name] }, name);
      return node(name, index > 0 ? { active: false } : {}, ...parts);
    }),
  );

/** The event's name on the awning at the top of a ranking's window. */
export const rankTitle = (name: RankName, y: number): NodeData =>
  titleRibbon('ribbon', { text: `event_rank_title_${name}`, role: passSkins[name][0], y });
