import { fieldKinds } from '../flex/field-kinds.ts';
import { endsWith, type FieldKind } from '../flex/layout-field.ts';
import { selectOf } from '../flex/specs/SpecificationSelect.tsx';
import { specificationKinds } from '../flex/specs/specification-kinds.ts';
import { useSetupContext } from '../runtime/SetupContextProvider.tsx';
import { CarARBFromSpecField } from './CarARBFromSpecField.tsx';

/** These cars' specifications don't say for which axle a differential is. */
const anyDifferential = { ...specificationKinds.differential, fits: undefined };

const kinds: readonly FieldKind[] = [
  { matches: endsWith('differentialSpec'), View: selectOf(anyDifferential) },
  { matches: endsWith('antiRollBar.specification'), View: CarARBFromSpecField },
  ...fieldKinds,
];

interface SpecificationFieldProps {
  /** "frontLeft.spring.specification", "powertrainRear.differentialSpec", "front.kinematicsInternalSpec". */
  of: string;
  'aria-label'?: string;
}

/** An element of the car that is chosen among those of its chassis specification, with its positions or adjusters. */
export function SpecificationField({ of, 'aria-label': label = of }: SpecificationFieldProps) {
  const userCanEdit = useSetupContext((view) => view.userCanEdit);
  const kind = kinds.find(({ matches }) => matches(of));
  return kind && <kind.View fieldKey={of} label={label} userCanEdit={userCanEdit} />;
}
