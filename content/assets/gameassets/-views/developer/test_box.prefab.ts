import { TestFun, testEntries } from '../../../../../src/ui/developer/test-fun';
import {
  button,
  full,
  label,
  node,
  panel,
  plate,
  prose,
  roundButton,
  scrollArea,
  textField,
  withComponent,
} from '../../../../kit';

/** Panel with tools for testers. Only test builds show it. */
export const testBox = node(
  'test_box',
  { pin: full, components: [['TestBox']] },
  panel(
    'testList',
    { width: 690, height: 760, active: false, components: [['TouchBlocker']] },
    scrollArea(
      'scroll',
      { width: 640, height: 690, columns: 3, y: 4 },
      ...testEntries.map(([testFun, text]) =>
        plate(
          TestFun[testFun],
          'button/sky-62',
          withComponent({ width: 200, height: 62 }, 'TestButton', { testFun }),
          label('label', { text, size: 25, look: 'sky', width: 180, y: 3 }),
        ),
      ),
    ),
  ),
  panel(
    'inputNode',
    { width: 560, height: 300, active: false, components: [['TouchBlocker']] },
    textField('inputBox', { width: 460, y: 60, hint: { string: '' } }),
    button('get_btn', { text: 'ui_ok', y: -60 }),
  ),
  panel(
    'reportNode',
    { width: 690, height: 760, active: false, components: [['TouchBlocker']] },
    scrollArea(
      'reportScroll',
      { width: 600, height: 690, x: 20, y: 4 },
      node(
        'reportText',
        withComponent({ width: 580 }, 'Label', { ...prose, fontSize: 22, lineHeight: 32 }),
      ),
    ),
  ),
  // This button is above the lists, because it also closes them.
  roundButton('showBtn', 'toolbox', { role: 'mute', size: 64, pin: { left: 6, centerY: 40 } }),
);
