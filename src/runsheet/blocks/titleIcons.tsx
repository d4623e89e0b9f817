/*
 * Supplies the extras that stand beside certain block titles: an explanation of the lap
 * thresholds, and for tyres the details of the fitted set and a link to the event. The block
 * container looks them up by the title's text, so a title reworded elsewhere loses its icons
 * without any error. The tyre entry takes the set's ID from the run sheet context and hands it
 * down to a summary that does its own query.
 */
import type { ComponentType } from 'react';
import { useGetTyreSetInfosByIdsQuery } from '../../api/generated/operations/GetTyreSetInfosByIds.ts';
import type { tyreSetVars } from '../../api/generated/types.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { Info, Link } from '../../ui/icons.ts';
import { EventLink } from './EventLink.tsx';

const thresholdsHint =
  'A lap with a lap time below a threshold gets the lap type to the left of it. Out, in and out/in laps do not change. Leave time empty to assign the "rest"';

/** What stands at the end of some blocks' titles, by title. */
export const titleIcons: Record<string, ComponentType | undefined> = {
  // Each entry is a component, not an element, which is why a hook may be called inside it.
  Tyres: () => (
    <>
      <TyreSetInfoIcon tyreSetID={useRunSheetContext(({ runSheet }) => runSheet?.tyreSetID)} />
      <EventLink icon={Link} label="Edit the event" />
    </>
  ),
  'Lap Type Thresholds': () => <Icon icon={Info} content={thresholdsHint} className="mx-1 text-muted" />,
};

/** Says what set is on the car. It is read when somebody wants to know. */
const TyreSetInfoIcon = ({ tyreSetID }: { tyreSetID?: string | null }) => (
  <Icon
    icon={Info}
    contentElement={tyreSetID && <TyreSetSummary tyreSetID={tyreSetID} />}
    place="right"
    className="mx-1 text-muted"
  />
);

/**
 * The query belongs to this component, so it starts only once the summary is mounted.
 */
function TyreSetSummary({ tyreSetID }: { tyreSetID: string }) {
  const { data, isLoading } = useGetTyreSetInfosByIdsQuery({ ids: [tyreSetID] });
  const tyreSet = data?.tyreSets?.items?.[0];
  // No set while loading is not yet an answer; afterwards it means that the ID led to nothing.
  if (!tyreSet) return isLoading ? 'Loading...' : 'Unknown tyre set';
  return (
    <div className="text-center">
      <b>{tyreSet.name || 'Not Specified'}</b>
      <p>{tyreSet.comment}</p>
      <div className="mt-1 flex gap-4 text-left">
        <Axle title="FRONT" left={tyreSet.tyreFL} right={tyreSet.tyreFR} />
        <Axle title="REAR" left={tyreSet.tyreRL} right={tyreSet.tyreRR} />
      </div>
    </div>
  );
}

type Tyre = tyreSetVars['tyreFL'];

/**
 * The mileage is the larger of the two sides, with a missing one as 0, divided by 1000: 84000 on
 * the left and none on the right show as 84 km.
 */
const Axle = ({ title, left, right }: { title: string; left: Tyre; right: Tyre }) => (
  <div>
    <b>{title}</b>
    <div>Brand: {left?.manufacturer || 'Not Specified'}</div>
    <div>Compound: {left?.compound || 'Not Specified'}</div>
    <div>Total Mileage: {Math.max(left?.mileage ?? 0, right?.mileage ?? 0) / 1000} km</div>
  </div>
);
