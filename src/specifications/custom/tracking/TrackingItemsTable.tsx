/*
 * Sets up the table of tracking items by passing columns and dialogs to `trackedTable`. The two
 * limit columns share one helper that picks the field by the kind of item: for "warning" it reads
 * `warningCumulativeValue` if the item adds up, and `warningValue` if not. `limitText` then turns
 * the figure into text with the help of the item. The item named "RunDistance" can be edited but
 * not removed.
 */
import { Icon } from '../../../ui/Icon.tsx';
import { Check, X } from '../../../ui/icons.ts';
import { trackedTable } from './trackedTable.tsx';
import { limitText, type TrackingItem } from './tracking-item.ts';
import { CreateTrackingItemModal, EditTrackingItemModal, RemoveTrackingItemModal } from './tracking-item-dialogs.tsx';

/** The one that holds: an item that adds up has limits of its own for the sum. */
const limit = (of: 'critical' | 'warning') => (item: TrackingItem) => (
  <span className="whitespace-nowrap">
    {limitText(item[`${of}${item.cumulativeCalculation ? 'CumulativeValue' : 'Value'}`], item)}
  </span>
);

export const TrackingItemsTable = trackedTable<TrackingItem>({
  word: 'Tracking Item',
  listOf: (spec) => spec.trackingItems,
  columns: {
    Name: ({ name }) => name,
    Active: ({ active }) => <Icon icon={active ? Check : X} content={active ? 'Active' : 'Not active'} />,
    Description: ({ description }) => description,
    // An item may have no source; its cell stays empty then.
    Source: ({ trackingSource }) => trackingSource?.name,
    Operator: ({ operator }) => operator,
    Warning: limit('warning'),
    Limit: limit('critical'),
  },
  CreateModal: CreateTrackingItemModal,
  EditModal: EditTrackingItemModal,
  RemoveModal: RemoveTrackingItemModal,
  // Every part has its mileage.
  isRemovable: ({ name }) => name !== 'RunDistance',
});
