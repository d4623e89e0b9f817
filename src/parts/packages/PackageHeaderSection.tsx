/*
 * Edits the name, the chassis version and the two flags of a package. The form stores only the id
 * of a version, so the specification shown in the first select is worked out by searching for the
 * one that contains it. A choice of another specification is kept in local state until one of its
 * versions is picked, and only then does the form value change.
 */
import { type ReactNode, useState } from 'react';
import { useGetChassisSpecsForCarSetupCreateModalQuery } from '../../api/generated/operations/GetChassisSpecsForCarSetupCreateModal.ts';
import { present } from '../../domain/guards.ts';
import { versionText } from '../../domain/version-text.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { StyledSelect } from '../../ui/stateful-form/StyledSelect.tsx';

interface PackageHeaderSectionProps {
  isPublished: boolean;
  /** Beside the name. */
  children: ReactNode;
}

/** What the package is called, and for which version of a chassis it is. */
export function PackageHeaderSection({ isPublished, children }: PackageHeaderSectionProps) {
  // Despite its name, this holds the id of an iteration, not of the specification in the first
  // select.
  const { value: chassisSpecID, onChange } = useStatefulField('chassisSpecID');
  // Undefined follows the form value, an empty string is the blank option, and anything else is a
  // specification whose version isn't chosen yet.
  const [chosenID, setChosenID] = useState<string>();
  const { data: specs } = useGetChassisSpecsForCarSetupCreateModalQuery(undefined, {
    select: ({ specifications }) => present(specifications?.items).filter((spec) => 'iterations' in spec),
  });
  if (!specs) return <p>...loading</p>;

  const own = specs.find(({ iterations }) => iterations?.some((one) => one?._id === chassisSpecID));
  // If the form holds a version of A, own and chosen are both A. Picking B changes only chosen:
  // the version select goes blank and says that the package is still for A. Picking a version of B
  // makes B the own one.
  const chosen = chosenID === undefined ? own : specs.find(({ _id }) => _id === chosenID);
  const versions = present(chosen?.iterations);
  const ownVersion = present(own?.iterations).find(({ _id }) => _id === chassisSpecID);
  return (
    <>
      <div className="flex items-end gap-2">
        <div className="min-w-0 flex-1">
          <InputFormField name="name" label="Name" required disabled={isPublished} />
        </div>
        {children}
      </div>
      <div className="grid grid-cols-2 gap-2 lg:grid-cols-[1fr_1fr_auto_auto] lg:items-center">
        <StyledSelect
          label="Chassis Specification"
          disabled={isPublished}
          value={chosen?._id ?? ''}
          onChange={({ target }) => setChosenID(target.value)}
        >
          <option value="" />
          {specs.map(({ _id, name }) => (
            <option key={_id} value={_id}>
              {name}
            </option>
          ))}
        </StyledSelect>
        <StyledSelect
          label="Version"
          disabled={isPublished}
          value={chosen === own ? chassisSpecID : ''}
          // Until a version is chosen, the package stays what it was for.
          errorMessage={own && chosen !== own ? `Still for ${own.name} ${versionText(ownVersion)}` : undefined}
          onChange={({ target }) => {
            onChange(target.value);
            // With a version picked, the local choice is dropped and the form leads again. With
            // the blank one, own is lost, so the specification is kept here or its select would go
            // blank too.
            setChosenID(target.value ? undefined : chosen?._id);
          }}
        >
          <option value="" />
          {versions.map((version) => (
            <option key={version._id} value={version._id}>
              {versionText(version)}
            </option>
          ))}
        </StyledSelect>
        <InputFormField
          as="checkbox"
          name="useAsCopyReference"
          label="Use as Setup Copy Reference"
          disabled={isPublished}
        />
        <InputFormField as="checkbox" name="isActive" label="Active" disabled={isPublished} />
      </div>
    </>
  );
}
