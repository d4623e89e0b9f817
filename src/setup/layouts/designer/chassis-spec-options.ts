/*
 * Turns the answer of the chassis query into grouped choices, one group for each chassis with its
 * iterations below it. `chassisSpecsOf` drops nulls and entries without an `_id`, and the other
 * functions work on the type it yields. A group starts from the entry without a `nextIterationID`,
 * so an older iteration serves only to look up labels and dates.
 */
import type { GetAllChassisSpecsBasicInfoQuery } from '../../../api/generated/types.ts';
import { notNullish } from '../../../domain/guards.ts';
import { formatLocalDateTime } from '../../../domain/time.ts';
import { versionText } from '../../../domain/version-text.ts';

export const chassisSpecsOf = ({ specifications }: GetAllChassisSpecsBasicInfoQuery) =>
  (specifications?.items ?? []).filter(notNullish).filter((spec) => '_id' in spec);
export type ChassisSpecInfo = ReturnType<typeof chassisSpecsOf>[number];

const textOf = (spec: ChassisSpecInfo, date: string) =>
  `${[spec.name, versionText(spec)].filter(Boolean).join(' ')} (${date})`;

/** Every chassis with its iterations, each with the date of the last release. */
export function chassisSpecOptions(specs: readonly ChassisSpecInfo[]) {
  const byID = new Map(specs.map((spec) => [spec._id, spec]));
  return specs
    .filter(({ nextIterationID }) => !nextIterationID)
    .map((newest) => {
      // An unreleased newest iteration borrows the date of the one before it, just one step back.
      // Without a usable date, every child of the group reads "(NO RELEASE YET)".
      const released = newest.released ? newest : byID.get(newest.prevIterationID ?? '');
      const date = formatLocalDateTime(released?.releaseDate) || 'NO RELEASE YET';
      const iterations = (newest.iterationIDs ?? []).filter(notNullish);
      return {
        label: newest.name ?? '',
        // The newest iteration is among those below it.
        value: `family ${newest._id}`,
        children: iterations.map((id) => ({
          label: textOf(byID.get(id) ?? { ...newest, version: null }, date),
          value: id,
        })),
      };
    });
}

/** One chassis specification with its own date, written out. */
export const chassisSpecText = (spec: ChassisSpecInfo) =>
  textOf(spec, spec.releaseDate ? new Date(spec.releaseDate).toString() : 'NO RELEASE YET');
