import { groupBy } from 'es-toolkit';
import type { ImportRow } from './parseGoodyearTyreFile.ts';

const recordOf = ({ tyre, wearMarkers }: ImportRow) => ({ ...tyre, wearMarkers });

/** Four tyres of one number, one for each corner. */
function setOf(rows: ImportRow[]) {
  const [FL, FR, RL, RR] = (['LF', 'RF', 'LR', 'RR'] as const).map((position) =>
    rows.find((row) => row.position === position),
  );
  if (rows.length !== 4 || !FL || !FR || !RL || !RR) return undefined;
  return {
    tyreSetName: FL.tyre.name.replace(' LF - ', ' - '),
    tyreSetNumber: FL.setNumber,
    tyreFL: recordOf(FL),
    tyreFR: recordOf(FR),
    tyreRL: recordOf(RL),
    tyreRR: recordOf(RR),
  };
}

/** What is to be created: complete sets, and the other tyres one by one. `repeated` are numbers that belong to several sets. */
export function groupGoodyearRows(rows: ImportRow[]) {
  const sets: NonNullable<ReturnType<typeof setOf>>[] = [];
  const tyres: ReturnType<typeof recordOf>[] = [];
  const repeated: number[] = [];
  const numbers = new Set(rows.map(({ setNumber }) => setNumber));
  const byNumber = groupBy(rows, ({ setNumber }) => setNumber);
  // A plain object would put the groups into the order of their numbers.
  for (const number of numbers) {
    const set = setOf(byNumber[number]);
    if (set) sets.push(set);
    else tyres.push(...byNumber[number].map(recordOf));
    if (byNumber[number].length > 4) repeated.push(number);
  }
  return { records: { tyres, sets }, repeated };
}
