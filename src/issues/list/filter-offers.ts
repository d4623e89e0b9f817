import { uniqBy } from 'es-toolkit';
import type { GetFilterInfosForIssueManagerPageQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { branches, leaf } from '../../domain/option-trees.ts';
import { sortByLabel } from '../../domain/sorting.ts';
import { nameWithVersion } from '../../domain/version-text.ts';
import type { SelectedEntry } from '../../ui/form/treeViewSelection.ts';

type Infos = GetFilterInfosForIssueManagerPageQuery;
type List<T> = readonly (T | null)[] | null | undefined;
type Named = { _id: string; name?: string | null };

export const named = (list: List<Named>) => present(list).map(leaf);

const chosen = <T extends Named>(list: List<T>, selection: readonly SelectedEntry[] = []) =>
  present(list).filter(({ _id }) => !selection.length || selection.some(({ value }) => value === _id));

/** Series with their seasons; of the chosen series only, if there are any. */
export const seasonTree = (infos: Infos, series?: readonly SelectedEntry[]) =>
  branches(chosen(infos.raceSeriesAll?.items, series), ({ seasons }) => named(seasons));

/** Series, seasons and events; of the chosen seasons only, if there are any. */
export const eventTree = (infos: Infos, seasons?: readonly SelectedEntry[]) =>
  branches(chosen(infos.raceSeriesAll?.items), (series) =>
    branches(chosen(series.seasons, seasons), ({ events }) => named(events)),
  );

export const tagOffer = (infos: Infos) =>
  present(infos.tags?.items).map(({ _id, label }) => ({ value: _id, label: label ?? '' }));

const itemsOf = <T extends object>(list: { items: List<T> } | null) =>
  present<object>(list?.items).filter((spec): spec is Extract<T, { _id: string }> => '_id' in spec);

export const chassisSpecOffer = ({ chassisSpecifications }: Infos) =>
  itemsOf(chassisSpecifications)
    .map((spec) => ({ value: spec._id, label: nameWithVersion(spec) }))
    .sort(sortByLabel);

/** What all versions of a specification have in common, and their parts with them. */
const rootOf = (spec: { _id: string; rootSpecificationID: string | null }) => spec.rootSpecificationID ?? spec._id;

/** Those of the chosen chassis specifications; of all, while none is chosen. */
export function customSpecOffer(infos: Infos, chassisSpecs: readonly SelectedEntry[]) {
  const ids = new Set(chosen(itemsOf(infos.chassisSpecifications), chassisSpecs).flatMap((one) => one.customSpecIDs));
  const offered = itemsOf(infos.customSpecifications).filter(({ _id }) => !chassisSpecs.length || ids.has(_id));
  return uniqBy(offered, rootOf)
    .map((spec) => ({ value: rootOf(spec), label: spec.name ?? '' }))
    .sort(sortByLabel);
}

/** To what the parts are made that may be chosen, in whatever version. */
export const partSpecIDs = ({ chassisSpecifications }: Infos, specs: readonly SelectedEntry[]) =>
  specs.map(({ value }) => {
    const chassis = itemsOf(chassisSpecifications).find(({ _id }) => _id === value);
    return chassis ? rootOf(chassis) : value;
  });
