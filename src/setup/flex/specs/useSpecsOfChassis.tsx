/*
 * Asks for the specifications of the setup's chassis through the query of a kind and makes of the
 * answer the lists and select options that a field needs. The hook reads the chassis id from the
 * setup, hands the answer to listsFrom, and passes the full list on to useCorrectedSpecs together
 * with the chosen id. The lists are kept per answer object, so a new answer starts with an empty
 * map.
 */
import type { ReactNode } from 'react';
import { notNullish } from '../../../domain/guards.ts';
import { onceFor } from '../../../domain/onceFor.ts';
import { pathReader } from '../../../domain/paths.ts';
import { compareNaturally } from '../../../domain/sorting.ts';
import { useSetupFlexContext } from '../../runtime/SetupContext.tsx';
import type { OfferedSpec } from './offered-specs.ts';
import type { SpecificationKind } from './specification-kinds.ts';
import { useCorrectedSpecs } from './useCorrectedSpecs.ts';

interface Specs {
  /** Those that fit. */
  offered: readonly OfferedSpec[];
  all: readonly OfferedSpec[];
  /** For a select. */
  options: ReactNode;
}

/** All fields of a kind share the lists that were made of one answer. */
const listsOf = onceFor((_answer: object) => new Map<string, Specs>());

function listsFrom(answer: object, { list, fits, isSorted }: SpecificationKind, fieldKey: string): Specs {
  const made = listsOf(answer);
  // A kind without fits has one name for every field key, so its fields share one entry; with
  // fits, the key is part of the name and each field key gets its own.
  const name = `${list} ${fits ? fieldKey : ''}`;
  const known = made.get(name);
  if (known) return known;
  const all = ((pathReader(list)(answer) as readonly (OfferedSpec | null)[] | null) ?? []).filter(notNullish);
  const fitting = fits ? all.filter((spec) => fits(spec, fieldKey)) : all;
  const offered = isSorted ? fitting.toSorted((a, b) => compareNaturally(a.name, b.name)) : fitting;
  const options = offered.map(({ _id, name }) => <option key={_id} value={_id} children={name} />);
  const specs = { offered, all, options };
  made.set(name, specs);
  return specs;
}

const none: Specs = { offered: [], all: [], options: null };

/** The specifications that the setup's chassis has for the place of a key; nothing until they are known. */
export function useSpecsOfChassis(
  kind: SpecificationKind,
  fieldKey: string,
  chosenID: string | null | undefined,
  chosenName?: string | null,
): Specs | undefined {
  const id = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpecID) ?? '';
  const { data, isError, refetch } = kind.useSpecs({ id }, { enabled: !!id });
  const specs = data?.specification ? listsFrom(data.specification, kind, fieldKey) : undefined;
  useCorrectedSpecs(specs?.all, chosenID, refetch, chosenName);
  // Undefined stands for still waiting, also while there is no chassis id; an answer without a
  // specification, or an error, gives the empty lists.
  return specs ?? (data || isError ? none : undefined);
}
