/*
 * Confirms the release of a draft under a typed version number and then leads to the version that
 * follows it. To help with the number, it loads the draft and the version before it and shows what
 * `recommendedRelease` makes of their differences. The recommendation is a hint: the typed text
 * isn't checked against it.
 */
import { useState } from 'react';
import { useGetChassisSpecByIdQuery } from '../../api/generated/operations/GetChassisSpecById.ts';
import { useReleaseChassisSpecificationMutation } from '../../api/generated/operations/ReleaseChassisSpecification.ts';
import type { ChassisSpecIterationVars } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { specificationsPaths } from '../../frame/base/paths.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { ArrowRight } from '../../ui/icons.ts';
import { StyledInput } from '../../ui/stateful-form/StyledInput.tsx';
import { useLeavePage } from '../../ui/useLeavePage.ts';
import { chassisSpecIn, chassisSpecQueries } from '../version/chassis-spec.ts';
import { recommendedRelease } from './recommendation.ts';

/**
 * Without an id the query is disabled and the result is undefined, which `recommendedRelease`
 * treats like a missing version. The empty string merely satisfies the type of the variable.
 */
const useSpec = (id: string | null) =>
  useGetChassisSpecByIdQuery({ id: id ?? '' }, { enabled: !!id, select: chassisSpecIn }).data;

/** Closes a version for good, under the number that the person gives it. */
export function ReleaseModal({ open, setOpen, row }: RowDialogProps<ChassisSpecIterationVars>) {
  // Starts empty, which keeps the Release button disabled until something other than blanks is
  // typed.
  const [version, setVersion] = useState('');
  const leave = useLeavePage();
  // The release changes this version and may add a following one, so the lists and comparisons are
  // refreshed along with the spec itself.
  const release = useWrite({
    useMutation: useReleaseChassisSpecificationMutation,
    done: 'Chassis specification released successfully',
    failed: 'Unable to release chassis specification',
    refresh: [
      ...chassisSpecQueries,
      'GetAllChassisSpecs',
      'GetChassisSpecForChassisSpecVersionPage',
      'CompareChassisSpecs',
    ],
  });
  // A first version has no `prevIterationID`, so its recommendation is 'Initial Release'.
  const recommended = recommendedRelease(useSpec(row._id), useSpec(row.prevIterationID));
  // If the write rejects, neither the closing nor the move to another page happens. The caller
  // swallows the rejection, and the dialog stays open with the typed number.
  const confirm = async () => {
    const answer = await release({ chassisSpecID: row._id, version: version.trim() });
    setOpen(false);
    // The answer carries the iteration that comes after the released one. If it has none, the
    // person stays on this page.
    const id = answer.releaseChassisSpec?.iteratedChassisSpec?._id;
    if (id) leave(specificationsPaths.getIdPath({ id }), { replace: true });
  };
  return (
    <ModalConfirm
      title="Release Confirmation"
      open={open}
      setOpen={setOpen}
      primaryButton
      confirmButtonLabel="Release"
      disableSaveButton={!version.trim()}
      onConfirm={() => confirm().catch(() => {})}
    >
      <p>Release {row.version} for all users? Once released, this version cannot be removed.</p>
      <p className="mt-4">Please enter a version below to increment the released spec to.</p>
      <div className="mx-auto my-3 w-fit border border-line px-4 py-2">
        <p className="font-semibold text-strong">Versioning Convention</p>
        <p>(Major.Minor.Patch)</p>
        {recommended === 'Initial Release' && <p>Initial release version is at users' discretion</p>}
      </div>
      <p>
        Recommended Release: <strong className="text-strong">{recommended}</strong>
      </p>
      <div className="my-3 flex items-center justify-center gap-3">
        <span className="text-strong">{row.version || '-'}</span>
        <ArrowRight size={14} aria-hidden />
        <StyledInput
          containerClassName="w-32"
          aria-label="New version"
          value={version}
          onChange={({ currentTarget }) => setVersion(currentTarget.value)}
        />
      </div>
      <p>Please note this action is irreversible</p>
    </ModalConfirm>
  );
}
