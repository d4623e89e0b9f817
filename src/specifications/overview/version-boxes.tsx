// The boxes of the version history. Each shows what is stored, and a click has its say before anything changes.
import type { ICellRendererParams } from 'ag-grid-community';
import { useCompareChassisSpecsQuery } from '../../api/generated/operations/CompareChassisSpecs.ts';
import { useGetChassisAllQuery } from '../../api/generated/operations/GetChassisAll.ts';
import { useUpdateSpecificationMutation } from '../../api/generated/operations/UpdateSpecification.ts';
import type { ChassisSpecIterationVars } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { chassisSpecQueries } from '../version/chassis-spec.ts';

type Cell = ICellRendererParams<ChassisSpecIterationVars>;

/**
 * Handed to the cells through the grid's `context`, so that the page around the grid decides which
 * dialog a click opens.
 */
export interface VersionActions {
  release: (version: ChassisSpecIterationVars, isIdentical: boolean) => void;
}

/**
 * The tick follows the stored `released`, so a click doesn't set it: it passes the version to
 * `context.release`, and the box is ticked once the data says so.
 */
export function ReleaseBox({ data: version, context }: Cell & { context: VersionActions }) {
  const { _id = '', prevIterationID, released } = version ?? {};
  // A first version has nothing to be compared with, and a released one no longer needs it. Both
  // skip the query.
  const isCompared = !!prevIterationID && !released;
  const { isFetching, refetch } = useCompareChassisSpecsQuery(
    { chassisSpecId: _id, chassisSpecToCompareId: prevIterationID ?? '' },
    { enabled: isCompared },
  );
  // Others may have changed it since the page was opened.
  const release = async () => {
    // Asks again at the click rather than relying on the answer from the first render. Without
    // data the version is passed on as not identical.
    const isIdentical = isCompared && (await refetch()).data?.compareChassisSpecs;
    if (version) context.release(version, !!isIdentical);
  };
  return (
    <StyledCheckBox
      aria-label="Released"
      checked={!!released}
      disabled={!!released || (isCompared && isFetching)}
      onChange={() => void release()}
    />
  );
}

/**
 * The write that both switches below share. The version lists are refreshed after it, which is
 * what moves the tick, as the boxes hold no state of their own.
 */
const useSwitch = () =>
  useWrite({
    useMutation: useUpdateSpecificationMutation,
    failed: 'Unable to update chassis',
    refresh: [...chassisSpecQueries, 'GetAllChassisSpecs', 'GetChassisSpecForChassisSpecVersionPage'],
  });

/**
 * Switches `decommissioned` of an unreleased version, unless a car uses it or it has allowable
 * parent specifications. Both hooks run before the early return, since React needs them in the
 * same order on each render.
 */
export function DecommissionBox({ data: version }: Cell) {
  const cars = useGetChassisAllQuery().data?.chassisAll?.items;
  const update = useSwitch();
  if (!version) return null;
  const { _id: id, decommissioned, released, allowableParentSpecIDs } = version;
  // The checks don't look at the direction of the switch, so they hold back taking the tick away
  // as well. Until the cars have loaded, a click does nothing.
  const change = () => {
    // Of a car that is built to it nothing is said.
    if (!cars || cars.some((car) => car?.specificationID === id)) return;
    if (allowableParentSpecIDs?.length) return showErrorNotification('NO');
    // Sends the opposite of the value that is drawn, and no other field of the record.
    update.start({ id, currentChassisSpecID: id, record: { decommissioned: !decommissioned } });
  };
  return (
    <StyledCheckBox
      aria-label="Decommissioned"
      tooltip="You cannnot create new setups with a decommissioned specification."
      checked={!!decommissioned}
      disabled={!!released}
      onChange={change}
    />
  );
}

/**
 * Unlike the box above, it asks nothing about cars or parents: being unreleased is enough.
 */
export function SimulationBox({ data: version }: Cell) {
  const update = useSwitch();
  if (!version) return null;
  const { _id: id, simulationAvailable, released } = version;
  return (
    <StyledCheckBox
      aria-label="Available for simulation"
      checked={!!simulationAvailable}
      disabled={!!released}
      onChange={() =>
        update.start({ id, currentChassisSpecID: id, record: { simulationAvailable: !simulationAvailable } })
      }
    />
  );
}
