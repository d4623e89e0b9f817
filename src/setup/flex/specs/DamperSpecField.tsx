import { pathOf } from '../../../api/edits/record-path.ts';
import { notNullish } from '../../../domain/guards.ts';
import { CustomTooltipWrapper } from '../../../ui/CustomTooltipWrapper.tsx';
import { useSetupFlexContext } from '../../runtime/SetupContext.tsx';
import { FieldNote } from '../FieldHint.tsx';
import { FlexSetupSheetField } from '../FlexSetupSheetField.tsx';
import type { LayoutFieldProps } from '../layout-field.ts';
import { placeOf } from './offered-specs.ts';
import { SpecificationSelect } from './SpecificationSelect.tsx';
import { specificationKinds } from './specification-kinds.ts';

type Place = 'frontLeft' | 'frontRight' | 'rearLeft' | 'rearRight' | 'front' | 'rear';

/** The damper, and how far each of its adjusters is open. */
export function DamperSpecField(props: LayoutFieldProps) {
  const { fieldKey, label, showInline, backgroundColour, userCanEdit } = props;
  const place = placeOf(fieldKey) as Place;
  const specification = useSetupFlexContext(({ carSetup }) => carSetup?.[place]?.damper?.specification);
  const adjusters = specification?.damperAdjusters?.filter(notNullish);

  const select = <SpecificationSelect {...props} kind={specificationKinds.damper} />;
  const fields = adjusters?.map(({ name }, index) => {
    const list = `${place}.damper.adjusters`;
    return (
      <div key={index} className="min-w-0 flex-1">
        {!showInline && <AdjusterName name={name ?? ''} />}
        <FlexSetupSheetField
          name={showInline ? `${list}[${index}].value` : `${list}.${index}.value`}
          path={pathOf(`${list}[${index}].value`)}
          type="number"
          unit="clicks"
          textAlign="center"
          aria-label={`${label} ${name ?? index + 1}`}
          backgroundColour={backgroundColour}
          userCanEdit={userCanEdit}
        />
      </div>
    );
  });
  const below = fields ?? <FieldNote>Select spec to show adjusters</FieldNote>;
  return showInline ? (
    <div className="flex min-w-0 gap-1">
      <div className="min-w-0 flex-2">{select}</div>
      {below}
    </div>
  ) : (
    <div className="min-w-0">
      {select}
      <div className="flex min-w-0 gap-1">{below}</div>
    </div>
  );
}

/** On two lines, since the names of a damper's adjusters differ by their ends: "Bump LS", "Bump HS". */
function AdjusterName({ name }: { name: string }) {
  const [first, ...rest] = name.split(' ');
  return (
    <CustomTooltipWrapper content={name} className="block cursor-default text-center text-2xs leading-3 text-muted">
      <span className="block truncate print:overflow-visible">{first}</span>
      <span className="block truncate print:overflow-visible">{rest.join(' ') || '\u00a0'}</span>
    </CustomTooltipWrapper>
  );
}
