/*
 * Sorts the results of a run into those that the tree shows and those that it doesn't, and words
 * the notes about the latter. The filter setting first becomes a plain list of allowed types, or
 * undefined for no filter. Entries that are null are then counted and dropped before the filter
 * splits the rest, so no result counts as both incomplete and hidden.
 */
import type { EnumSimResultSimType } from '../../api/generated/enumerations/EnumSimResultSimType.ts';
import { notNullish } from '../../domain/guards.ts';
import { simTypeString } from '../../domain/names.ts';
import type { RunTreeSettings } from './run-tree-settings.ts';

type Typed = { simType?: EnumSimResultSimType | null };
/**
 * The id serves as React key in the list, so it has to be unique among the notes of one run.
 */
export type TreeInfo = { id: string; label: string; tooltip: string };

/** Nothing where everything passes */
export function simResultFilterValues(filter: RunTreeSettings['simResultFilter']) {
  // An empty filter must become undefined: as an empty list of allowed types it would hide every
  // result that has a type.
  return filter?.length ? filter.map(({ value }) => value) : undefined;
}

/**
 * Results without a type pass any filter, as there is nothing to compare.
 */
export const passesSimResultFilter = ({ simType }: Typed, allowed: readonly EnumSimResultSimType[] | undefined) =>
  !allowed || !simType || allowed.includes(simType);

/**
 * Names each type once, however many results have it.
 */
const typeNames = (results: readonly Typed[]) =>
  [...new Set(results.map(({ simType }) => simType).filter(notNullish))].map(simTypeString).join(', ');

/** The simulation results of a run as the tree shows them, and what it says about those that it doesn't show. */
export function classifySimResults<Result extends Typed>(
  results: readonly (Result | null)[],
  allowed?: readonly EnumSimResultSimType[],
) {
  const valid = results.filter(notNullish) as Result[];
  const incomplete = results.length - valid.length;
  const shown = valid.filter((result) => passesSimResultFilter(result, allowed));
  const hidden = valid.filter((result) => !passesSimResultFilter(result, allowed));
  const info: TreeInfo[] = [];
  // With one dynamic lap, two nulls and only kinematics allowed, the notes read "2 incomplete" and
  // "1 hidden (Dynamic Lap)".
  if (incomplete > 0)
    info.push({
      id: 'incomplete',
      label: `${incomplete} incomplete`,
      tooltip: `${incomplete} simulation ${incomplete === 1 ? 'entry has' : 'entries have'} missing data and cannot be shown.`,
    });
  if (hidden.length > 0 && allowed)
    info.push({
      id: 'filter-hidden',
      label: `${hidden.length} hidden (${typeNames(hidden)})`,
      tooltip: `Hidden: ${typeNames(hidden)}. Node filter allows: ${allowed.map(simTypeString).join(', ')}.`,
    });
  if (results.length === 0)
    info.push({ id: 'no-simulations', label: 'No simulations', tooltip: 'This run has no simulation results.' });
  else if (shown.length === 0 && valid.length > 0 && info.length === 0)
    info.push({
      id: 'no-match',
      label: 'Nothing to show',
      tooltip: 'No simulation results match the current node display settings.',
    });
  return { valid, shown, hidden, incomplete, info };
}
