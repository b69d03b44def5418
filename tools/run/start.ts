import { builds } from './builds';
import { runScript } from './command';

for (const { name, script } of builds) {
  console.log(`Building the ${name} …`);
  const { ok, output } = await runScript(script);
  // What has a fault is left out, and the rest of the game can still be played.
  if (!ok) console.error(`${output.trim()}\nThe ${name} have faults, which may show in the game.`);
}
await import('../../server/main');
