/*
 * Renders the form of an elastic element in two stages. Creating one asks for its name and
 * allowable places; editing adds the decommissioned box, the figures and, except for a torsion
 * bar, the force table. The element's type, read from the form, decides which figures there are
 * and in which unit the rate is given.
 */
import { useWatch } from 'react-hook-form';
import { DamperAndElasticReadingsAllowable } from '../../fields/DamperAndElasticReadingsAllowable.tsx';
import { ForceTableEditor } from '../../fields/ForceTableEditor.tsx';
import { SpecField } from '../../fields/SpecField.tsx';

/** Name, places and figures of a spring, a torsion bar or a bump rubber. A new one has no figures yet. */
export function ElasticSpecForm({ isCreation }: { isCreation: boolean }) {
  // Must stay above the early return, since React needs the same hooks in the same order on each
  // render.
  const [elasticType, kSpring] = useWatch({ name: ['elasticType', 'kSpring'] });
  if (isCreation)
    return (
      <>
        <SpecField name="name" label="Name" required />
        <DamperAndElasticReadingsAllowable />
      </>
    );
  // A torsion bar has its rate in torsional units, and neither a free length nor a force table.
  const isTorsionBar = elasticType === 'TORSION_BAR';
  // A bump rubber keeps its rate, free length and bump stop gap but has no droop stop gap or
  // damper setup length.
  const hasDefaults = elasticType !== 'BUMP_RUBBER';
  return (
    <>
      <div className="grid grid-cols-[minmax(0,1fr)_auto] items-center gap-4">
        <SpecField name="name" label="Name" required />
        <SpecField name="decommissioned" label="Decommissioned" as="checkbox" />
      </div>
      <DamperAndElasticReadingsAllowable />
      <div className="grid grid-cols-3 gap-x-4 gap-y-2 max-sm:grid-cols-1">
        <SpecField
          name="kSpring"
          label="Rate"
          unit={isTorsionBar ? 'torsionRates' : 'springRates'}
          // Whoever has just added it goes on with its figures.
          autoFocus={kSpring === null}
        />
        {!isTorsionBar && <SpecField name="xFree" label="Free Length" unit="lengths" />}
        {hasDefaults && <SpecField name="xDroopStopGapDefault" label="Droop Stop Gap" unit="lengths" />}
        <SpecField name="xBumpStopGapDefault" label="Bump Stop Gap" unit="lengths" />
        {hasDefaults && <SpecField name="xDamperSetupDefault" label="Damper Setup Length" unit="lengths" />}
      </div>
      {!isTorsionBar && <ForceTableEditor />}
    </>
  );
}
