import { isSame, type Value } from '../../api/edits/record-path.ts';
import type { LapInput } from '../../api/generated/types.ts';
import type { Lap } from '../../runs/data/run-sheet.ts';

type Values = Record<string, Value>;

const filled = (values: Values) => (Object.keys(values).length ? values : undefined);

const changed = (values: Values, before?: Values | null) =>
  filled(Object.fromEntries(Object.entries(values).filter(([name, value]) => !isSame(value, before?.[name]))));

/**
 * What the edit queue is given for the values of a lap: a record of the run sheet with nothing but these. Of lists it
 * takes only what was changed, since somebody else may fill in the rest.
 */
export function lapRecord(
  id: string,
  lap: Partial<Lap>,
  { data, tSectorsManual, lapKPI, ...values }: LapInput,
): Values | undefined {
  const sectors = tSectorsManual && changed({ ...tSectorsManual }, { ...lap.tSectorsManual });
  const kpis = lapKPI && changed(Object.fromEntries(lapKPI), lap.lapKPI);
  const { source, ...manual } = data?.[0] ?? {};
  const inner = filled({
    ...values,
    ...(sectors && { tSectorsManual: { $list: sectors } }),
    ...(kpis && { lapKPI: kpis }),
    ...(filled(manual) && { data: { $items: { 'source=MANUAL': manual } } }),
  });
  return inner && { laps: { $items: { [`_id=${id}`]: inner } } };
}
