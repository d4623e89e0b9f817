import { downloadFile } from '../../frame/base/downloadFile.ts';
import { Button } from '../../ui/Button.tsx';
import { Download } from '../../ui/icons.ts';
import { type StandingRow, standingsFile } from './championship-standings.ts';

export const ExportStandingsButton = ({ rows }: { rows: readonly StandingRow[] }) => (
  // Of a text the browser would put an ending behind the name.
  <Button
    icon={Download}
    onClick={() => downloadFile('ChronalisImport', standingsFile(rows), 'application/octet-stream')}
  >
    Export Standing to CHX
  </Button>
);
