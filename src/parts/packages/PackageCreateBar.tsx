/*
 * Takes a name and a method for the new package and starts the mutation with the two setups that
 * the page has chosen. The setups and the check of their chassis come in as props, while name and
 * method are held here. The button stays disabled until all of them are there, and while a request
 * is running.
 */
import { useState } from 'react';
import { EnumPackageMethod } from '../../api/generated/enumerations/EnumPackageMethod.ts';
import { useCreatePackageMutation } from '../../api/generated/operations/CreatePackage.ts';
import { useWrite } from '../../api/useWrite.ts';
import { Button } from '../../ui/Button.tsx';
import { StyledInput } from '../../ui/stateful-form/StyledInput.tsx';
import { StyledSelect } from '../../ui/stateful-form/StyledSelect.tsx';
import { packageQueries } from './package-form.ts';

interface PackageCreateBarProps {
  baselineID?: string;
  candidateID?: string;
  isSameChassisSpec: boolean;
}

/** Makes a package of what differs between two setups. */
export function PackageCreateBar({ baselineID, candidateID, isSameChassisSpec }: PackageCreateBarProps) {
  const [name, setName] = useState('Package Name');
  // Undefined until a method is chosen. Going back to the blank option turns its empty string into
  // undefined again, which disables the button.
  const [method, setMethod] = useState<EnumPackageMethod>();
  const create = useWrite({
    useMutation: useCreatePackageMutation,
    done: 'Package created',
    failed: 'Unable to create package',
    refresh: packageQueries,
  });
  // This is the last truthy value or the first falsy one, not a boolean, so use it only as a
  // condition. A name of spaces alone fails. The click handler checks both ids again, because a
  // disabled button doesn't narrow their types.
  const isReady = baselineID && candidateID && isSameChassisSpec && name.trim() && method;
  return (
    <div className="flex flex-wrap items-end gap-2">
      <div className="w-72">
        <StyledInput label="Name" value={name} onChange={({ target }) => setName(target.value)} />
      </div>
      <div className="w-40">
        <StyledSelect
          label="Method"
          value={method ?? ''}
          onChange={({ target }) => setMethod((target.value as EnumPackageMethod) || undefined)}
        >
          <option value="" />
          {Object.values(EnumPackageMethod).map((one) => (
            <option key={one}>{one}</option>
          ))}
        </StyledSelect>
      </div>
      <Button
        primary
        disabled={!isReady || create.isPending}
        isLoading={create.isPending}
        onClick={() =>
          baselineID &&
          candidateID &&
          create.start({ baselineSetupID: baselineID, candidateSetupID: candidateID, name, method })
        }
      >
        Create Package
      </Button>
    </div>
  );
}
