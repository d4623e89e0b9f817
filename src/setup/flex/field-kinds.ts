import { CustomSpecField } from '../blocks/CustomSpecField.tsx';
import { CustomSimulationPayloadField } from './CustomSimulationPayloadField.tsx';
import { endsWith, type FieldKind, startsWith } from './layout-field.ts';
import { PartField } from './parts/PartField.tsx';
import { PartTrackingField } from './parts/PartTrackingField.tsx';
import { SetupCalculationField } from './parts/SetupCalculationField.tsx';
import {
  BallastField,
  CommentsField,
  NumberValueField,
  SimulationSwitch,
  SpecificationValueField,
  TargetPressureField,
  TextValueField,
} from './plain-fields.tsx';
import { AeroElementPositionSelect } from './specs/AeroFields.tsx';
import { AntiRollBarField } from './specs/AntiRollBarField.tsx';
import { DamperSpecField } from './specs/DamperSpecField.tsx';
import { DifferentialConfigSelect } from './specs/DifferentialConfigSelect.tsx';
import { selectOf } from './specs/SpecificationSelect.tsx';
import { specificationKinds as specs } from './specs/specification-kinds.ts';

/**
 * What shows each kind of field key. The first row that matches counts, so the narrower stands before the wider. Letter
 * case counts: "helperSpring.specification" doesn't end with "spring.specification".
 */
export const fieldKinds: readonly FieldKind[] = [
  { matches: endsWith('kinematicsExternalSpec'), View: selectOf(specs.kinematicsExternal) },
  { matches: endsWith('kinematicsInternalSpec'), View: selectOf(specs.kinematicsInternal) },
  { matches: endsWith('spring.specification'), View: selectOf(specs.spring) },
  { matches: endsWith('bevelSet.specification'), View: selectOf(specs.bevelSet) },
  { matches: endsWith('dropGear.specification'), View: selectOf(specs.dropGear) },
  { matches: endsWith('differentialSpec'), View: selectOf(specs.differential) },
  { matches: endsWith('differentialConfig'), View: DifferentialConfigSelect },
  { matches: startsWith('powertrainCentral.gears'), View: selectOf(specs.gear) },
  { matches: endsWith('gearbox.specification'), View: selectOf(specs.gearbox) },
  { matches: endsWith('helperSpring.specification'), View: selectOf(specs.helperSpring) },
  { matches: endsWith('reboundSpring.specification'), View: selectOf(specs.reboundSpring) },
  { matches: endsWith('torsionBar.specification'), View: selectOf(specs.torsionBar) },
  { matches: endsWith('damper.specification'), View: DamperSpecField },
  { matches: endsWith('Stop.specification'), View: selectOf(specs.stop) },
  { matches: endsWith('antiRollBar.specification'), View: AntiRollBarField },
  { matches: startsWith('aeroPackage.specification'), View: selectOf(specs.aeroPackage) },
  { matches: startsWith('aero.'), View: AeroElementPositionSelect },
  { matches: startsWith('custom.'), View: TextValueField },
  { matches: startsWith('customSimulationPayloadEnabled'), View: SimulationSwitch },
  { matches: startsWith('customSimulationPayload'), View: CustomSimulationPayloadField },
  { matches: startsWith('spec'), View: CustomSpecField },
  { matches: startsWith('tracking'), View: PartTrackingField, isReadOnly: true },
  { matches: (key) => key === 'info.setupComments', View: CommentsField },
  { matches: startsWith('info.'), View: TextValueField },
  { matches: startsWith('calculations.'), View: SetupCalculationField, isReadOnly: true },
  { matches: startsWith('part.'), View: PartField },
  { matches: endsWith('.pTyreTarget'), View: TargetPressureField },
  { matches: startsWith('mBallasts.'), View: BallastField },
  { matches: (key) => /\.specification\.[^.]+$/.test(key), View: SpecificationValueField, isReadOnly: true },
  { matches: () => true, View: NumberValueField },
];
