/*
 * Draws the tab with a unit select for each quantity and, beside them, the reference dimensions of
 * the chassis. Each field is named by its path under measurements and writes to the form around
 * it; nothing is loaded or saved here. The dimensions are given the unit choice 'lengths', which
 * is itself one of the selects. SpecFormFrame watches the same measurements object and provides it
 * to all tabs, so a new choice holds there before it is saved.
 */
import { returnReadableUnitString } from '../../domain/display-units.ts';
import { unitsOfQuantity } from '../../domain/units.ts';
import { Section } from '../../records/Section.tsx';
import { EnumField } from '../fields/EnumField.tsx';
import { SpecField } from '../fields/SpecField.tsx';
import { quantityOf, type UnitChoice } from '../version/units.ts';

/**
 * The Record type makes a choice without a label fail to compile. The keys do more than find
 * labels: their order is the order of the selects, and each one is a field name, so springRates is
 * edited at measurements.springRates. The options are looked up through quantityOf, which turns
 * the choice into the key that unitsOfQuantity has for it.
 */
const labels: Record<UnitChoice, string> = {
  angles: 'Angles:',
  angularCompliances: 'Angular Compliance:',
  angularTorqueCompliances: 'Angular Torque Compliance:',
  compliances: 'Compliances:',
  forces: 'Forces:',
  inertias: 'Inertias:',
  lengths: 'Lengths:',
  masses: 'Masses:',
  powers: 'Powers:',
  pressures: 'Pressures:',
  ratios: 'Ratios:',
  springRates: 'Spring Rates:',
  steeringRackRatios: 'Steering Rack Ratios:',
  temperatures: 'Temperatures:',
  torques: 'Torques:',
  torsionRates: 'Torsion Rates:',
  volumes: 'Volumes:',
};

/**
 * Shared by the bump plate and the toe select, so a method added here is offered in both.
 */
const methods = ['ANGLE', 'BOTH', 'LENGTH'];
/**
 * Makes a tooltip and calculates nothing. The two fields it explains take a formula, which is why
 * they are given no unit, unlike the lengths around them.
 */
const rideHeight = (axle: string) =>
  `Function to calculate ${axle} ride height from measurement: hRideMeasurement + hTyre`;

/** Two lengths side by side, front and rear. */
const Pair = ({ label, names }: { label: string; names: readonly [string, string] }) => (
  <div className="grid grid-cols-2 gap-x-4">
    <SpecField name={`measurements.${names[0]}`} label={`Front ${label}`} unit="lengths" />
    <SpecField name={`measurements.${names[1]}`} label={`Rear ${label}`} unit="lengths" />
  </div>
);

/** In which units all figures show, and the dimensions that others are measured from. */
export const MeasurementsPage = () => (
  <div className="grid grid-cols-2 items-start gap-4 p-3 max-lg:grid-cols-1">
    <Section title="Unit Setup" className="grid grid-cols-3 items-end gap-x-4 gap-y-0">
      {(Object.keys(labels) as UnitChoice[]).map((choice) => (
        <EnumField
          key={choice}
          name={`measurements.${choice}`}
          label={labels[choice]}
          values={Object.keys(unitsOfQuantity[quantityOf(choice)])}
          labelOf={returnReadableUnitString}
        />
      ))}
    </Section>
    <Section title="Chassis Measurement Setup">
      <div className="grid grid-cols-2 gap-x-4">
        <EnumField
          name="measurements.bumpPlateMeasurementMethod"
          label="Bump Plate Measurement Method"
          values={methods}
        />
        <EnumField name="measurements.toeMeasurementMethod" label="Toe Measurement Method" values={methods} />
      </div>
      <Pair label="Bump Plate Ref" names={['bumpPlateRefFront', 'bumpPlateRefRear']} />
      <Pair label="Toe Ref" names={['toeRefFront', 'toeRefRear']} />
      <div className="py-1">
        <SpecField
          name="measurements.inverseCamber"
          label="Inverse Camber"
          as="checkbox"
          toolTip="If true, positive camber is top leaning in. If false, negative camber is top leaning in."
        />
      </div>
      <div className="grid grid-cols-2 gap-x-4">
        <SpecField
          name="measurements.rideHeightCalcFront"
          label="Front Ride Height Calc"
          toolTip={rideHeight('front')}
        />
        <SpecField name="measurements.rideHeightCalcRear" label="Rear Ride Height Calc" toolTip={rideHeight('rear')} />
      </div>
      <Pair label="Track Width" names={['xTrackFront', 'xTrackRear']} />
      <SpecField name="measurements.xWheelbase" label="Wheelbase" unit="lengths" />
    </Section>
  </div>
);
