/*
 * Loads the chassis specifications and hands out those that have a name, or undefined until the
 * query has data.
 */
import { useGetAllChassisSpecsBasicInfoQuery } from '../../api/generated/operations/GetAllChassisSpecsBasicInfo.ts';
import type { GetAllChassisSpecsBasicInfoQuery } from '../../api/generated/types.ts';
import { sortByName } from '../../domain/sorting.ts';
import { known } from './known.ts';

/**
 * Stands outside the hook so that `select` is the same function at each render.
 */
const named = ({ specifications }: GetAllChassisSpecsBasicInfoQuery) =>
  known(specifications?.items)
    .filter(({ name }) => name)
    .toSorted(sortByName);

/** Each version of every chassis, by name. */
export const useChassisSpecs = () => useGetAllChassisSpecsBasicInfoQuery(undefined, { select: named }).data;
