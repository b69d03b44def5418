import { badge, card, label, node, pressable, progressBar, sprite } from '../../../../kit';
import { piggyBank } from '../../../../kit/pig';

/** The card of the piggy bank at the end of the order strip. */
export const piggyBankCard = node(
  'bank_task_view',
  { width: 172, height: 244 },
  card(
    'click_btn',
    { ...pressable({ width: 172, height: 244, deliberate: true }), tint: 'grape' },
    sprite('disc', 'disc', { y: 8, color: '#FFF8E8' }),
    label('name', { text: 'bank_title', y: 96 }),
    piggyBank('pig_spine', { y: -58, scale: 0.5 }),
    progressBar('progress', { role: 'sky', width: 140, y: -84 }),
    label('progress_text', { size: 22, look: 'number', y: -84, width: 132 }),
    badge('dot', { x: 74, y: 110 }),
  ),
);
