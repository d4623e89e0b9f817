import { useMemo } from 'react';
import { type Path, valueAt } from '../../api/edits/record-path.ts';
import { setupPathOf } from '../../api/edits/setup-path.ts';
import { fieldText } from '../../domain/field-text.ts';
import type { ServerValue } from '../../domain/values.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { cn } from '../../ui/cn.ts';
import { Labelled } from '../../ui/Labelled.tsx';
import { NonEditableValueField } from '../../ui/NonEditableValueField.tsx';
import { useSetupContext } from '../runtime/SetupContextProvider.tsx';
import type { Car } from '../sheets/car.ts';
import { type DescribedValue, describeValue } from '../sheets/describeValue.ts';
import { ChoiceField } from './ChoiceField.tsx';
import { optionElements } from './option-elements.tsx';
import { SetupSheetField, type SetupSheetFieldProps } from './SetupSheetField.tsx';

type Look = Pick<
  SetupSheetFieldProps,
  'leastDecimals' | 'label' | 'aria-label' | 'hideUnits' | 'suffix' | 'textColour' | 'className'
>;

export interface CarFieldProps extends Look {
  car: Car;
  /** The path of the value in the setup. How it is shown and typed stands in the car's description. */
  value: string;
  /** Shown, but not typed here. */
  isRead?: boolean;
  /** Stands for a value that is read and that its list doesn't have. */
  unknown?: string;
}

/** A value of the setup, as its car model describes it. Some are for some people to change, and for the others to read. */
export function CarField({ car, value: name, isRead, unknown, ...look }: CarFieldProps) {
  const described = describeValue(car, name);
  const { options, partOf, roles, ...kind } = described;
  const path = useMemo(() => setupPathOf(partOf?.path ?? name), [partOf, name]);
  if (isRead) return <ReadValue path={path} described={described} unknown={unknown} {...look} />;
  if (!hasRequiredRoles(roles))
    return <ReadValue path={path} described={described} changeKey={partOf?.path ?? name} {...look} />;
  const isFigure = !!kind.typedUnit || kind.type === 'number';
  const textAlign = isFigure && !options ? ('right' as const) : undefined;
  const field = { ...kind, ...look, name, path, textAlign, converter: partOf, changeKey: partOf?.path };
  return options ? <ChoiceField {...field} options={options} /> : <SetupSheetField {...field} />;
}

interface ReadValueProps extends Look, Pick<CarFieldProps, 'unknown'> {
  path: Path;
  described: DescribedValue;
  /** For what others change: it is marked like a field. */
  changeKey?: string;
}

/** On the ground of what has changed nothing is grey. */
const changed = 'rounded-sm bg-changed text-black [&>span]:text-inherit';

function ReadValue({ path, described, unknown, changeKey = '', label, ...look }: ReadValueProps) {
  const { options, partOf, roles: _, ...kind } = described;
  const stored: ServerValue = useSetupContext(({ carSetup }) => valueAt(carSetup, path));
  const hasChanged = useSetupContext(({ changesByKey }) => changesByKey.has(changeKey));
  const own = partOf ? partOf.fromServer(stored) : stored;
  const text = fieldText(own, kind);
  const shown = options
    ? // What was stored shows, also when the list doesn't have it any more.
      { value: optionElements(options).byText.get(text)?.name ?? unknown ?? text }
    : { ...kind, value: own };
  // A figure must not be cut off, so it has the room that fields need for their edges.
  const className = cn('gap-1 px-0.5', hasChanged && changed, look.className);
  const textColour = hasChanged ? undefined : look.textColour;
  const value = <NonEditableValueField {...shown} {...look} className={className} textColour={textColour} />;
  return label ? <Labelled label={label}>{value}</Labelled> : value;
}
