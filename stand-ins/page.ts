// Runs in the page before the game. It installs the stand-in for the host, and a panel with its
// settings.
import { type HostName, installStandIn } from './index';
import { type Answer, answers, type Matter, matters, type StandIn } from './stand-in';

declare global {
  interface Window {
    standIn?: StandIn;
  }
}

const style = `
  .stand-in { position: absolute; z-index: 9; font: 14px system-ui, sans-serif; color: #fff; }
  .stand-in :is(button, select, input) { font: inherit; border: 0; border-radius: 9px; padding: 5px 9px; }
  details.stand-in { left: 0; top: 0; background: #222d; border-radius: 0 12px 12px 0; }
  details.stand-in:not([open]) { top: 45%; writing-mode: vertical-rl; }
  details.stand-in:not([open]) summary { padding: 8px 0; }
  .stand-in summary { padding: 1px 8px; font-size: 11px; cursor: pointer; }
  .stand-in label { display: flex; justify-content: space-between; align-items: center; gap: 12px; margin: 6px 10px; }
  .stand-in input { width: 80px; }
  section.stand-in { inset: 0; display: grid; place-content: end stretch; background: #0008; }
  section.stand-in div { padding: 8px 16px 32px; border-radius: 18px 18px 0 0; background: #2b2b30; text-align: center; overflow-wrap: anywhere; }
  section.stand-in button { margin: 3px; padding: 12px 13px; }
  section.stand-in button:first-of-type { background: #1fb88c; color: #fff; }
  button.stand-in { background: none; border: 1px dashed #2228; }
`;

const { host = 'wechat', channel } = document.currentScript?.dataset ?? {};
const title = `Stand-in: ${host} ${channel ?? ''}`;
const screen = document.querySelector('#screen') as HTMLElement;

/**
 * Returns a choice from the panel. Choices are stored, because those for the login take effect only
 * after the page is reloaded.
 */
const readChoice = (name: string, fallback: string) =>
  localStorage.getItem(`stand-in/${name}`) ?? fallback;
/**
 * Whether the host agrees by default instead of asking, because questions about these matters would
 * come too often.
 */
const agreesByDefault = (matter: Matter) => ['login', 'profile', 'permission'].includes(matter);
const answerTo = (matter: Matter) =>
  readChoice(matter, agreesByDefault(matter) ? 'agree' : 'ask') as Answer | 'ask';

function createElement<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  properties: Partial<HTMLElementTagNameMap[Tag]>,
  ...children: (Node | string)[]
): HTMLElementTagNameMap[Tag] {
  const made = Object.assign(document.createElement(tag), properties);
  made.append(...children);
  return made;
}

async function decide(matter: Matter, detail: string): Promise<Answer> {
  const fixed = answerTo(matter);
  if (fixed !== 'ask') return fixed;
  const sheet = createElement('section', { className: 'stand-in' });
  const answer = await new Promise<Answer>((resolve) => {
    const buttons = answers.map((name) =>
      createElement('button', { name, onclick: () => resolve(name) }, name),
    );
    const heading = createElement('h3', {}, `${title} · ${matter}`);
    const note = createElement('p', {}, detail || 'This is not the real host.');
    sheet.append(createElement('div', {}, heading, note, ...buttons));
    screen.append(sheet);
  });
  sheet.remove();
  return answer;
}

function createSettingRow(name: string, value: string, options?: readonly string[]) {
  const choices = (options ?? []).map((option) => createElement('option', {}, option));
  const field = options ? createElement('select', {}, ...choices) : createElement('input', {});
  field.value = value;
  field.onchange = () => localStorage.setItem(`stand-in/${name}`, field.value);
  return createElement('label', {}, name, field);
}

/** Outlines the host's own buttons, which are invisible in reality. */
function drawButtons({ buttons }: StandIn): void {
  const layer = screen.appendChild(createElement('div', {}));
  let drawn = '';
  setInterval(() => {
    const shown = [...buttons].filter(({ isShown }) => isShown);
    if (drawn === JSON.stringify(shown)) return;
    drawn = JSON.stringify(shown);
    layer.replaceChildren(
      ...shown.map(({ kind, style: box }) => {
        const onclick = () => [...buttons].find((one) => one.kind === kind)?.tap();
        const button = createElement('button', { className: 'stand-in', name: kind, onclick });
        for (const side of ['left', 'top', 'width', 'height'] as const) {
          button.style[side] = `${box[side]}px`;
        }
        return button;
      }),
    );
  }, 100);
}

/** Seconds between two attempts to report payments that the game's server hasn't accepted yet. */
const NOTICE_EVERY = 5;

const { scene, ...query } = Object.fromEntries(new URLSearchParams(location.search));
const account = readChoice('account', 'player');
const system = readChoice('system', 'android') as 'android' | 'ios';
const standIn = installStandIn(host as HostName, {
  server: location.origin,
  account,
  system,
  channel,
  hasWechat: () => readChoice('wechat', 'installed') === 'installed',
  launch: { scene, query },
  window: () => ({ width: screen.clientWidth, height: screen.clientHeight }),
  decide,
  // Storage for the stand-in's own data, such as purchases. It outlasts the app, because a real
  // host also remembers its data after the app is killed.
  memory: {
    getItem: (key) => localStorage.getItem(`stand-in/${account}/${key}`),
    setItem: (key, text) => localStorage.setItem(`stand-in/${account}/${key}`, text),
  },
  onComplaint: (reason) =>
    console.error(`${title} refuses a call that no real host would accept: ${reason}`),
});
window.standIn = standIn;
setInterval(() => void standIn.payments.sendNotices(), NOTICE_EVERY * 1000);

/** Apps on the phone. The game checks for them when it returns to the foreground. */
const apps =
  host === 'ios'
    ? [createSettingRow('wechat', readChoice('wechat', 'installed'), ['installed', 'missing'])]
    : [];

document.head.append(createElement('style', {}, style));
screen.append(
  createElement(
    'details',
    { className: 'stand-in' },
    createElement('summary', {}, title),
    createElement('label', {}, 'These take effect after a reload:'),
    createSettingRow('account', account),
    createSettingRow('system', system, ['android', 'ios', 'mac']),
    ...apps,
    createElement('label', {}, 'What the host answers:'),
    ...matters.map((matter) => createSettingRow(matter, answerTo(matter), ['ask', ...answers])),
    createElement(
      'label',
      {},
      createElement('button', { onclick: () => standIn.hideApp() }, 'hide'),
      createElement('button', { onclick: () => standIn.showApp({ scene, query }) }, 'show'),
      createElement('button', { onclick: () => standIn.giveLateAnswers() }, 'answer late'),
    ),
  ),
);
drawButtons(standIn);
