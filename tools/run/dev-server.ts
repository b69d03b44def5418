import { serve } from '../../server/serve';
import { devPage } from './dev-page';

await serve(devPage);
