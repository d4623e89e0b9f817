/*
 * Edits the list of power units inside the chassis form, where rows are appended and removed and
 * each row addresses its fields by its index. Each row can also open a model import, which works
 * on the stored specification and is therefore refused while the row's name is empty or unsaved.
 */
import { useFieldArray, useFormContext, useFormState, useWatch } from 'react-hook-form';
import { showErrorNotification } from '../../../frame/base/notifications.tsx';
import { Button, IconButton } from '../../../ui/Button.tsx';
import { Minus, Plus } from '../../../ui/icons.ts';
import { WarningMessage } from '../../../ui/WarningMessage.tsx';
import { CanopyModelButton } from '../../canopy/CanopyModelButton.tsx';
import { SpecField } from '../../fields/SpecField.tsx';
import { useChassisSpecContext } from '../../version/ChassisSpecContext.ts';

/** The engines that a car may have, each with a model of its own. The editor's Save stores them. */
export function PowerUnits() {
  const { isReadOnly } = useChassisSpecContext();
  // Rows are keyed by the id that the field array generates, not by their index. When the first of
  // two is removed, the second keeps its inputs while its path moves from powerUnits.1 to
  // powerUnits.0.
  const { fields, append, remove } = useFieldArray({ name: 'powerUnits' });
  return (
    <div className="flex max-w-160 flex-col items-start gap-1 pt-2">
      <WarningMessage isFixed level="neutral" condensed="px-2 py-1" text="All names must be unique" classNames="mx-0" />
      {fields.map(({ id }, place) => (
        <PowerUnit key={id} path={`powerUnits.${place}`} remove={() => remove(place)} />
      ))}
      {!isReadOnly && (
        <Button condensed icon={Plus} onClick={() => append({ name: '', simulationModels: null })}>
          Add Power Unit
        </Button>
      )}
    </div>
  );
}

function PowerUnit({ path, remove }: { path: string; remove: () => void }) {
  // The model button needs the _id of the specification, so it stays away until data is there.
  const { data, isReadOnly } = useChassisSpecContext();
  const [name, simulationModels] = useWatch({ name: [`${path}.name`, `${path}.simulationModels`] });
  const { getFieldState } = useFormContext();
  // Passing in the result of useFormState subscribes this row to changes of its name, so isDirty
  // is up to date on each render.
  const { isDirty } = getFieldState(`${path}.name`, useFormState({ name: `${path}.name` }));
  // Returns true to stop the import, after telling why. The empty name is tested first, so an
  // unnamed row gets that message whether it is dirty or not.
  const refuse = () => {
    if (!name) showErrorNotification('You need to set a name for the power unit.');
    // The model comes to the stored one of this name.
    else if (isDirty) showErrorNotification('Please save the power unit before you import a model for it.');
    return !name || isDirty;
  };
  return (
    <fieldset className="flex w-full min-w-0 items-start gap-2">
      <SpecField name={`${path}.name`} label="Name" required />
      <div className="flex shrink-0 items-center gap-1 pt-5">
        {data && (
          <CanopyModelButton
            modelType="POWER_UNIT"
            specification={{ _id: data._id, simulationModels }}
            powerUnitStatus={name}
            hasModel={!!simulationModels}
            refuse={refuse}
          />
        )}
        {!isReadOnly && <IconButton icon={Minus} label="Remove Power Unit" isBesideField onClick={remove} />}
      </div>
    </fieldset>
  );
}
