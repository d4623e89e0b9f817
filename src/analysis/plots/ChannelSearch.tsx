/*
 * Offers a button that opens the channel search, whose result replaces the caller's list through
 * `setChannels`. The list itself is held by the caller; only whether the dialog is open is kept
 * here.
 */
import { useState } from 'react';
import type { TreeEntry } from '../../domain/reading-positions.ts';
import { PlainButton } from '../../ui/form/PlainButton.tsx';
import { Search } from '../../ui/icons.ts';
import type { ChannelTarget } from './buildChannelKeyTree.ts';
import { FindChannelsModal } from './FindChannelsModal.tsx';

type Channels = { target?: ChannelTarget; channels: TreeEntry[]; setChannels: (channels: TreeEntry[]) => void };

/** Finds out anew which channels there are. */
export function ChannelSearch({ target, channels, setChannels }: Channels) {
  const [isOpen, setOpen] = useState(false);
  // An empty list leaves the dropdown without choices, so the button turns to its error look and a
  // hint appears.
  const isEmpty = channels.length === 0;
  return (
    <div className="flex items-center gap-2">
      <PlainButton
        faIcon={Search}
        status={isEmpty ? 'error' : 'normal'}
        skipBase
        className="w-fit"
        onClick={() => setOpen(true)}
      >
        Search Channels for Dropdown
      </PlainButton>
      {isEmpty && <p className="text-error">Use the search button to fill your selection dropdown.</p>}
      {isOpen && <FindChannelsModal target={target} open setOpen={setOpen} setTreeData={setChannels} />}
    </div>
  );
}
