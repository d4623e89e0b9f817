/*
 * Damages a valid event file at random, 3000 times over, and checks that reading it still gives an
 * answer. Some damage leaves the file acceptable, so either an event or a reason for refusal will
 * do, but a thrown error or an empty reason fails the test.
 */
import { expect, test } from 'vitest';
import { tryCases } from '../../../tools/random.ts';
import { readEventFile } from './event-file.ts';

const time = (hour: number) => new Date(Date.UTC(2027, 4, 1, hour)).toISOString();
const session = {
  sessionName: 'A',
  shortName: 'A',
  sessionType: 'Race',
  tSessionStart: time(9),
  tSessionEnd: time(10),
};
const event = {
  eventName: 'Test',
  eventType: 'Race',
  eventNumber: 3,
  sessions: [session, session],
  tEventStart: time(8),
  tEventEnd: time(20),
};

test('a damaged event file is refused with a reason', () => {
  // The undamaged event has to be accepted first, or the refusals below could come from a mistake
  // in the sample.
  expect(readEventFile(JSON.stringify(event))).toHaveProperty('event');
  return tryCases(3000, ({ below, pick, json, random, text }) => {
    // Both sessions are one object, and structuredClone keeps that sharing, so damage to the first
    // session appears twice in the written file.
    const damaged = structuredClone(event) as Record<string, unknown>;
    const place = random() < 0.5 ? damaged : (damaged.sessions as Record<string, unknown>[])[0];
    place[pick(Object.keys(place))] = json();
    let file = JSON.stringify(damaged, null, 2);
    const at = below(file.length);
    // The first kind of damage leaves valid JSON with a wrong value; this one also cuts into the
    // text itself, so that the parser's refusal is reached too.
    if (random() < 0.3)
      file = file.slice(0, at) + text(['[', '{', '"', '\\', ',', '\0', '1'], 5) + file.slice(at + below(9));
    const read = readEventFile(file);
    expect('error' in read ? read.error : read.event, file).toBeTruthy();
  });
});
