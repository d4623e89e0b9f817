/*
 * Lets the user choose which part is built in at a place of the car, and offers a button that
 * copies the chosen part or creates one. The options are loaded when the field gets focus, so
 * until then the label comes from the part in the setup. A choice is held in local state while the
 * change is under way and gives way once the setup reports another part. In the secondary delta
 * view a read-only field with the difference replaces the select and the button.
 */
import { countBy } from 'es-toolkit';
import { useMemo, useState } from 'react';
import { fetcher } from '../../../api/fetcher.ts';
import { GetPartsForSetupSheetFlexSelectDocument } from '../../../api/generated/operations/GetPartsForSetupSheetFlexSelect.ts';
import { useGetUserAndTeamIdQuery } from '../../../api/generated/operations/GetUserAndTeamId.ts';
import type { GetPartsForSetupSheetFlexSelectQuery } from '../../../api/generated/types.ts';
import { useApiQuery } from '../../../api/hooks.ts';
import { Withdrawn } from '../../../api/writeCheck.ts';
import { idInChassisSpec } from '../../../domain/chassis-spec-search.ts';
import { notNullish } from '../../../domain/guards.ts';
import { compareNaturally } from '../../../domain/sorting.ts';
import { hasRequiredRoles } from '../../../frame/base/loginChecks.ts';
import { IconButton } from '../../../ui/Button.tsx';
import { useDialog } from '../../../ui/dialog/useDialog.tsx';
import { Plus } from '../../../ui/icons.ts';
import { SearchSelect } from '../../../ui/SearchSelect.tsx';
import { PartCopyModal, PartCreateModal } from '../../../workspace/dialogRegistry.tsx';
import { SetupDiffReadonlyField } from '../../blocks/SetupDiffReadonlyField.tsx';
import { useSetupFieldDiffDisplay } from '../../blocks/useSetupFieldDiffDisplay.ts';
import type { PartInstance } from '../../runtime/part-instances.ts';
import { locationEnumToCamelCase } from '../../runtime/reading-locations.ts';
import { useSetupFlexContext } from '../../runtime/SetupContext.tsx';
import type { LayoutFieldProps } from '../layout-field.ts';
import { usePartChange } from './part-change.ts';
import { readPartKey } from './part-key.ts';

export interface PartSelectProps extends LayoutFieldProps {
  currentPartInstance?: PartInstance;
  /** The first iteration of the specification that the part is made to. */
  specID: string;
}

interface Option {
  value: string;
  label: string;
}

/**
 * An empty display name falls through to the reference as well, which "??" would not do.
 */
const nameOf = (part: { displayName: string | null; reference: string | null }) =>
  part.displayName || part.reference || '';

/**
 * The class names are written out because Tailwind finds only complete names in the source; one
 * put together from pieces would get no style.
 */
const alignments = { left: 'text-left', center: 'text-center', right: 'text-right' } as const;

/** Chooses which part of all that are made to a specification is built in. */
export function PartInstancePartSelect({ currentPartInstance: instance, specID, ...props }: PartSelectProps) {
  const { fieldKey, label, userCanEdit, backgroundColour, textAlign = 'left', hideAddPartButton } = props;
  const { readingLocation } = readPartKey(fieldKey);
  // Changes name every part by its specification, also where the key only says what kind it is of.
  const changeKey = `part.custom.${specID}.${locationEnumToCamelCase(readingLocation) ?? readingLocation}.select`;
  // A change may be recorded under the specification's key or under the key of the layout, and
  // either marks the field.
  const hasChanged = useSetupFlexContext(
    ({ changesByKey }) => changesByKey.has(changeKey) || changesByKey.has(fieldKey),
  );
  const isLocked = useSetupFlexContext(({ carSetup }) => !!carSetup?.isLocked);

  const stored = instance?.partID ?? '';
  // Doesn't depend on the options, which are empty until the first focus, so the built-in part has
  // its name from the start.
  const current = { value: stored, label: instance?.part ? nameOf(instance.part) : '' };
  const shown = useSetupFieldDiffDisplay({ changeKey, fieldKey, absoluteDisplayValue: current.label });
  const { options, isFetching, read } = useParts({ specID, currentPartID: stored, readingLocation });
  const { change, isPending, error } = usePartChange({ instance, specID, readingLocation });
  // The choice shows until the car has it. When another part arrives there, it means nothing any more.
  const [chosen, setChosen] = useState<{ option: Option; instead: string }>();
  // Say p1 is stored and p2 is picked: the choice remembers p1 as "instead" and p2 shows at once.
  // When the setup then holds p2, or p3 from somebody else, "instead" no longer matches and the
  // stored part shows again.
  const own = chosen?.instead === stored ? chosen.option : undefined;

  // Stands below the hooks, which have to run in both views.
  if (shown.isSecondaryDeltaView) {
    const { formattedDisplayValue, hasChanged } = shown;
    return (
      <SetupDiffReadonlyField
        formattedDisplayValue={formattedDisplayValue}
        hasChanged={hasChanged}
        textAlign={textAlign}
        aria-label={label}
      />
    );
  }
  return (
    <div className="flex min-w-0 items-center gap-1">
      <SearchSelect
        condensed
        aria-label={label}
        placeholder=""
        value={own ?? current}
        options={options}
        onChange={(option) => {
          // Picking the part that is already stored drops the local choice and starts no change.
          if (!option || option.value === stored) return setChosen(undefined);
          setChosen({ option, instead: stored });
          // The blank option has an empty value, which is sent as null for no part. A withdrawn
          // change takes the choice back. After any other failure the choice stays visible, and
          // the select shows the error state.
          change({ partID: option.value || null }).catch((error) => {
            if (error instanceof Withdrawn) setChosen(undefined);
          });
        }}
        onFocus={read}
        isLoading={isFetching}
        state={own && isPending ? 'inprogress' : own && error ? 'error' : 'idle'}
        hasChanged={hasChanged}
        isDisabled={!userCanEdit}
        locked={isLocked}
        backgroundColour={backgroundColour}
        textAlign={alignments[textAlign]}
      />
      {!hideAddPartButton && <AddPartButton partID={stored} specID={specID} label={label} />}
    </div>
  );
}

