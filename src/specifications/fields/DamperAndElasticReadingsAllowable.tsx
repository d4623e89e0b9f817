/*
 * Lets the user pick positions from a fixed list and stores their values, not the list's items,
 * under `readingsAllowable`. The tree gets its matching items back from those values, so the form
 * stays the only holder of the choice. Changing the positions also empties the older
 * `allowableSockets`, which are shown beneath.
 */
import { useMemo } from 'react';
import { useFormContext } from 'react-hook-form';
import { FieldLabel } from '../../ui/fieldLook.tsx';
import { TreeView } from '../../ui/form/TreeView.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { DeprecatedSockets } from './DeprecatedSockets.tsx';

const positions = [
  { label: 'Front', value: 'FRONT' },
  { label: 'Front Left', value: 'FRONT_LEFT' },
  { label: 'Front Right', value: 'FRONT_RIGHT' },
  { label: 'Rear', value: 'REAR' },
  { label: 'Rear Left', value: 'REAR_LEFT' },
  { label: 'Rear Right', value: 'REAR_RIGHT' },
];

/** Where on the car an element may be fitted. */
export function DamperAndElasticReadingsAllowable() {
  const { isReadOnly } = useChassisSpecContext();
  const { value, onChange, onBlur } = useStatefulField('readingsAllowable');
  const { value: sockets } = useStatefulField('allowableSockets');
  const { setValue } = useFormContext();
  // Filtering the fixed list gives the items in its own order, whatever the stored one: ['REAR',
  // 'FRONT'] shows as Front, Rear. An unset value chooses nothing.
  const chosen = useMemo(() => positions.filter((position) => value?.includes(position.value)), [value]);
  return (
    <div className="flex min-w-0 flex-col gap-2">
      <div>
        <div aria-hidden>
          <FieldLabel>Allowable Positions:</FieldLabel>
        </div>
        <TreeView
          data={positions}
          value={chosen}
          isReadOnly={isReadOnly}
          label="Allowable Positions"
          testid="allowable-positions"
          onChange={(next) => {
            onChange(next.map((position) => position.value));
            // A setup takes these for the answer as long as there are any.
            if (sockets?.length) setValue('allowableSockets', [], { shouldDirty: true });
            // The tree is given no blur handler, so each change also counts as leaving the field.
            onBlur();
          }}
        />
      </div>
      <DeprecatedSockets sockets={sockets} />
    </div>
  );
}
