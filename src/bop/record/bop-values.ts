import type { CreateOneBopInput, FullBop } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { plainText } from '../../domain/numbers.ts';

type CarBop = NonNullable<NonNullable<FullBop['carBop']>[number]>;
type BoostMap = Readonly<Record<string, number | null | undefined>>;

/** `_id` is the engine speed that the row had when the dialog opened. */
type BoostRow = { _id?: string; speed: number | null; pressure: number | null };
/** What one kind of car may do. `_id` is the name that it had when the dialog opened, whatever it is called now. */
export type CarBopValues = Partial<Omit<CarBop, 'pEngineBoost'>> & { _id?: string; boost: BoostRow[] };
export type BopValues = {
  name: string | null;
  bopFile: FullBop['bopFile'];
  sessionBop: Partial<NonNullable<FullBop['sessionBop']>>;
  carBop: CarBopValues[];
};

export const newCarBop = (): CarBopValues => ({ boost: [] });

const boostRows = (boost: BoostMap | null | undefined): BoostRow[] =>
  Object.entries(boost ?? {})
    .map(([speed, pressure]) => ({ _id: speed, speed: Number(speed), pressure: pressure ?? null }))
    .sort((a, b) => a.speed - b.speed);

/** A record as the editor shows it; without one an empty form */
export const bopToFormValues = (bop: FullBop | null | undefined): BopValues => ({
  name: bop?.name ?? null,
  bopFile: bop?.bopFile ?? null,
  sessionBop: bop?.sessionBop ?? {},
  carBop: (bop?.carBop ?? []).map((car) => {
    const { pEngineBoost, ...fields } = car ?? { pEngineBoost: null };
    return { ...fields, _id: car?.carSpec ?? undefined, boost: boostRows(pEngineBoost) };
  }),
});

/** A later row of the same speed takes the place of an earlier one. */
const boostMap = (rows: readonly BoostRow[]) =>
  Object.fromEntries(rows.flatMap(({ pressure, speed }) => (speed === null ? [] : [[plainText(speed), pressure]])));

function isFilled(value: unknown) {
  if (typeof value === 'string') return value.trim() !== '';
  return typeof value === 'object' ? Object.keys(value ?? {}).length > 0 : notNullish(value);
}

const textOrNull = <Value>(value: Value) => (value === '' ? null : value);
const withNulls = <Fields extends object>(fields: Fields) =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, textOrNull(value)])) as Fields;

/** What is stored of the form's values: cars and speeds that say nothing are left out. */
export const bopRecord = ({ bopFile, carBop, name, sessionBop }: BopValues) =>
  ({
    name: textOrNull(name),
    bopFile: bopFile?.id ?? null,
    sessionBop: withNulls(sessionBop),
    carBop: carBop
      .map(({ _id, boost, ...fields }) => withNulls({ ...fields, pEngineBoost: boostMap(boost) }))
      .filter((car) => Object.values(car).some(isFilled)),
  }) satisfies CreateOneBopInput;