/** Makes a part like the chosen one, or a first one. */
function AddPartButton({ partID, specID, label }: Record<'partID' | 'specID' | 'label', string>) {
  const chassisSpec = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec);
  const chassisSpecID = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpecID);
  // With a part in place the dialog copies it; without one it creates a part. The specification
  // here is the first iteration, so its id goes through idInChassisSpec together with the setup's
  // chassis spec before the create dialog gets it.
  const { open, dialog } = useDialog((dialog) =>
    partID ? (
      <PartCopyModal {...dialog} partID={partID} />
    ) : (
      <PartCreateModal
        {...dialog}
        chassisSpecID={chassisSpecID}
        specificationID={idInChassisSpec(specID, chassisSpec)}
      />
    ),
  );
  const action = partID ? 'Copy part' : 'Create part';
  return (
    <>
      <IconButton icon={Plus} label={`${action}: ${label}`} toolTip={action} onClick={open} />
      {dialog}
    </>
  );
}

type Answer = GetPartsForSetupSheetFlexSelectQuery;

interface OfferedParts {
  specID: string;
  currentPartID: string;
  readingLocation?: string;
}

/** The parts to choose from. They are asked for anew each time that somebody comes to the field. */
function useParts({ specID: rootSpecificationID, currentPartID, readingLocation }: OfferedParts) {
  // Admins are not limited to a team, so for them the person isn't asked for and no team goes into
  // the request.
  const isAdmin = hasRequiredRoles(['ADMIN']);
  const person = useGetUserAndTeamIdQuery({}, { enabled: !isAdmin }).data?.whoami?.person;
  const teamIDs = !isAdmin && person?.teamID ? { teamIDs: [person.teamID] } : {};
  // Being disabled, the query doesn't load on mount. Only the read function returned below starts
  // it, which spares a sheet with many part fields a request for each.
  const { data, isFetching, refetch } = useApiQuery<Answer, Answer>(
    ['GetPartsForSetupSheetFlexSelect', { rootSpecificationID }],
    fetcher(GetPartsForSetupSheetFlexSelectDocument, { rootSpecificationID, currentPartID, ...teamIDs }),
    { enabled: false },
  );
  const options = useMemo(() => {
    // A part without listed places is offered everywhere, and one with places only where the
    // reading location is among them. The natural order puts P2 before P10.
    const parts = (data?.partsAdvancedFilter?.items ?? [])
      .filter(notNullish)
      .filter(({ readingLocationOverride: places }) => !places?.length || places.includes(readingLocation as never))
      .toSorted((a, b) => compareNaturally(a.reference, b.reference));
    // Counts only the parts left after the filter. Two called "Damper A" with references D1 and D2
    // become "Damper A (D1)" and "Damper A (D2)", while a name that occurs once stays bare. A part
    // named by its reference doesn't repeat it in brackets.
    const counts = countBy(parts, nameOf);
    const labelOf = (part: (typeof parts)[number]) => {
      const name = nameOf(part);
      // A copy is called like its original until somebody names it.
      return counts[name] > 1 && part.reference !== name ? `${name} (${part.reference})` : name;
    };
    // The blank entry comes first and lets the user leave the place without a part.
    return [{ value: '', label: '' }, ...parts.map((part) => ({ value: part._id, label: labelOf(part) }))];
  }, [data, readingLocation]);
  return { options, isFetching, read: () => void refetch() };
}
