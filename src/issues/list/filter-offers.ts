import type { GetFilterInfosForIssueManagerPageQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { branches, leaf } from '../../domain/option-trees.ts';
import { sortByLabel } from '../../domain/sorting.ts';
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

export const chassisSpecOffer = ({ chassisSpecifications }: Infos) =>
  present<object>(chassisSpecifications?.items)
    .flatMap((spec) => ('_id' in spec ? (spec as Named & { version: string | null }) : []))
    .map(({ _id, name, version }) => ({ value: _id, label: version ? `${name} (${version})` : (name ?? '') }))
    .sort(sortByLabel);

/** Those of the chosen chassis specifications; of all, while none is chosen. */
export const customSpecOffer = ({ customSpecifications }: Infos, chassisSpecs: readonly SelectedEntry[]) =>
  present<object>(customSpecifications?.items)
    .flatMap((spec) => ('_id' in spec ? (spec as Named & { chassisSpecID: string | null }) : []))
    .filter(({ chassisSpecID }) => !chassisSpecs.length || chassisSpecs.some(({ value }) => value === chassisSpecID))
    .map(leaf)
    .sort(sortByLabel);
