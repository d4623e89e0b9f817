/*
 * Lets the user pick the specification that a group's parts have in the car. The select shows what
 * is stored in the setup, and a new choice goes through choose, which removes, updates or adds
 * part instances depending on what is there. Until the refreshed setup brings the new
 * specification, the choice is kept in local state and shown as in progress; a failed write drops
 * it.
 */
import { useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { AddPartInstanceDocument } from '../../api/generated/operations/AddPartInstance.ts';
import { RemovePartInstanceDocument } from '../../api/generated/operations/RemovePartInstance.ts';
import { UpdatePartInstanceDocument } from '../../api/generated/operations/UpdatePartInstance.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { getSpecFromChassisSpec, idInChassisSpec } from '../../domain/chassis-spec-search.ts';
import { notNullish } from '../../domain/guards.ts';
import { positionsOf } from '../../domain/reading-positions.ts';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import { FieldNote } from '../flex/FieldHint.tsx';
import type { LayoutFieldProps } from '../flex/layout-field.ts';
import { partInstancesOf } from '../runtime/part-instances.ts';
import { type ChassisSpec, type FlexSetup, useLatestSetup, useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { setupQueries } from '../runtime/setupQueries.ts';

type Group = NonNullable<NonNullable<NonNullable<ChassisSpec['specificationGroups']>[number]>>;

/**
 * The parts are found by the group they were built in for, not by their specification, so they are
 * still found after that has changed.
 */
const instancesOf = (groupID: string, setup: FlexSetup | null | undefined) =>
  partInstancesOf(setup).filter(({ specificationGroupID }) => specificationGroupID === groupID);

/** Gives the parts of a group another specification, builds them in at all their places, or takes them out. */
async function choose({ group, setup, chosenID }: { group: Group; setup: FlexSetup; chosenID: string }) {
  const { chassisAssemblyID: parentID } = setup;
  const instances = instancesOf(group._id, setup);
  // An empty choice takes out the parts at all places. The requests go out together, and the
  // result waits for all of them.
  if (!chosenID) return Promise.all(instances.map(({ _id }) => fetcher(RemovePartInstanceDocument, { id: _id })()));
  if (instances.length) {
    // The reference to a particular part is cleared along with the change of specification.
    const record = { partID: null, specificationID: chosenID };
    return Promise.all(instances.map(({ _id }) => fetcher(UpdatePartInstanceDocument, { id: _id, record })()));
  }
  // The places come from the first specification in the group, whichever one was chosen.
  const { readingsRequired } = group.specifications?.find(notNullish) ?? {};
  // Without an assembly to build into, or without places, nothing is sent and the call still
  // succeeds.
  if (!parentID || !readingsRequired) return [];
  // The group id is what lets instancesOf find these parts again later.
  const place = { parentID, specificationID: chosenID, specificationGroupID: group._id };
  return Promise.all(
    positionsOf(readingsRequired).map((readingLocation) =>
      fetcher(AddPartInstanceDocument, { record: { ...place, readingLocation: readingLocation as never } })(),
    ),
  );
}

/** Which specification of a group the car's parts have: "specGroup.<group>.specification". */
export function SpecGroupSpecificationSelect({ fieldKey, label, userCanEdit, ...look }: LayoutFieldProps) {
  // "specGroup.g1.specification" gives "g1".
  const groupID = fieldKey.split('.')[1];
  const group = useSetupFlexContext(({ carSetup }) =>
    carSetup?.chassisSpec?.specificationGroups?.find((one) => one?._id === groupID),
  );
  const setupID = useSetupFlexContext(({ carSetup }) => carSetup?._id);
  // The first part speaks for the whole group, since choose gives all of them the same
  // specification. Without any part this is empty, which selects the blank option.
  const storedID =
    useSetupFlexContext(({ carSetup }) =>
      idInChassisSpec(instancesOf(groupID, carSetup)[0]?.specificationID, carSetup?.chassisSpec),
    ) ?? '';
  // Looked up in the whole chassis, so that a specification which has left the group still has a
  // name to show.
  const storedName = useSetupFlexContext(
    ({ carSetup }) => getSpecFromChassisSpec(storedID, carSetup?.chassisSpec)?.name,
  );
  const isLocked = useSetupFlexContext(({ carSetup }) => !!carSetup?.isLocked);
  const hasAssembly = useSetupFlexContext(({ carSetup }) => !!carSetup?.chassisAssemblyID);
  const latest = useLatestSetup();
  const save = useWrite({
    useMutation: inSteps(choose),
    failed: 'Unable to change the specification',
    refresh: setupQueries(setupID),
  });
  // The choice shows until the car has it.
  const [chosen, setChosen] = useState<{ id: string; instead: string }>();
  // With "a" stored and "b" chosen, "b" shows as in progress. Once the stored id is no longer "a",
  // the choice lapses by itself, so success needs no clearing. The test is for undefined because
  // an empty id is a real choice: taking the parts out.
  const underWay = chosen && chosen.instead === storedID && chosen.id !== storedID ? chosen.id : undefined;
  if (!group) return <FieldNote>'Spec Group Not Found'</FieldNote>;

  const offered = group.specifications?.filter(notNullish) ?? [];

  async function onChoose(id: string) {
    // Takes the setup as it is at this moment, so that choose works on the current parts and not
    // on those of the last render.
    const { carSetup } = latest();
    if (!group || !carSetup || id === storedID) return;
    setChosen({ id, instead: storedID });
    // Dropping the choice puts the select back to what is stored.
    await save({ group, setup: carSetup, chosenID: id }).catch(() => setChosen(undefined));
  }
  return (
    <StyledSelectSmall
      aria-label={label}
      value={underWay ?? storedID}
      state={underWay !== undefined ? 'inprogress' : 'idle'}
      onChange={() => {}}
      onChoose={onChoose}
      locked={isLocked}
      disabled={!userCanEdit || !hasAssembly}
      backgroundColour={look.backgroundColour}
      textAlign={look.textAlign}
    >
      <option value="" />
      {/* What is built in shows, also when the group doesn't have it any more. */}
      {storedID && !offered.some(({ _id }) => _id === storedID) && <option value={storedID}>{storedName}</option>}
      {offered.map(({ _id, name }) => (
        <option key={_id} value={_id} children={name} />
      ))}
    </StyledSelectSmall>
  );
}
