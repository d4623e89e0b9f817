import type { EnumCarSetupSetupSheetStyle } from '../../generated/enumerations/EnumCarSetupSetupSheetStyle.ts';
import { type Fields, nameOf, type Path, type Value, valueAt } from '../record-path.ts';
import { setupPathOf } from '../setup-path.ts';
import { F218_2020 } from './F218_2020.ts';
import { F319 } from './F319.ts';
import type { Rules } from './rule.ts';
import { TATUUS } from './TATUUS.ts';
import { VORTAN_ORECA_LMP2 } from './VORTAN_ORECA_LMP2.ts';

/** What follows from a value in the setups of some car models, by the value's name. */
export const setupFieldRules: { readonly [Style in EnumCarSetupSetupSheetStyle]?: Rules } = {
  F218_2020,
  F319,
  TATUUS_T318: TATUUS,
  TATUUS_T421: TATUUS,
  VORTAN_ORECA_LMP2,
};

const rulesOf = ({ setupSheetStyle }: Fields): Rules =>
  setupFieldRules[setupSheetStyle as EnumCarSetupSetupSheetStyle] ?? {};

/** From which values the one at this place of a setup may follow. */
export function sourcesInSetup(setup: Fields, path: Path): readonly Path[] {
  const name = nameOf(path);
  const sources = Object.entries(rulesOf(setup)).map(([source, rule]) => ({ path: setupPathOf(source), rule }));
  return sources.filter(({ path, rule }) => name in rule(valueAt(setup, path), setup)).map(({ path }) => path);
}

/** What follows from the value that stands at this place of a setup. */
export function derivedInSetup(setup: Fields, path: Path): readonly (readonly [Path, Value])[] {
  const derived = rulesOf(setup)[nameOf(path)]?.(valueAt(setup, path), setup) ?? {};
  return Object.entries(derived).map(([name, value]) => [setupPathOf(name), value] as const);
}
