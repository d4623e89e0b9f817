/** Ends when all are through that wait for a task of their own. */
let last: Promise<void> | undefined;

const nextTask = () =>
  new Promise<void>((resolve) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => {
      port1.close();
      resolve();
    };
    port2.postMessage(null);
  });

/**
 * To start a request takes the browser some milliseconds, and a run sheet that comes near the screen asks for twenty
 * things at once. Each gets a task of its own, in the order in which they came, so that scrolling and typing go on.
 * The first needn't wait: it gets nothing.
 */
export function ownTask(): Promise<void> | undefined {
  const before = last;
  const mine = (before ?? Promise.resolve()).then(nextTask);
  last = mine;
  mine.then(() => {
    if (last === mine) last = undefined;
  });
  return before;
}
