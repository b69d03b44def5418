// npm run dev: serves the game from its sources, and follows their changes.
import { buildSources } from './builds';

await buildSources();
process.env.STAND_INS ??= '1';
// Both need the messages, which may only just have been built.
const { serve } = await import('../../server/serve');
const { devPage } = await import('./dev-page');
await serve(devPage);
