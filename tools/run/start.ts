import { builds } from './builds';
import { runScript } from './command';

for (const { name, script } of builds) {
  console.log(`Building the ${name} …`);
  const { ok, output } = await runScript(script);
  if (!ok) {
    console.error(output);
    process.exit(1);
  }
}
await import('../../server/main');
