/*
 * Turns the table data of an event into what can be written from it: a loading list, a CSV for the
 * authority and the input of a mileage report. The two downloads are built on click from the data
 * this was called with, so the caller has to call again when the data changes.
 */
import { uniqBy } from 'es-toolkit';
import { corners } from '../../domain/corners.ts';
import { notNullish } from '../../domain/guards.ts';
import { sortByName } from '../../domain/sorting.ts';
import { logger } from '../../frame/base/log.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import type { TyreTableProps } from '../grid/tyre-table-props.ts';
import { writeLoadingList } from '../report/writeLoadingList.ts';
import { dmsbFileName, dmsbRows, dmsbTyreOrder, downloadDmsbCsv } from './dmsb-list.ts';
import type { EventTyreTableData } from './useEventTyreTableData.ts';

/** All that go onto the truck. A set may be listed without its tyres, which have to be there all the same. */
export const loadedTyres = ({ sortedEventTyres, tyreSetEvent }: EventTyreTableData) =>
  uniqBy(
    [...sortedEventTyres, ...tyreSetEvent.flatMap((set) => corners.flatMap((corner) => set[`tyre${corner}`] ?? []))],
    ({ _id }) => _id,
  ).sort(sortByName);

/** What the tyre grid offers to write for an event. */
export function eventTyreFiles(data: EventTyreTableData): Pick<TyreTableProps, 'actions' | 'mileageReport'> {
  const { event, contestant, sortedEventTyres, tyreSetEvent, tyresWithoutSet } = data;
  const startNumber = contestant?.startNumber ?? '';
  const caption = `${event?.name ?? ''} Start Number ${startNumber}`;
  // Event 'Spa' and start number '7' give 'Loading_List_Spa_Car7.pdf'; with neither it is
  // 'Loading_List_event_Car.pdf'.
  const pdfOf = (what: string) => `${what}_${event?.name || 'event'}_Car${startNumber}.pdf`;
  return {
    mileageReport: {
      sessions: event?.sessions?.filter(notNullish) ?? [],
      caption,
      fileName: pdfOf('Mileage_Report'),
    },
    actions: [
      {
        title: 'Download Loading List',
        onClick: () =>
          void writeLoadingList(caption, loadedTyres(data), pdfOf('Loading_List')).catch((error) => {
            // The click handler does not wait for the writing, so a rejection has to be caught
            // here or it would go unhandled.
            logger.error('Writing the loading list has failed', error);
            showErrorNotification('Could not create the loading list');
          }),
      },
      {
        title: 'Export DMSB',
        // The order of the lists matters: a set's tyre is looked up by ID in the second, and the
        // third is appended as loose tyres.
        onClick: () =>
          downloadDmsbCsv(
            dmsbRows(dmsbTyreOrder(tyreSetEvent, sortedEventTyres, tyresWithoutSet), startNumber),
            dmsbFileName(event?.name, startNumber),
          ),
      },
    ],
  };
}
