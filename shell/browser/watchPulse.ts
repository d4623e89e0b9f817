import { setTimeout } from 'node:timers/promises';
import type { Protocol } from './protocol.ts';

interface Options {
  protocol: Protocol;
  targetId: string;
  session(): string;
  attach(): Promise<void>;
  log(text: string, ...details: unknown[]): void;
}

/** In milliseconds. */
const pause = 2000;
const longestSilence = 4000;
const shortLook = 200;

/**
 * While a debugger is attached the browser waits for a page that hangs, and its window can't be closed. So the shell
 * lets go of a silent page, looks in on it now and then, and takes it up again when it answers.
 */
export function watchPulse({ protocol, targetId, session, attach, log }: Options) {
  let isRunning = true;
  let isAsking = false;
  protocol.on('Page.javascriptDialogOpening', () => (isAsking = true));
  protocol.on('Page.javascriptDialogClosed', () => (isAsking = false));

  const rest = (time: number) => setTimeout(time, false, { ref: false });
  const answers = (sessionId: string, patience: number) => {
    const yes = () => true;
    // A page that has crashed doesn't hang.
    const answer = protocol.send('Runtime.evaluate', { expression: '0' }, sessionId).then(yes, yes);
    return Promise.race([answer, rest(patience)]);
  };
  const letGo = (sessionId: string) => protocol.send('Target.detachFromTarget', { sessionId });

  async function isBack() {
    await rest(pause);
    const { sessionId } = await protocol.send('Target.attachToTarget', { targetId, flatten: true });
    const isAlive = await answers(sessionId, shortLook);
    await letGo(sessionId);
    return isAlive;
  }

  async function watch() {
    while (isRunning) {
      await rest(pause);
      // A page that shows a question of its own waits for the person.
      if (isAsking || (await answers(session(), longestSilence)) || isAsking) continue;
      log('The page hangs. Its window can be closed, without saving.');
      await letGo(session());
      while (!(await isBack()));
      log('The page answers again.');
      await attach();
    }
  }
  watch().catch((error) => isRunning && log('Nobody looks after a page that hangs:', error));
  return () => {
    isRunning = false;
  };
}
