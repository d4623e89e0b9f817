/*
 * Loads two setups, compares them and shows the differences as a table of nested groups. Each
 * setup is merged from two queries, the differences come out as pairs of key and value, and the
 * keys are made readable before they are nested. The tree component then calls itself for each
 * inner group, one level deeper, with 12 more pixels of indent: names at level 2 begin at 32. The
 * texts above the table depend on whether the diff is undefined, empty or filled.
 */
import { toMerged } from 'es-toolkit';
import { Fragment, type ReactNode, useMemo } from 'react';
import { useGetCarSetupQuery } from '../../api/generated/operations/GetCarSetup.ts';
import { useGetCarSetupForSetupSheetFlexQuery } from '../../api/generated/operations/GetCarSetupForSetupSheetFlex.ts';
import { useGetCarSetupSpecForSetupSheetFlexQuery } from '../../api/generated/operations/GetCarSetupSpecForSetupSheetFlex.ts';
import { plainText } from '../../domain/numbers.ts';
import { readableKey } from '../../setup/changes/listSetupChanges.ts';
import { type DiffGroup, diffOfSetups, isOtherCar, keyToTitle, nestDiff } from './package-diff.ts';

interface PackageDiffPreviewProps {
  baselineID?: string;
  candidateID?: string;
}

/** The sheets of some cars show values that others don't know. */
function useSetup(id = '') {
  // Without an id neither query runs, and the setup stays undefined.
  const options = { enabled: !!id };
  const { data: common } = useGetCarSetupForSetupSheetFlexQuery({ id }, options);
  const { data: ofCarModels } = useGetCarSetupQuery({ id }, options);
  // Both answers must be there before anything is returned, as half a setup would show differences
  // that don't exist. Where both hold a plain value for a key, the one from common wins. toMerged
  // builds a new object and leaves the cached answers untouched; the memo keeps that object
  // stable, so that the diff isn't computed on every render.
  return useMemo(
    () => common?.carSetup && ofCarModels?.carSetup && toMerged(ofCarModels.carSetup, common.carSetup),
    [common, ofCarModels],
  );
}

/** What a package of these two setups is about. */
export function PackageDiffPreview({ baselineID, candidateID }: PackageDiffPreviewProps) {
  const baseline = useSetup(baselineID);
  const candidate = useSetup(candidateID);
  // Read from the baseline alone, and used for the keys of both setups. The diff doesn't wait for
  // it, but is computed again when it arrives.
  const { data: chassisSpec } = useGetCarSetupSpecForSetupSheetFlexQuery(
    { id: baselineID ?? '' },
    { enabled: !!baselineID, select: ({ carSetup }) => carSetup?.chassisSpec },
  );
  const diff = useMemo(() => {
    // Undefined stands for setups that aren't chosen or loaded yet. Two equal setups give a diff
    // with empty lists instead, and another text.
    if (!baseline || !candidate) return undefined;
    const values = diffOfSetups(baseline, candidate, chassisSpec);
    return nestDiff(values.map(([key, value]) => [readableKey(key, chassisSpec), value]));
  }, [baseline, candidate, chassisSpec]);
  return (
    <section aria-labelledby="package-preview">
      <h2 id="package-preview" className="mb-1 text-xs text-muted">
        Package content preview:
      </h2>
      <div className="border border-line p-2">
        {baseline && candidate && isOtherCar(baseline, candidate) && (
          <p className="pb-1 text-muted">Parts and weights stay on their car, and are no part of the package.</p>
        )}
        {!diff && <p className="text-muted">Select two setups to compare changes</p>}
        {diff && !diff.groups.length && !diff.values.length && (
          <p className="text-muted">There are no changes between the selected setups</p>
        )}
        {diff && (diff.groups.length > 0 || diff.values.length > 0) && (
          <table className="w-full table-fixed">
            <thead className="text-left text-xs text-muted">
              <tr className="[&>th]:border-b [&>th]:border-line [&>th]:px-2 [&>th]:pb-1 [&>th]:font-medium">
                <th>Path</th>
                <th>Baseline</th>
                <th>Candidate</th>
              </tr>
            </thead>
            <tbody>
              <PackageDiffTree group={diff} level={0} />
            </tbody>
          </table>
        )}
      </div>
    </section>
  );
}

function textOf(value: unknown): ReactNode {
  // Null and undefined look the same here, but 0 and false are values and get printed.
  if (value === null || value === undefined) return '--';
  if (typeof value === 'number') return plainText(value);
  // Null is handled above, so an object here is a real one. It is written as JSON, since String
  // would give only [object Object].
  return typeof value === 'object' ? JSON.stringify(value) : String(value);
}

/** The values of a group, and the groups within it. */
const PackageDiffTree = ({ group: { values, groups }, level }: { group: DiffGroup; level: number }) => (
  <>
    {values.map(({ name, value }) => (
      <tr key={name} className="[&>td]:px-2 [&>td]:py-0.5 [&>td]:align-top [&>td]:wrap-anywhere">
        <td style={{ paddingLeft: 8 + 12 * level }}>{name}</td>
        <td>{textOf(value.baseline)}</td>
        <td>{textOf(value.candidate)}</td>
      </tr>
    ))}
    {groups.map((group, at) => (
      <Fragment key={group.name}>
        <tr>
          <th
            colSpan={3}
            scope="rowgroup"
            style={{ paddingLeft: 8 + 12 * level }}
            className={
              level === 0
                ? `pt-2 pb-1 text-left text-md font-semibold text-strong ${at ? 'border-t border-line' : ''}`
                : 'text-left font-medium text-muted'
            }
          >
            {level === 0 ? keyToTitle(group.name) : group.name}
          </th>
        </tr>
        <PackageDiffTree group={group} level={level + 1} />
      </Fragment>
    ))}
  </>
);
