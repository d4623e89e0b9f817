/*
 * Offers the results of one simulation type in a table, so that the channel names found in one of
 * them can fill a dropdown elsewhere. Choosing a result hands its names to the caller as tree
 * entries and closes the dialog. Nothing is kept here: the caller holds both the list and the open
 * state.
 */
import type { EnumSimResultSimType } from '../../api/generated/enumerations/EnumSimResultSimType.ts';
import { useGetSimResultsForSimChannelSearchModalQuery } from '../../api/generated/operations/GetSimResultsForSimChannelSearchModal.ts';
import { present } from '../../domain/guards.ts';
import type { TreeEntry } from '../../domain/reading-positions.ts';
import { readableDayCommaTime } from '../../domain/time.ts';
import { Button } from '../../ui/Button.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { InfoModal } from '../../ui/dialog/InfoModal.tsx';
import { useClock } from '../../ui/domain/useClock.ts';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';

/**
 * The caller owns the open state, and the dialog asks for a change through the setter, both when
 * it is closed and after a choice.
 */
type Props = {
  open: boolean;
  setOpen: (open: boolean) => void;
  /** Told of the channels that the chosen result has. */
  setTreeData: (channels: TreeEntry[]) => void;
  simType: EnumSimResultSimType;
};

/** Which channels there are, one of the newest results of a type tells. */
export function SimChannelSearchModal({ open, setOpen, setTreeData, simType }: Props) {
  useClock();
  const { data, isError } = useGetSimResultsForSimChannelSearchModalQuery({ simType });
  // Stays undefined until the query has answered, which sets waiting apart from an answer without
  // results.
  const results = data && present(data.simResults?.items);
  return (
    <InfoModal title="Find channels for sim result" open={open} setOpen={setOpen} modalGrowHorizontal>
      <p className="mb-2">
        Select a sim result to update the dropdown with the channels which are available in the sim result
      </p>
      {!results?.length && <DataState data={results} isError={isError} empty={`No results of the type ${simType}`} />}
      {!!results?.length && (
        <GridStyledTable
          headerItems={['Name', 'Latest Update', 'Channels', ''].map((label) => ({ label }))}
          rowKeys={results.map(({ _id }) => _id)}
          rowItems={results.map(({ data: channels, updatedAt }) => {
            // The empty array makes flatMap drop an entry without a name, and the set drops
            // repeats: vCar, null, vCar leaves one name. A result that leaves none can't be
            // selected.
            const names = new Set(present(channels).flatMap(({ channelName }) => channelName || []));
            const choose = () => {
              // A set keeps the order of insertion, so the dropdown lists the names as the result
              // first mentions them.
              setTreeData([...names].map((name) => ({ label: name, value: name })));
              setOpen(false);
            };
            const select = (
              <Button condensed disabled={names.size === 0} onClick={choose}>
                Select
              </Button>
            );
            // The order of these four values has to match that of the header items above.
            return [simType, readableDayCommaTime(updatedAt), channels?.length ?? 0, select].map((value) => ({
              value,
            }));
          })}
        />
      )}
    </InfoModal>
  );
}
