/*
 * Edits a force table as two separate lists, displacement and force, and draws them against each
 * other. The list fields and the plot meet in the form's values: a change in a field re-renders
 * this editor through the watch, and the plot takes its figures from there.
 */
import { useWatch } from 'react-hook-form';
import { useSpecUnit } from '../version/units.ts';
import { CurvePlot } from './CurvePlot.tsx';
import { NumberListField } from './NumberListField.tsx';
import { type NumberList, typedList } from './number-list.ts';
import { SpecField } from './SpecField.tsx';

/** The force of an element over the way that it is pressed, with its plot. */
export function ForceTableEditor() {
  // The same units go to the fields, the parsing and the plot. If they differed, a figure would be
  // read in one unit and shown in another.
  const [lengths, forces] = [useSpecUnit('lengths'), useSpecUnit('forces')];
  // Each value may be a list in SI, a text while its field is being typed in, or unset. `listOf`
  // makes a list of all three, an empty one where nothing is set.
  const [x, force]: (NumberList | string | null | undefined)[] = useWatch({
    name: ['forceTable.x', 'forceTable.force'],
  });
  // What is being typed already shows.
  const listOf = (value: NumberList | string | null | undefined, typedUnit: typeof lengths) =>
    typeof value === 'string' ? typedList(value, { typedUnit }) : (value ?? []);
  return (
    <fieldset className="min-w-0 border-t border-line-soft pt-2">
      <legend className="pr-2 font-semibold text-strong">Force Table</legend>
      <div className="grid grid-cols-[minmax(0,1fr)_minmax(0,3fr)] gap-4 max-sm:grid-cols-1">
        <div className="flex min-w-0 flex-col gap-2">
          <SpecField name="forceTable.xMin" label="xMin" as="number" />
          <SpecField name="forceTable.xMax" label="xMax" as="number" />
          <NumberListField name="forceTable.x" label="Displacement (x)" typedUnit={lengths} />
          <NumberListField name="forceTable.force" label="Force (f)" typedUnit={forces} />
        </div>
        <div className="h-60 min-w-0">
          <CurvePlot
            x={{ title: 'Displacement', values: listOf(x, lengths), unit: lengths }}
            y={{ title: 'Force', values: listOf(force, forces), unit: forces }}
          />
        </div>
      </div>
    </fieldset>
  );
}
