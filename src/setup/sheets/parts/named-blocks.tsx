import { chunk } from 'es-toolkit';
import { notNullish } from '../../../domain/guards.ts';
import { type CarSetup, useSetupContext } from '../../runtime/SetupContextProvider.tsx';
import type { Block, BlockPartProps, Group, Row } from '../car.ts';
import { GroupRows } from '../GroupRows.tsx';

/** Values by names of people's own, each with its name before it. */
function rowsOf(map: string, names: readonly string[], columns: number): readonly Row[] {
  // Beside a long name there is no room for a second one.
  const lines = chunk([...names], names.some((name) => name.length > 16) ? 1 : columns);
  // The fields of a column stand in line.
  const letters = Math.max(0, ...lines.flatMap(([, ...rest]) => rest.map((name) => name.length)));
  return lines.map(([first, ...rest]): Row => {
    return [first, `${map}.${first}`, ...rest.flatMap((name) => [{ text: name, letters }, `${map}.${name}`])];
  });
}

/** Beside the masses. "Total" was typed by hand in earlier sheets, and is no place of the car. */
const noBallasts = ['__typename', 'Total'];

/** All ballast of the car, also what stands at places that the sheet doesn't show. */
function totalBallast(setup: CarSetup | null | undefined): string {
  const ballasts = Object.entries(setup?.mBallasts ?? {}).filter(([name]) => !noBallasts.includes(name));
  const total = ballasts.reduce((sum, [, mass]) => sum + Number(mass ?? 0), 0);
  return `${Math.round(total * 10) / 10}kg`;
}

const ballastRows = (names: readonly string[], columns: number): Group => ({
  rows: [...rowsOf('mBallasts', names, columns), ['Total', { text: totalBallast }]],
});

export const ballasts = (names: readonly string[], columns = 2): Block => ({
  title: 'Ballast',
  groups: [ballastRows(names, columns)],
});

/** At the places that the chassis has, and at these if nobody has named any. */
export function ballastsOfChassis(usual: readonly string[]): Block {
  function Ballasts(props: BlockPartProps) {
    const places = useSetupContext(({ carSetup }) => carSetup?.chassis?.ballastPositions);
    return <GroupRows {...props} group={ballastRows(places?.filter(notNullish) ?? usual, 2)} />;
  }
  return { title: 'Ballast', groups: [{ View: Ballasts }] };
}

export const systems = (names: readonly string[], columns = 2): Block => ({
  title: 'Systems',
  groups: [{ rows: rowsOf('systemsConfigValues', names, columns) }],
});
