/*
 * Builds the menus of the window as plain data, and the mail link for reporting an issue. An entry
 * carries only the name of a command, so running it is left to whoever gets the menus. The
 * environment decides which entries exist, and the version is merely shown. `issueMail` stands
 * apart from the menus: it takes the log folder and returns a finished address.
 */
import { deployment } from './deployment.ts';
import type { ShellEnvironment } from './environment.ts';

export interface MenuItem {
  /** "&" stands before the letter that chooses it. */
  label: string;
  /** "Ctrl+Plus"; "num" is the number pad. */
  key?: string;
  /** Without one the item only says something. */
  command?: string;
  /** Works by its key alone. */
  isHidden?: boolean;
}

export interface Menu {
  label: string;
  items: MenuItem[];
}

export function buildMenu({ hasDevelopmentMenus }: ShellEnvironment, version: string): Menu[] {
  // Gives a list of one or none, so that spreading it leaves no gap: without the development
  // menus, View begins with Full Screen.
  const development = (item: MenuItem) => (hasDevelopmentMenus ? [item] : []);
  return [
    { label: '&File', items: [{ label: '&Close', key: 'Ctrl+W', command: 'close' }] },
    {
      label: '&View',
      items: [
        ...development({ label: '&Reload', key: 'Ctrl+R', command: 'reload' }),
        { label: 'Toggle &Full Screen', key: 'F11', command: 'toggleFullScreen' },
        ...development({ label: 'Toggle &Developer Tools', key: 'Alt+Ctrl+I', command: 'toggleDeveloperTools' }),
        { label: 'Zoom Out', key: 'Ctrl+-', command: 'zoomOut' },
        { label: 'Zoom In', key: 'Ctrl+Plus', command: 'zoomIn' },
        { label: 'Reset Zoom', key: 'Ctrl+0', command: 'resetZoom' },
        { label: 'Zoom In', key: 'Ctrl+numadd', command: 'zoomIn', isHidden: true },
        { label: 'Zoom Out', key: 'Ctrl+numsub', command: 'zoomOut', isHidden: true },
        { label: 'Reset Zoom', key: 'Ctrl+num0', command: 'resetZoom', isHidden: true },
      ],
    },
    {
      label: 'Help',
      items: [
        { label: `Version ${version}` },
        { label: 'Website', command: 'openWebsite' },
        { label: 'Report an Issue (Email)', command: 'reportByMail' },
        { label: 'Report an Issue (Web)', command: 'reportOnWeb' },
      ],
    },
  ];
}

/** A link that opens a new message in the system's mail program. */
export function issueMail(logFolder: string) {
  // The empty lines leave room to write above the ruler; the folder has a line of its own, to be
  // copied whole.
  const lines = [
    'Please describe the issue here:',
    ...['', '', '', ''],
    '-------------------',
    '',
    'If you can, please attach "renderer.log" from the following folder:',
    logFolder,
    '',
  ];
  // Mail links want CRLF as line break. Encoding keeps a folder like "a&b" in the body as "a%26b";
  // a bare "&" would end the body there.
  const [subject, body] = ['Issue with VELMORA', lines.map((line) => `${line}\r\n`).join('')].map(encodeURIComponent);
  return `mailto:${deployment.supportMailbox}?subject=${subject}&body=${body}`;
}
