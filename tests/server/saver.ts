// Saves records without end, twenty at a time, in the data folder that the first argument names.
// Prints a line for each record: its number as soon as the store has confirmed the record, or
// "refused".
import { Documents } from '../../server/store/documents';
import { Store } from '../../server/store/store';

const AT_ONCE = 20;

const saves = new Documents<string>('save');
const store = await Store.open(process.argv[2] as string);

const save = (number: number): Promise<void> =>
  store
    .transact(async (transaction) => saves.put(transaction, String(number), 'x'.repeat(2000)))
    .then(
      () => console.log(number),
      () => console.log('refused'),
    );

for (let count = 0; ; count += AT_ONCE) {
  await Promise.all(Array.from({ length: AT_ONCE }, (_, index) => save(count + index)));
}
