/*
 * Draws the part of the damper form in which valvings are added, edited, plotted and removed. The
 * list holds the form's damperConfigs array and hands each entry its path, from which the entry
 * builds the names of its fields. Whether a plot is shown is state of the entry and not of the
 * form, so it isn't saved.
 */
import { useState } from 'react';
import { useFieldArray } from 'react-hook-form';
import { Button, IconButton } from '../../../ui/Button.tsx';
import { ChartLine, Plus, Trash2 } from '../../../ui/icons.ts';
import { NumberListField } from '../../fields/NumberListField.tsx';
import { SpecField } from '../../fields/SpecField.tsx';
import { useChassisSpecContext } from '../../version/ChassisSpecContext.ts';
import { DamperConfigPlot } from './DamperConfigPlot.tsx';

const curves = ['xMin', 'xMax', 'x', 'force', 'velocity', 'dampingForce', 'acceleration', 'inertanceForce'];
/**
 * Sets the eight curve names to null, as in { xMin: null, xMax: null, ... }, so a new config has
 * its whole forceTable from the start. Its plot then says that there is no data.
 */
const newConfig = { name: '', forceTable: Object.fromEntries(curves.map((name) => [name, null])) };

/** The valvings of a damper: its force over its velocity. */
export function DamperConfigList() {
  const { isReadOnly } = useChassisSpecContext();
  // No control is passed, so the list must stand inside a form provider. The generated id serves
  // as the key because places shift: removing place 0 turns damperConfigs.1 into damperConfigs.0,
  // yet that entry keeps its open plot.
  const { fields, append, remove } = useFieldArray({ name: 'damperConfigs' });
  return (
    <section className="flex min-w-0 flex-col items-start gap-2">
      <h3 className="font-semibold text-strong">Damper Configs</h3>
      {fields.map(({ id }, place) => (
        <DamperConfig key={id} path={`damperConfigs.${place}`} remove={() => remove(place)} />
      ))}
      {!isReadOnly && (
        <Button condensed icon={Plus} onClick={() => append(newConfig)}>
          Add Damper Config
        </Button>
      )}
    </section>
  );
}

function DamperConfig({ path, remove }: { path: string; remove: () => void }) {
  const { isReadOnly } = useChassisSpecContext();
  // The plot is mounted only while this is true, so a hidden one doesn't watch the curves.
  const [isPlotted, setPlotted] = useState(false);
  const plotText = `${isPlotted ? 'Hide' : 'Show'} plot`;
  return (
    <fieldset className="flex w-full min-w-0 flex-col gap-2 border border-line px-3 py-2">
      <div className="grid grid-cols-[minmax(0,2fr)_minmax(0,1fr)_minmax(0,1fr)_auto] items-start gap-x-3">
        <SpecField name={`${path}.name`} label="Name" required />
        <SpecField name={`${path}.forceTable.xMin`} label="xMin" as="number" />
        <SpecField name={`${path}.forceTable.xMax`} label="xMax" as="number" />
        <span className="flex items-center gap-1 pt-5">
          <Button condensed isBesideField icon={ChartLine} toolTip={plotText} onClick={() => setPlotted(!isPlotted)}>
            {plotText}
          </Button>
          {!isReadOnly && <IconButton icon={Trash2} label="Delete Damper Config" isBesideField onClick={remove} />}
        </span>
      </div>
      {isPlotted && <DamperConfigPlot path={path} />}
      <NumberListField name={`${path}.forceTable.force`} label="Force (F)" />
      <NumberListField name={`${path}.forceTable.velocity`} label="Velocity (v)" />
    </fieldset>
  );
}
