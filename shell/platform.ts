import type { Menu } from './menu.ts';

/** A request of the page for one of the services that it gets of the machine. */
export type Service = 'snapshot' | 'set' | 'log' | 'approveClose' | 'cancelClose';

/** What a window is opened with, and what it asks the shell while it is open. */
export interface WindowOptions {
  title: string;
  width: number;
  height: number;
  /** The folder with the built page, or the address of one that is being worked on. */
  page: string;
  /** Where the page's own storage is kept. */
  profile: string;
  /** What the page is told of the person's preference; "system" tells what the system says. */
  theme: 'system' | 'light' | 'dark';
  /** A path of the page ("/home") to begin with. */
  path?: string;
  menus: Menu[];
  /** With the tools for whoever builds the page. */
  isDevelopment: boolean;
  onCommand(name: string): void;
  /** The person has changed the zoom by other means than a command. */
  onZoom(factor: number): void;
  /** The person closes the window while it shows the program's page: whether it may go now. */
  mayClose(): boolean;
  serve(service: Service, values: unknown[]): unknown;
  /** The address of the server that the page works with ("https://team.example.com:443"). */
  server(): string | undefined;
  /** Headers to add to a request of the page, which has the given ones. */
  headersFor(address: URL, headers: Record<string, string>): Record<string, string>;
  /** The page opens an address that isn't its own. */
  openOutside(address: string): void;
  log(text: string, ...details: unknown[]): void;
}

/** The one window, whatever shows it. */
export interface AppWindow {
  /** Loads the page anew at a path ("/home"). */
  open(path: string): Promise<void>;
  reload(): Promise<void>;
  setZoom(factor: number): Promise<void>;
  bringToFront(): Promise<void>;
  toggleFullScreen(): Promise<void>;
  toggleDeveloperTools(): Promise<void>;
  /** Another server, see `WindowOptions.server`. */
  changeServer(): Promise<void>;
  tellSetting(key: string, value: unknown): Promise<void>;
  tellCloseRequest(): Promise<void>;
  /** Shows a text over the page for a while. */
  notify(text: string): Promise<void>;
  /** Closes it as its own button does, see `WindowOptions.mayClose`. */
  close(): Promise<void>;
  /** Closes it without a question. */
  end(): Promise<void>;
  /** Fulfilled once the window has gone. */
  gone: Promise<void>;
}

/** A fault that the person can do something about. The message says what. */
export class StartFault extends Error {}
