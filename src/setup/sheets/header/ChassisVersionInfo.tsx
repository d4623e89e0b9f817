/*
 * Lets somebody pick a chassis specification and then one of its versions. Only the version
 * belongs to the setup, through the field chassisSpecID; the specification is local state that
 * decides which versions are listed. The listed specifications come from one query, and the
 * helpers for versions sort them and tell which are released. A stored version that isn't released
 * gets a warning sign and a tooltip.
 */
import { useState } from 'react';
import { useGetAllSpecificationsQuery } from '../../../api/generated/operations/GetAllSpecifications.ts';
import { dateText } from '../../../domain/clock-text.ts';
import { notNullish } from '../../../domain/guards.ts';
import { versionText } from '../../../domain/version-text.ts';
import { timeLocale } from '../../../frame/base/timeLocale.ts';
import { CustomTooltipWrapper } from '../../../ui/CustomTooltipWrapper.tsx';
import { useClock } from '../../../ui/domain/useClock.ts';
import { TriangleAlert } from '../../../ui/icons.ts';
import { StyledSelectSmall } from '../../../ui/StyledSelectSmall.tsx';
import { SetupSheetField } from '../../fields/SetupSheetField.tsx';
import { Box, Line, SetupIssueLines } from '../../flex/SetupSheetInfoBoxes.tsx';
import { useSetupContext } from '../../runtime/SetupContextProvider.tsx';
import { type ChassisVersion, isReleased, releaseTime, versionsOf } from './chassis-versions.ts';

/**
 * Only this one page of up to 1000 entries is requested. A stored version that isn't among them
 * still gets its own option below, built from the setup's chassisSpec.
 */
const everyChassis = { filter: { prevIterationID: null, type: 'CHASSIS' as const }, perPage: 1000 };

/**
 * A version can count as released by its flag alone. Without a usable date it shows just the
 * version text, with no brackets.
 */
function textOf(version: ChassisVersion): string {
  const time = releaseTime(version);
  const text = versionText(version);
  return time === undefined ? text : `${text} - [${dateText(time, { locale: timeLocale() })}]`;
}

/** Which version of which chassis specification the setup is for. */
export function ChassisVersionInfo() {
  useClock();
  const chassisSpecID = useSetupContext(({ carSetup }) => carSetup?.chassisSpecID);
  const ownSpec = useSetupContext(({ carSetup }) => carSetup?.chassisSpec);
  const mayChoose = useSetupContext(({ userCanEdit, carSetup }) => userCanEdit && !carSetup?.isLocked);
  const items = useGetAllSpecificationsQuery(everyChassis).data?.specifications?.items;
  // The check narrows the union of specification types to the one that has iterations, which
  // versionsOf needs.
  const specs = (items ?? []).filter(notNullish).filter((spec) => 'iterationIDs' in spec);
  // Some specifications have no root ID. With iterationIDs ['a', 'b'] and no root, the ID is 'a'.
  // Options and lookups must both use this function, or the chosen value finds no specification.
  const idOf = (spec: (typeof specs)[number]) => spec.rootSpecificationID ?? spec.iterationIDs?.[0] ?? '';
  const own = specs.find(({ iterationIDs }) => !!chassisSpecID && iterationIDs?.includes(chassisSpecID));
  // Only narrows the choice of the version: it isn't stored.
  const [chosenID, setChosenID] = useState<string>();
  // A choice made here wins. Before that, the select follows the specification that contains the
  // stored version.
  const shownID = chosenID ?? (own && idOf(own)) ?? '';
  const versions = versionsOf(specs.find((spec) => idOf(spec) === shownID));
  // Searched in the setup's own specification and not in the shown one, so the warning about an
  // unreleased version stays while somebody looks through another chassis.
  const version = versionsOf(own).find(({ _id }) => _id === chassisSpecID);
  const isDraft = !!version && !isReleased(version);
  // The stored version gets an extra option when the listed versions lack it, as while the query
  // loads or when another chassis is shown. Without it the select would have no option for its own
  // value.
  return (
    <Box grow="min-w-57 flex-1">
      <SetupIssueLines />
      <Line label="Spec">
        <StyledSelectSmall
          name="chassisSpec"
          aria-label="Spec"
          value={shownID}
          onChoose={setChosenID}
          disabled={!mayChoose}
        >
          <option value="">{'\u00a0'}</option>
          {specs.map((spec) => (
            <option key={idOf(spec)} value={idOf(spec)}>
              {spec.name}
            </option>
          ))}
        </StyledSelectSmall>
      </Line>
      <CustomTooltipWrapper
        className="block"
        content={
          isDraft
            ? 'Using an UNRELEASED version may result in future incompatibility if any of the associated elements are removed'
            : ''
        }
      >
        <Line label="Version">
          <div className="flex items-center gap-1">
            {isDraft && <TriangleAlert size={14} className="shrink-0 text-error" role="img" aria-label="Unreleased" />}
            <div className="min-w-0 flex-1">
              <SetupSheetField name="chassisSpecID" type="select" savesChoice textAlign="left" aria-label="Version">
                <option value="">{'\u00a0'}</option>
                {chassisSpecID && !versions.some(({ _id }) => _id === chassisSpecID) && (
                  <option value={chassisSpecID}>
                    {ownSpec?.name} {versionText(ownSpec)}
                  </option>
                )}
                {versions.map((one) => (
                  <option key={one._id} value={one._id}>
                    {textOf(one)}
                  </option>
                ))}
              </SetupSheetField>
            </div>
          </div>
        </Line>
      </CustomTooltipWrapper>
    </Box>
  );
}
