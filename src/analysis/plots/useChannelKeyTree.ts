import { useEffect } from 'react';
import type { TreeEntry } from '../../domain/reading-positions.ts';
import { logger } from '../../frame/base/log.ts';
import { useLocalStorageCompressed } from '../../frame/base/storage.ts';
import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';
import { useOverviewDataByIntention } from '../useOverviewDataByIntention.ts';
import { buildChannelKeyTree, type ChannelTarget } from './buildChannelKeyTree.ts';

const none: TreeEntry[] = [];
const keptAs = { plot: 'carOverview.plot.KeySelectTreeContent', table: 'setupOverviewKeySelectTreeContent' } as const;

/**
 * The channels that plots and filters offer, or a table. They were those of one run, and stay until somebody searches
 * again.
 */
export function useChannelKeyTree(target: ChannelTarget = 'plot') {
  const [tree, setTree] = useLocalStorageCompressed(keptAs[target], none);
  useChannelKeyTreeAutoFill(target, tree, setTree);
  return [tree, setTree] as const;
}

/** As long as there are none, the first loaded run gives them. */
function useChannelKeyTreeAutoFill(
  target: ChannelTarget,
  tree: readonly TreeEntry[],
  setTree: (tree: TreeEntry[]) => void,
) {
  const intendedFor = useFlexLayoutContext((layout) => layout.intendedFor);
  const isEmpty = tree.length === 0;
  const run = useOverviewDataByIntention(intendedFor, ({ loadedRunSheets }) =>
    isEmpty ? Object.values(loadedRunSheets)[0] : undefined,
  );
  useEffect(() => {
    if (!run) return;
    let isWanted = true;
    const timer = setTimeout(() => {
      buildChannelKeyTree(run, target).then(
        (found) => isWanted && setTree(found),
        (error) => logger.error('error generating channels', error),
      );
    }, 100);
    return () => {
      isWanted = false;
      clearTimeout(timer);
    };
  }, [run, target, setTree]);
}
