/*
 * Draws the damper of one corner, where the maker narrows the list of models and the model decides
 * which adjusters get a field. Maker and model are read from the setup and not kept as state here,
 * so a change to the setup redraws the lists and the adjusters below them. Each choice also gets a
 * function that tells which clicks have to be emptied along with it.
 */
import { difference, uniq } from 'es-toolkit';
import { useMemo } from 'react';
import { valueAt } from '../../../api/edits/record-path.ts';
import { setupPathOf } from '../../../api/edits/setup-path.ts';
import { hasRequiredRoles } from '../../../frame/base/loginChecks.ts';
import { CarField } from '../../fields/CarField.tsx';
import { ChoiceField, type ChoiceFieldProps } from '../../fields/ChoiceField.tsx';
import { useLatestSetup } from '../../runtime/SetupContext.tsx';
import { useSetupContext } from '../../runtime/SetupContextProvider.tsx';
import type { BlockPartProps } from '../car.ts';
import { describeValue } from '../describeValue.ts';
import { options } from '../options/options.ts';
import { SheetGroup, SheetLine } from './SheetGroup.tsx';

type Corner = 'frontLeft' | 'frontRight' | 'rearLeft' | 'rearRight';

/** "BLS" of "BumpLS". */
const shortNameOf = (adjuster: string) => adjuster.replace('Bump', 'B').replace('Rebound', 'R');

/** The damper of a corner: its maker, its model, and how far each of the model's adjusters is open. */
export function DamperGroup({ at, car }: BlockPartProps) {
  // Dampers are listed by axle, so "frontLeft" and "frontRight" offer the same ones. A car without
  // any ends up with empty lists and no line of adjusters.
  const dampers = car.dampers?.[at.startsWith('front') ? 'front' : 'rear'];
  const maker = useSetupContext(({ carSetup }) => carSetup?.[at as Corner]?.damper?.manufacturer);
  const model = useSetupContext(({ carSetup }) => carSetup?.[at as Corner]?.damper?.spec);
  const latest = useLatestSetup();
  // A stored maker that this axle's list doesn't have finds no models, which leaves the second
  // list empty and hides the adjusters.
  const models = dampers?.find((one) => one.maker === maker)?.models;
  const makerOptions = useMemo(() => options(...(dampers ?? []).map((one) => one.maker)), [dampers]);
  const modelOptions = useMemo(() => options(...(models ?? []).map(({ name }) => name)), [models]);
  const adjusters = models?.find(({ name }) => name === model)?.adjusters ?? [];
  /** Clicks stay where another damper has an adjuster of that name. */
  const clicksLeftBy = (kept: readonly { adjusters: readonly string[] }[] = []) => {
    const adjustersOf = (some: typeof kept) => some.flatMap(({ adjusters }) => adjusters);
    const all = adjustersOf((dampers ?? []).flatMap((one) => one.models));
    // Going from a model with `fourWay` to one with `twoWay` keeps BumpLS and ReboundLS and loses
    // BumpHS and ReboundHS. With nothing kept, every adjuster known for the axle is lost.
    const lost = difference(uniq(all), adjustersOf(kept)).map((adjuster) => `${at}.damper.NDamper${adjuster}`);
    // Reads the setup when the choice is made, not as it was last drawn. An adjuster at 0 clicks
    // counts as filled and is emptied too; one without a value is left out of the result.
    const isFilled = (name: string) => valueAt(latest().carSetup, setupPathOf(name)) != null;
    return Object.fromEntries(lost.filter(isFilled).map((name) => [name, null]));
  };
  const below: Record<string, ChoiceFieldProps['below']> = {
    // Until the model is chosen, it may be any of the maker's.
    manufacturer: (chosen) => clicksLeftBy(dampers?.find((one) => one.maker === chosen)?.models),
    spec: (chosen) => clicksLeftBy(models?.filter(({ name }) => name === chosen)),
  };
  const choice = (value: string, label: string, list: typeof makerOptions) => {
    const name = `${at}.damper.${value}`;
    // Without the roles that the value asks for, a plain `CarField` takes the place of the list,
    // and gets neither the options nor `below`.
    if (!hasRequiredRoles(describeValue(car, name).roles)) return <CarField car={car} label={label} value={name} />;
    return <ChoiceField name={name} label={label} path={setupPathOf(name)} options={list} below={below[value]} />;
  };
  return (
    <SheetGroup label="Damper">
      <SheetLine>
        {choice('manufacturer', 'Manufacturer', makerOptions)}
        {choice('spec', 'Spec', modelOptions)}
        <CarField
          car={car}
          value={`${at}.damper.xDamperMax`}
          label="max Stroke"
          leastDecimals={1}
          isRead={car.dampers?.isStrokeDerived}
        />
      </SheetLine>
      {adjusters.length > 0 && (
        <SheetLine>
          {adjusters.map((adjuster) => (
            <CarField
              key={adjuster}
              car={car}
              value={`${at}.damper.NDamper${adjuster}`}
              label={shortNameOf(adjuster)}
            />
          ))}
        </SheetLine>
      )}
    </SheetGroup>
  );
}
