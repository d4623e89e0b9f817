import { isPlainObject, mapValues, retry } from 'es-toolkit';
import { isSecretName } from '../api/isSecretName.ts';
import { mergeRecord } from '../domain/mergeRecord.ts';
import { copyText } from '../frame/base/copyText.ts';
import { logger } from '../frame/base/log.ts';
import { getUserID } from '../frame/base/loginChecks.ts';
import { showQuestionNotification } from '../frame/base/notifications.tsx';

/** ms: by then what others have saved in the same moment has arrived. */
const LATE = 5000;

/** Ids, names of choices, colours, dates and numbers. */
const chosen = /^([0-9a-f]{24}|[A-Z\d]+(_[A-Z\d]+)*|#[0-9a-fA-F]+|\d{4}-\d\d-\d\d(T.*)?|[\d.,:\s-]+)$/;
const wordsIn = (value: unknown) =>
  typeof value === 'string' && !chosen.test(value.trim()) ? value.replaceAll(/\s+/g, ' ').trim() : '';

/** What this window has saved while any look is due: nobody else has written it. An older look may end last. */
const own = new Set<string>();
let looks = 0;

interface Saved<Values> {
  before: Values;
  saved: Values;
  read: (changes: Partial<Values>) => Promise<Values | null | undefined>;
  /** Saves a record over what the server has now. */
  save: (stored: Values, record: Values) => Promise<unknown>;
}

/** The record as it stands, with the texts that were written here in place of others', and these texts. */
function withOwnTexts<Values extends object>(stored: Values, { before, saved }: Saved<Values>) {
  const texts: string[] = [];
  function merge(now: unknown, mine: unknown, old: unknown): unknown {
    if (isPlainObject(now) && isPlainObject(mine))
      return mapValues(now, (value, name) =>
        isSecretName(String(name)) ? value : merge(value, mine[name], Object(old)[name]),
      );
    const [standing, written] = [now, mine].map(wordsIn);
    if (!standing || !written || [standing, wordsIn(old)].includes(written) || own.has(standing)) return now;
    texts.push(`${mine}`);
    return mine;
  }
  return { record: merge(stored, saved, before) as Values, texts };
}

/**
 * Two people who save one record in the same moment don't see each other's changes, and the later one wins. A number or a
 * choice is soon made again, but a text is work: whoever has written the one that is gone hears of it.
 */
export async function tellReplacedText<Values extends object>(one: Saved<Values>) {
  const { changes } = mergeRecord({ opened: one.before, edited: one.saved });
  const written = textsIn(changes);
  if (!written.length) return;
  const person = getUserID();
  for (const text of written) own.add(text);
  looks++;
  try {
    await pass(LATE);
    const stored = await retry(() => one.read(changes), { retries: 5, delay: LATE });
    if (!stored) return;
    const { texts } = withOwnTexts(stored, one);
    // Whoever is here now must not read it.
    if (texts.length && getUserID() === person) ask(stored, texts.join('\n\n'));
  } catch (error) {
    logger.error('Whether a text is still there could not be read', error);
  } finally {
    if (!--looks) own.clear();
  }

  function ask(known: Values, text: string) {
    const save = async () => {
      // Without an answer the save itself tells what is wrong.
      const stored = (await one.read(changes).catch(() => undefined)) ?? known;
      await one.save(stored, withOwnTexts(stored, one).record);
    };
    showQuestionNotification(
      `Somebody else has saved another text in the same moment, in place of yours: "${text}"`,
      'Save my text',
      () => void save().catch(() => ask(known, text)),
      () => void copyText(text),
    );
  }
}

const pass = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

const textsIn = (value: unknown): string[] =>
  isPlainObject(value) ? Object.values(value).flatMap(textsIn) : [wordsIn(value)].filter(Boolean);
