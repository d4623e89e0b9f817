/*
 * Checks the lists of an event's tyres and the files made from them: order, loose tyres, stable
 * objects, and the rows, names and quoting of the CSV. Small builders make tyres and sets from
 * bare names, so the expectations can be read as lists of names.
 */
import { expect, test, vi } from 'vitest';
import { downloadFile } from '../../frame/base/downloadFile.ts';
import { dmsbFileName, dmsbRows, dmsbTyreOrder, downloadDmsbCsv } from './dmsb-list.ts';
import { loadedTyres } from './event-tyre-files.ts';
import { eventTyres } from './event-tyres.ts';

// Nothing is downloaded; the last test reads the text from this mock's call.
vi.mock('../../frame/base/downloadFile.ts', () => ({ downloadFile: vi.fn() }));

/**
 * The name is the ID as well, so two calls with one name make two objects for the same tyre.
 */
const tyre = (name: string) => ({ _id: name, name });
const set = (name: string, ...[FL, FR, RL, RR]: (string | null)[]) => {
  // A corner that is null or left out becomes null.
  const [tyreFL, tyreFR, tyreRL, tyreRR] = [FL, FR, RL, RR].map((one) => (one ? tyre(one) : null));
  return { _id: name, name, tyreFL, tyreFR, tyreRL, tyreRR };
};
/**
 * The pool holds 'b' and a null entry in every test that uses this.
 */
const listsOf = (tyres: object[], tyreSets: object[]) =>
  eventTyres({ tyres: { items: tyres }, tyreSets: { items: tyreSets } } as never, [tyre('b'), null]);

const names = (tyres: readonly { name?: string | null }[]) => tyres.map(({ name }) => name);

test('tyres of an event by name, and those that are in no set and not in the season pool', () => {
  const lists = listsOf([tyre('c'), tyre('B2'), tyre('b'), tyre('a')], [set('S', 'a', null, null, 'x')]);
  expect(names(lists.sortedEventTyres)).toEqual(['a', 'b', 'B2', 'c']);
  // 'a' is missing because set S has it; 'x' is only in the set, not among the event's tyres.
  expect(names(lists.tyresWithoutSet)).toEqual(['b', 'B2', 'c']);
  expect(names(lists.sortedEventTyres.filter(({ isOnlyEvent }) => !isOnlyEvent))).toEqual(['b']);
  // A set may be listed without its tyres, and they go onto the truck with it.
  expect(names(loadedTyres(lists as never))).toEqual(['a', 'b', 'B2', 'c', 'x']);
});

test('a tyre that has not changed stays the same object when the list is read again', () => {
  const same = tyre('a');
  // `toBe` compares identity: 'a' sorts first in both lists and has to be the very same object.
  expect(listsOf([same], []).sortedEventTyres[0]).toBe(listsOf([tyre('b'), same], []).sortedEventTyres[0]);
});

test('the list for the authority: set by set, corner by corner, then the loose tyres', () => {
  // The set's own '2 RR' lacks these fields, so they reach the rows only through the lookup by ID.
  const full = { ...tyre('2 RR'), type: 'Wet', barcodeRegulation: 'R', barcodeTPMS: 'T' };
  // One tyre is in both sets, and reported once.
  const sets = [set('set 2', '2 FL', '2 FR', '10 FL', '2 RR'), set('Set 10', '10 FL', null, null, null)];
  const order = dmsbTyreOrder(sets, [full], [tyre('loose')]);
  // 'Set 10' comes before 'set 2' because digits are compared as characters. Its '10 FL' therefore
  // leads, and the one in 'set 2' is dropped.
  expect(names(order)).toEqual(['10 FL', '2 FL', '2 FR', '2 RR', 'loose']);
  // Row 0 is the header, so rows 3 and 4 are the third and fourth tyre.
  expect(dmsbRows(order, null).slice(3, 5)).toEqual([
    ['', '2 FR', '', '', ''],
    ['', '2 RR', 'Wet', 'R', 'T'],
  ]);
  expect([dmsbFileName(null, null), dmsbFileName('Spa', '7')]).toEqual([
    'DMSB_Export_event_Car.csv',
    'DMSB_Export_Spa_Car7.csv',
  ]);
});

test('its file quotes every value, holds no formulas, and begins with the mark of its encoding', () => {
  downloadDmsbCsv([['Name'], ['Set "A" FL'], [''], ['=1+1']], 'it.csv');
  // Inner quotes are doubled, and '=1+1' gets an apostrophe in front so that it is read as text.
  const text = '\u{feff}"Name"\n"Set ""A"" FL"\n""\n"\'=1+1"';
  expect(downloadFile).toHaveBeenCalledWith('it.csv', text, 'text/csv;charset=utf-8;');
});
