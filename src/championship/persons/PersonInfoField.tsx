/*
 * Draws the account fields of a person, for adding and for editing, inside a form whose values
 * live in the surrounding form state. Two roles steer it: the one chosen in the form decides
 * whether an acronym is asked for, and that of the logged-in user decides which roles are offered
 * and whether style and team appear. The options for style and team come from `usePersonLists`,
 * and the fields stay locked until these have loaded.
 */
import { useFormState } from 'react-hook-form';
import { EnumPersonRole } from '../../api/generated/enumerations/EnumPersonRole.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { RecordOptions } from '../../records/RecordOptions.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { usePersonLists } from './usePersonLists.ts';
import { usernameError } from './usernameError.ts';

const roles = Object.values(EnumPersonRole);

type PersonInfoFieldProps = {
  isEdit?: boolean;
  /** The rest of the record is not here yet. */
  isLoading?: boolean;
};

/** Who a person is, and the name and role of the account. */
export function PersonInfoField({ isEdit, isLoading }: PersonInfoFieldProps) {
  const lists = usePersonLists();
  // Locks the fields while either the option lists or the record itself are on their way, so
  // nothing is typed into a form that is still incomplete.
  const disabled = lists.isLoading || isLoading;
  // Without admin rights, adding a person offers the roles except ADMIN. When editing, ADMIN stays
  // among the options, since the record may already hold it and the locked select still has to
  // show it.
  const isAdmin = hasRequiredRoles(['ADMIN']);
  // Follows the form as it changes: choosing DRIVER shrinks the role to one column and puts the
  // acronym beside it, and another role takes the full width again.
  const role = useStatefulField('role').value;
  return (
    <div className="grid grid-cols-2 gap-2">
      <div className="col-span-2">
        <InputFormField name="name" label="Name" required disabled={disabled} />
      </div>
      <div className={role === 'DRIVER' ? '' : 'col-span-2'}>
        <InputFormField
          name="role"
          label="Role"
          as="select"
          required
          // Whoever could change roles could become an administrator.
          disabled={disabled || (isEdit && !isAdmin)}
          toolTip={isEdit && !isAdmin ? 'Only an administrator may change a role' : undefined}
        >
          <option value="" />
          {roles
            .filter((option) => isAdmin || isEdit || option !== 'ADMIN')
            .map((option) => (
              <option key={option}>{option}</option>
            ))}
        </InputFormField>
      </div>
      {role === 'DRIVER' && <InputFormField name="acronym" label="Acronym" disabled={disabled} />}
      <div className="col-span-2">
        <InputFormField name="username" label="Username" required validate={usernameError} disabled={disabled} />
      </div>
      <div className="col-span-2">
        <InputFormField name="email" label="E-Mail (initial password sent here)" disabled={disabled} />
      </div>
      {isAdmin && (
        <>
          <InputFormField
            name="defaultRunSheetStyleID"
            label="RunSheet Style"
            as="select"
            // A new database has none to choose.
            required={!!lists.styles?.length}
            disabled={disabled}
          >
            <RecordOptions records={lists.styles} />
          </InputFormField>
          <InputFormField name="teamID" label="Team" as="select" disabled={disabled}>
            <RecordOptions records={lists.teams} />
          </InputFormField>
          {isEdit && <TeamNote />}
        </>
      )}
    </div>
  );
}

function TeamNote() {
  // Reading both properties subscribes this component to them, and the name limits that to the
  // team field.
  const { touchedFields, dirtyFields } = useFormState({ name: 'teamID' });
  // Either sign is enough: a field that was visited, or a value that differs from the one the form
  // started with.
  if (!touchedFields.teamID && !dirtyFields.teamID) return null;
  return (
    <p className="col-span-2 text-xs text-warning">
      After assigning a team, the user has to logout and login again to apply the team.
    </p>
  );
}
