/// <reference lib="dom" />
import type { valueAt as ValueAt, withValueAt as WithValueAt } from '../../dotted.ts';

interface BridgeOptions {
  /** Only pages of this origin get the bridge. */
  origin: string;
  /** Proves that a request comes from the bridge and not from a page that has filled the window meanwhile. */
  key: string;
  levels: string[];
}

/**
 * Runs in the page before its own scripts and gives them `velmoraShell`. It is sent as text, so it can use nothing of
 * this module; and it keeps the browser's functions that it needs, since the page may replace them.
 */
export function bridge(
  { origin, key, levels }: BridgeOptions,
  valueAt: typeof ValueAt,
  withValueAt: typeof WithValueAt,
) {
  if (window !== window.top || location.origin !== origin) return;
  const { parse, stringify } = JSON;
  const Request = XMLHttpRequest;
  const { open, send, setRequestHeader } = Request.prototype;

  /** The page waits for the answer, so that what it has set is on the disk when it goes on. */
  function ask(service: string, values: unknown[], isWaiting = true) {
    const request = new Request();
    open.call(request, 'POST', `/.shell/${service}`, !isWaiting);
    setRequestHeader.call(request, 'x-shell-key', key);
    send.call(request, stringify(values));
    if (!isWaiting) return;
    if (request.status !== 200) throw new Error(request.responseText);
    return request.responseText ? parse(request.responseText) : undefined;
  }

  type Listener = (now: unknown, before: unknown) => void;
  const listeners = new Set<{ at: string; listener: Listener }>();
  const closeListeners = new Set<() => void>();
  let values = ask('snapshot', []);
  const copy = (value: unknown) => (value === undefined ? undefined : parse(stringify(value)));

  function take(at: string, value: unknown) {
    const before = values;
    values = withValueAt(values, at, copy(value));
    for (const one of [...listeners]) {
      const [now, then] = [valueAt(values, one.at), valueAt(before, one.at)];
      if (now !== then && stringify(now) !== stringify(then)) one.listener(copy(now), copy(then));
    }
  }

  function add<One>(all: Set<One>, one: One) {
    all.add(one);
    return () => void all.delete(one);
  }

  function readable(value: unknown) {
    if (value instanceof Error) return value.stack ?? String(value);
    if (typeof value !== 'object') return String(value);
    try {
      return stringify(value);
    } catch {
      return String(value);
    }
  }

  addEventListener('velmora-shell', (event) => {
    event.stopImmediatePropagation();
    const [name, ...details] = parse((event as CustomEvent<string>).detail);
    if (name === 'setting') take(details[0], details[1]);
    else for (const listener of [...closeListeners]) listener();
  });

  const settings = {
    get: (at: string) => copy(valueAt(values, at)),
    set(at: string, value: unknown) {
      if (value === undefined) throw new TypeError(`${at}: the absence of a value is no value.`);
      ask('set', [at, value]);
      take(at, value);
    },
    onDidChange: (at: string, listener: Listener) => add(listeners, { at, listener }),
  };
  const log = Object.fromEntries(
    levels.map((level) => [level, (...all: unknown[]) => ask('log', [level, ...all.map(readable)], false)]),
  );
  const shell = {
    settings: Object.freeze(settings),
    log: Object.freeze(log),
    onCloseRequest: (listener: () => void) => add(closeListeners, listener),
    approveClose: () => ask('approveClose', [], false),
    cancelClose: () => ask('cancelClose', [], false),
  };
  Object.defineProperty(window, 'velmoraShell', { value: Object.freeze(shell) });
}
