/*
 * Picks a baseline and a candidate setup, looks up the chassis specification of each, and passes
 * the result to the bar that creates the package and to a message beside the pickers. The preview
 * below gets only the two ids and loads the setups itself.
 */
import { useState } from 'react';
import { useGetChassisSpecIdForCarSetupQuery } from '../../api/generated/operations/GetChassisSpecIdForCarSetup.ts';
import { PageTitleHeader } from '../../ui/PageTitleHeader.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { PackageCreateBar } from './PackageCreateBar.tsx';
import { PackageDiffPreview } from './PackageDiffPreview.tsx';
import { PackageSetupPicker } from './PackageSetupPicker.tsx';

/**
 * The id is wrapped in an object so that a loaded setup without a specification, { id: null },
 * differs from one whose answer isn't there yet, undefined.
 */
const useChassisSpecID = (id = '') =>
  useGetChassisSpecIdForCarSetupQuery(
    { id },
    { enabled: !!id, select: ({ carSetup }) => ({ id: carSetup?.chassisSpecID ?? null }) },
  ).data;

/** A package from what was changed between two setups. */
export function PackageCreatePage() {
  const [baselineID, setBaselineID] = useState<string>();
  const [candidateID, setCandidateID] = useState<string>();
  const [baseline, candidate] = [useChassisSpecID(baselineID), useChassisSpecID(candidateID)];
  // Both answers must be present first, or two that are still loading would compare as equal.
  const isSameChassisSpec = !!baseline && !!candidate && baseline.id === candidate.id;
  const setups = { baselineID, candidateID, isSameChassisSpec };
  return (
    <div className="flex max-w-320 flex-col gap-3">
      <PageTitleHeader title="Create a package" />
      <PackageCreateBar {...setups} />
      <div className="grid items-start gap-4 lg:grid-cols-[1fr_1fr_16rem]">
        <PackageSetupPicker label="Baseline" onChange={setBaselineID} />
        <PackageSetupPicker label="Candidate" onChange={setCandidateID} />
        <PackageSetupMessage {...setups} isKnown={!!baseline && !!candidate} />
      </div>
      <PackageDiffPreview baselineID={baselineID} candidateID={candidateID} />
    </div>
  );
}

interface PackageSetupMessageProps {
  baselineID?: string;
  candidateID?: string;
  isSameChassisSpec: boolean;
  isKnown: boolean;
}

function PackageSetupMessage({ baselineID, candidateID, isSameChassisSpec, isKnown }: PackageSetupMessageProps) {
  if (!baselineID || !candidateID)
    return <WarningMessage level="neutral" text="Select two setups to compare changes" />;
  // Equal ids need no answer from the server, so this comes before the check for loading.
  if (baselineID === candidateID)
    return <WarningMessage level="yellow" text="There are no differences between the selected setups" />;
  // While an answer is missing isSameChassisSpec is false, and without this line the warning about
  // different specs would show too early.
  if (!isKnown) return null;
  return isSameChassisSpec ? (
    <WarningMessage level="success" text="Both setups are using the same chassis spec" />
  ) : (
    <WarningMessage text="The two selected setups are from different chassis specs" />
  );
}
