/*
 * Draws the form for an anti-roll bar: name, state and a table of configurations, each with two
 * positions and a stiffness. It watches the configurations and warns as soon as two of them share
 * the same pair of positions.
 */
import { useWatch } from 'react-hook-form';
import { WarningMessage } from '../../../ui/WarningMessage.tsx';
import { RowsField } from '../../fields/RowsField.tsx';
import { numberColumn, placeColumn, textColumn } from '../../fields/row-columns.tsx';
import { SpecField } from '../../fields/SpecField.tsx';
import { duplicateText } from './duplicateText.ts';
import { hasDuplicatePositionPairs } from './hasDuplicatePositionPairs.ts';

export function AntiRollBarSpecForm({ isCreation }: { isCreation: boolean }) {
  // Watched so that the warning comes and goes while somebody types. The order within a pair
  // counts: '1' and '2' differ from '2' and '1'. Two freshly added rows are both blank and so
  // already count as duplicates.
  const configs = useWatch({ name: 'antiRollBarConfigs' });
  return (
    <>
      <div className="grid w-160 max-w-full grid-cols-[minmax(0,1fr)_auto] items-center gap-4">
        <SpecField name="name" label="Name" required />
        {!isCreation && <SpecField name="decommissioned" label="Decommissioned" as="checkbox" />}
      </div>
      {hasDuplicatePositionPairs(configs) && <WarningMessage condensed text={duplicateText('update')} />}
      <RowsField
        name="antiRollBarConfigs"
        title="Anti-RollBar Configs"
        newRow={{ position1: '', position2: '', kARB: null }}
        addText="Add Anti-RollBar Config"
        removeText="Delete Anti RollBar Config"
        columns={[
          placeColumn,
          textColumn('position1', 'Position 1'),
          textColumn('position2', 'Position 2'),
          numberColumn('kARB', 'Stiffness', { unit: 'torsionRates', fallbackUnit: 'NEWTON_METRES_PER_DEGREE' }),
        ]}
      />
    </>
  );
}
