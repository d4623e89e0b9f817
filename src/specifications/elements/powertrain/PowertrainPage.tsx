/*
 * Puts together the powertrain page: the layout and the number of gears, the lists of elements,
 * and a folded table of power units. The two fields and the power units write to the surrounding
 * form, while the lists stand inside SavedSpecOnly.
 */
import { Folded } from '../../../ui/Folded.tsx';
import { EnumField } from '../../fields/EnumField.tsx';
import { SpecField } from '../../fields/SpecField.tsx';
import { SavedSpecOnly } from '../../version/SavedSpecOnly.tsx';
import { elementList } from '../elementList.tsx';
import { differentialKind } from './differentialKind.tsx';
import { bevelSetKind, dropGearKind, standardGearKind } from './gear-kinds.ts';
import { gearBoxKind } from './gearBoxKind.tsx';
import { PowerUnits } from './PowerUnits.tsx';

/**
 * The keys are the values of the field and the texts are only labels. The order here is the order
 * in which the choices are passed on.
 */
const layouts: Record<string, string> = {
  F4: 'F4: Front Engine 4WD',
  FF: 'FF: Front Engine FWD',
  FR: 'FR: Front Engine RWD',
  M4: 'M4: Mid Engine 4WD',
  MR: 'MR: Mid Engine RWD',
  R4: 'R4: Rear Engine 4WD',
  RR: 'RR: Rear Engine RWD',
};

/**
 * Made once when the module loads. A component created during a render would be a new type each
 * time, and React would mount its list afresh.
 */
const Gears = elementList(standardGearKind);
/**
 * The cast gives four kinds with different specifications one type for elementList and changes
 * nothing at run time. The titles also serve as React keys below, so they must differ.
 */
const others = [dropGearKind, bevelSetKind, differentialKind, gearBoxKind].map((kind) => ({
  title: kind.title,
  List: elementList(kind as typeof dropGearKind),
}));

export const PowertrainPage = () => (
  <div className="@container flex flex-col gap-3 p-3">
    <div className="grid max-w-144 grid-cols-[minmax(0,2fr)_minmax(0,1fr)] gap-4">
      <EnumField
        name="powertrain.layout"
        label="Layout"
        values={Object.keys(layouts)}
        labelOf={(layout) => layouts[layout]}
      />
      <SpecField name="powertrain.numGears" label="No. Gears" as="number" step={1} />
    </div>
    <SavedSpecOnly>
      <div className="grid gap-4 @min-[90rem]:grid-cols-[minmax(0,5fr)_minmax(0,6fr)]">
        <div className="h-96 @min-[90rem]:order-last @min-[90rem]:h-auto">
          <Gears />
        </div>
        <div className="flex min-w-0 flex-col gap-4">
          {others.map(({ title, List }) => (
            <div key={title} className="h-48">
              <List />
            </div>
          ))}
        </div>
      </div>
    </SavedSpecOnly>
    <Folded title="Power Units Table">
      <PowerUnits />
    </Folded>
  </div>
);
