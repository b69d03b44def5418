/*
 * Builds the cup window with two pages that lie in the same place: the rules, and the achievements
 * from the cup table. The tasks page starts inactive, so the window opens on the rules, which is
 * also the first tab. The reward icon prefab is attached as an asset, because the prize nodes are
 * empty here and have to be filled while the game runs.
 */
import { CupAchieveTaskType } from '../../../../../src/events/cup/cup-define';
import {
  badge,
  button,
  card,
  icon,
  label,
  node,
  offerStage,
  plate,
  prefab,
  pressable,
  progressBar,
  row,
  sentence,
  sprite,
  tabs,
  window,
  withAssets,
} from '../../../../kit';
import { trophyOfAnyCup } from '../../../../kit/cup';
import { cupBoard } from '../../../../tables/cup-board';

const steps = ['basket', 'glowing-star', 'trophy'];

/**
 * The list index starts at 0, but node names and text keys start at 1. The cards are at y -44,
 * -158 and -272, with gaps of 10 between them.
 */
const step = (picture: string, index: number) =>
  card(
    `step_card_${index + 1}`,
    { width: 630, height: 104, y: -44 - index * 114 },
    sprite('disc', 'disc', { x: -252, y: 2, width: 84, height: 84, color: '#FFF0CF' }),
    icon('icon', picture, 62, { x: -252, y: 3 }),
    sentence(`step_${index + 1}`, {
      ...{ text: `cup_step_${index + 1}`, size: 27, lines: 2, align: 'left' },
      ...{ width: 490, x: 52, y: 3 },
    }),
  );

/**
 * Three tiles and two gaps take 3 * 108 + 2 * 10 = 344, which just fits the row's width of 350.
 */
const wantedTile = (index: number) =>
  plate(
    `wanted_${index}`,
    'tile/reward',
    pressable({ width: 108, height: 108 }),
    icon('icon', 'trophy', 80, { y: 4 }),
  );

const rules = node(
  'rules',
  {},
  offerStage(
    'stage',
    { role: 'sky', y: 190, scale: 0.95 },
    trophyOfAnyCup('trophy', 250, { x: -190, y: 16 }),
    label('wanted_title', { text: 'cup_wanted', size: 33, look: 'sky', x: 130, y: 104 }),
    row(
      'wanted',
      { x: 130, y: 12, gap: 10, width: 350, height: 108 },
      ...[0, 1, 2].map(wantedTile),
    ),
  ),
  sentence('about', { look: 'soft', width: 600, y: 42 }),
  ...steps.map(step),
  button('ok_btn', { text: 'cup_got_it', y: -404 }),
);

/**
 * The claim button covers the progress bar and its count, so it starts inactive. The check mark
 * likewise shares its place with the prizes. Names count from 0 here, unlike those of the step
 * cards. Cards are 162 apart and 148 high, which leaves gaps of 14. A task type other than
 * COMPLETE_TASK gets the res_1 picture.
 */
const achievement = (taskType: number, index: number) =>
  card(
    `achievement_${index}`,
    { width: 630, height: 148, y: 282 - index * 162 },
    sprite('disc', 'disc', { x: -246, y: 2, width: 100, height: 100, color: '#FFF0CF' }),
    taskType === CupAchieveTaskType.COMPLETE_TASK
      ? icon('icon', 'clipboard', 70, { x: -246, y: 3 })
      : sprite('icon', 'res_1', { x: -246, y: 3, width: 70, height: 70 }),
    label('task_name', { size: 29, x: -30, y: 36, width: 310, align: 'left' }),
    progressBar('progress', { width: 300, x: -34, y: -22, role: 'honey' }),
    label('count', { size: 23, look: 'number', x: -34, y: -22 }),
    button('claim_btn', {
      text: 'cup_claim',
      height: 62,
      x: -34,
      y: -22,
      width: 300,
      active: false,
    }),
    node('prizes', { x: 216, y: 2, width: 176, height: 104 }),
    icon('done', 'check-mark-button', 60, { x: 216, y: 2, active: false }),
  );

export const cupIntroView = withAssets(
  { reward_icon: prefab('remote/-cup/intro/reward_icon') },
  window(
    'cup_intro_view',
    {
      title: 'cup_list_title',
      role: 'sky',
      width: 690,
      height: 1020,
      view: { destroyWhenClose: true },
    },
    rules,
    node(
      'tasks',
      { active: false },
      ...cupBoard.achieveTasks.map(({ taskType }, index) => achievement(taskType, index)),
    ),
    tabs(
      'pages',
      { width: 630, y: 408 },
      { name: 'rules_tab', text: 'cup_tab_rules', icon: 'trophy' },
      { name: 'tasks_tab', text: 'cup_tab_tasks', icon: 'sports-medal' },
    ),
    badge('tasks_dot', { x: 300, y: 440 }),
  ),
);
