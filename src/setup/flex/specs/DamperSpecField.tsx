/*
 * Shows the damper selector and, for the chosen damper, one number field of clicks per adjuster.
 * The adjusters come from the specification, while the values are read and saved at the matching
 * index in the setup. Inline, selector and fields share one row; otherwise the fields stand in a
 * grid under two lines of adjuster names.
 */
import { Fragment } from 'react';
import { pathOf } from '../../../api/edits/record-path.ts';
import { notNullish } from '../../../domain/guards.ts';
import { CustomTooltipWrapper } from '../../../ui/CustomTooltipWrapper.tsx';
import { FieldNote } from '../FieldHint.tsx';
import { FlexSetupSheetField } from '../FlexSetupSheetField.tsx';
import type { LayoutFieldProps } from '../layout-field.ts';
import { placeOf } from './offered-specs.ts';
import { SpecificationSelect } from './SpecificationSelect.tsx';
import { specificationKinds } from './specification-kinds.ts';
import { useChosenSpec } from './useChosenSpec.ts';

/** The damper, and how far each of its adjusters is open. */
export function DamperSpecField(props: LayoutFieldProps) {
  const { fieldKey, label, showInline, backgroundColour, userCanEdit } = props;
  const place = placeOf(fieldKey);
  const specification = useChosenSpec('damper', fieldKey);
  // Stays undefined when no specification is found, which is different from an empty list: only
  // undefined brings up the note further down.
  const adjusters = specification?.damperAdjusters?.filter(notNullish);

  const select = <SpecificationSelect {...props} kind={specificationKinds.damper} />;
  // The name of the specification is part of the key, so choosing a differently named damper
  // mounts new inputs instead of reusing those of the former one.
  const fields = adjusters?.map(({ name }, index) => {
    // The field name is spelt with brackets inline and with dots otherwise, but the path comes
    // from the bracket form in both layouts.
    const list = `${place}.damper.adjusters`;
    return (
      <div key={`${specification?.name} ${index}`} className="row-start-3 min-w-0 flex-1">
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
      <div className="grid auto-cols-fr gap-x-1 [--field-padding:2px]">
        {adjusters && <AdjusterNames names={adjusters.map(({ name }) => name ?? '')} />}
        {below}
      </div>
    </div>
  );
}

/** On two lines, with the word that neighbours share over all of them: "Bump" over "LS" and "HS". */
function AdjusterNames({ names }: { names: readonly string[] }) {
  const look = 'block min-w-0 cursor-default truncate text-center text-2xs leading-3 text-muted print:overflow-visible';
  // Only the first word can be shared; the rest goes on the second line. A name of one word leaves
  // that line with a non-breaking space.
  const words = names.map((name) => name.split(' '));
  return words.map(([first, ...rest], index) => {
    const next = words.findIndex(([other], at) => at > index && other !== first);
    const end = next < 0 ? names.length : next;
    return (
      <Fragment key={index}>
        {first !== words[index - 1]?.[0] && (
          <span className={look} style={{ gridRow: 1, gridColumn: `${index + 1} / ${end + 1}` }}>
            {first}
          </span>
        )}
        <CustomTooltipWrapper content={names[index]} className={look} style={{ gridRow: 2, gridColumn: index + 1 }}>
          {rest.join(' ') || '\u00a0'}
        </CustomTooltipWrapper>
      </Fragment>
    );
  });
}
