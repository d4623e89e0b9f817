/*
 * Lists the local connections of the logged-in person as menu entries, and sends the current run
 * sheet to the one clicked. The list is read anew after a minute at the earliest, unless something
 * else refreshes it.
 */
import { useGetLocalConnectionsForFlexSetupSheetQuery } from '../../api/generated/operations/GetLocalConnectionsForFlexSetupSheet.ts';
import { notNullish } from '../../domain/guards.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { useLatestRunSheet } from '../../runs/data/RunSheetContext.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { CloudUpload } from '../../ui/icons.ts';
import { Menu, type MenuEntry } from '../../ui/Menu.tsx';
import { sendRunSheetToLocalConnection } from './sendRunSheet.ts';

/**
 * Stands in while the list is loading, too, as there are no entries then either.
 */
const none: MenuEntry[] = [{ title: 'Your profile lists no local connections', disabled: true }];

export function SendRunSheetMenu() {
  const id = getUserID() ?? '';
  const { data } = useGetLocalConnectionsForFlexSetupSheetQuery({ id }, { enabled: !!id, staleTime: 60_000 });
  const latest = useLatestRunSheet();
  const entries = (data?.person?.localConnections ?? []).filter(notNullish).map((connection) => ({
    title: connection.host ?? '',
    onClick() {
      // Read at the click, not while rendering, so the run sent is the one shown at that moment.
      const runSheetID = latest().runSheet?._id;
      // Nothing waits for the sending: it catches its own errors and shows them as a notification.
      if (runSheetID) void sendRunSheetToLocalConnection(connection, runSheetID);
    },
  }));
  return (
    <Menu
      trigger={<IconButton icon={CloudUpload} label="Send run sheet" />}
      entries={entries.length ? entries : none}
    />
  );
}
