/*
 * Fills the API with a complete made-up event for today and returns the selection that points to
 * it. The calls run one after another because later records need the IDs of earlier ones: series,
 * season, drivers and contestants, then track and layouts, the event with its sessions, tyres, and
 * last the run sheets. Times and laps come from devScenarioPlan, whose `sessions` array also sets
 * the order by which session IDs, tyres and layouts are matched. A missing ID throws and ends the
 * sequence there.
 */
import { fetcher } from '../../api/fetcher.ts';
import { AddContestantDocument } from '../../api/generated/operations/AddContestant.ts';
import { AddFullEventDocument } from '../../api/generated/operations/AddFullEvent.ts';
import { AddPersonDocument } from '../../api/generated/operations/AddPerson.ts';
import { AddRaceSeriesDocument } from '../../api/generated/operations/AddRaceSeries.ts';
import { AddRunSheetDocument } from '../../api/generated/operations/AddRunSheet.ts';
import { AddSeasonDocument } from '../../api/generated/operations/AddSeason.ts';
import { AddTrackDocument } from '../../api/generated/operations/AddTrack.ts';
import { AddTrackLayoutDocument } from '../../api/generated/operations/AddTrackLayout.ts';
import { CreateTyresForContestantDocument } from '../../api/generated/operations/CreateTyresForContestant.ts';
import { IncrementRunSheetDocument } from '../../api/generated/operations/IncrementRunSheet.ts';
import { type Corner, corners } from '../../domain/corners.ts';
import type { Selection } from '../SelectionContext.tsx';
import { type Layout, layouts, planRun, randomWhole, sessions } from './devScenarioPlan.ts';

/**
 * Turns the optional IDs of the API's answers into plain strings; an empty one counts as missing
 * too.
 */
function idOf(id: string | null | undefined, created: string): string {
  if (!id) throw new Error(`The API did not return an ID for the new ${created}.`);
  return id;
}

const pad = (value: number) => String(value).padStart(2, '0');

/** What a session of a contestant runs on: the second set in the first session, the third in the second. */
type Tyres = { tyreSetID: string | null } & Record<`tyre${Corner}`, { tyreID: string | null }>;

async function addTyres(contestantID: string, eventID: string): Promise<Tyres[]> {
  // The mileage is drawn once per set, so all tyres of the used set share it.
  const sets = [
    { name: 'New', condition: 'NEW', sRun: 0 },
    { name: 'Run A', condition: 'NEW', sRun: 0 },
    { name: 'Run B', condition: 'NEW', sRun: 0 },
    { name: 'Initial mileage', condition: 'USED', sRun: randomWhole(150_000, 350_000) },
  ].map(({ name, condition, sRun }, i) => ({
    tyreSetName: `DEV ${name}`,
    tyreSetNumber: i + 1,
    ...Object.fromEntries(
      corners.map((corner) => [
        `tyre${corner}`,
        {
          name: `${name} ${corner}`,
          axle: corner.startsWith('F') ? 'FRONT' : 'REAR',
          compound: 'Medium',
          initialCondition: condition,
          sRunInitial: sRun,
        },
      ]),
    ),
  }));
  const { createTyresForContestant: created } = await fetcher(CreateTyresForContestantDocument, {
    contestantID,
    eventID,
    sets,
  })();
  // `tyreIDs` is one flat list, read set by set and in the order of `corners`, the order in which
  // the sets were sent. With four corners, set 1 would start at index 4. Without a set, all IDs
  // are null, yet the keys stay.
  const tyresOf = (set?: number) => ({
    tyreSetID: set === undefined ? null : idOf(created?.tyreSetIDs?.[set], 'tyre set'),
    ...(Object.fromEntries(
      corners.map((corner, i) => [
        `tyre${corner}`,
        { tyreID: set === undefined ? null : idOf(created?.tyreIDs?.[set * corners.length + i], 'tyre') },
      ]),
    ) as Omit<Tyres, 'tyreSetID'>),
  });
  // The index is that of `sets`, counted from 0, while `tyreSetNumber` counts from 1. Sessions
  // from the third on get no tyres, and the sets "New" and "Initial mileage" are not fitted to a
  // run.
  return sessions.map((_, i) => tyresOf(i < 2 ? i + 1 : undefined));
}

/** A running event of today with two cars, their drivers, mechanics and tyres, and runs in each of its sessions. */
export async function generateDevScenario(): Promise<Selection> {
  // Read once, so that all names and times of a scenario belong to the same moment, even if the
  // calls take a while.
  const now = new Date();
  const clock = [now.getHours(), now.getMinutes(), now.getSeconds()].map(pad);
  const short = clock.join(':');
  // Date and time as digits without separators. The usernames use it, so they differ between days
  // as well, where `short` holds the time alone.
  const long = [now.getFullYear(), pad(now.getMonth() + 1), pad(now.getDate()), ...clock].join('');
  const midnight = new Date(now.getFullYear(), now.getMonth(), now.getDate()).getTime();
  // Counts from local midnight: 9.5 is nine and a half hours after it, sent as UTC.
  const at = (hours: number) => new Date(midnight + hours * 3_600_000).toISOString();

  const series = await fetcher(AddRaceSeriesDocument, {
    record: { name: `DEV Series ${short}` },
  })();
  const raceSeriesID = idOf(series.addRaceSeries?.recordId, 'race series');
  const season = await fetcher(AddSeasonDocument, {
    record: { name: `DEV Season ${short}`, raceSeriesID },
  })();
  const seasonID = idOf(season.addSeason?.recordId, 'season');

  // Filled in the order of the start numbers; `tyres` follows the same order.
  const contestants: { contestantID: string; driverID: string }[] = [];
  for (const n of [1, 2]) {
    const person = await fetcher(AddPersonDocument, {
      record: {
        name: `DEV Driver ${n} ${short}`,
        username: `devdriver${long}${n}`,
        role: 'DRIVER',
        emailNotificationConfig: { jobAssigned: true, jobStatusChanged: true },
      },
    })();
    const driverID = idOf(person.addPerson?.recordId, 'driver');
    const contestant = await fetcher(AddContestantDocument, {
      record: { seasonID, startNumber: String(n), driverIDs: [driverID] },
    })();
    contestants.push({ contestantID: idOf(contestant.addContestant?.recordId, 'contestant'), driverID });
  }
  for (const n of [1, 2]) {
    const username = `devmechanic${long}${n}`;
    const person = await fetcher(AddPersonDocument, {
      record: {
        name: `DEV Mechanic ${n} ${short}`,
        username,
        email: `${username}@velmora.example`,
        role: 'MECHANIC',
        emailNotificationConfig: { jobAssigned: true, jobCommentedOn: true, jobStatusChanged: true },
      },
    })();
    // Nothing refers to the mechanics later; the call is there to stop when one wasn't created.
    idOf(person.addPerson?.recordId, 'mechanic');
  }

  const track = await fetcher(AddTrackDocument, { record: { name: `DEV Track ${short}` } })();
  const trackID = idOf(track.addTrack?.recordId, 'track');
  // Keeps the planning figures next to the new ID, because the event's reference values and the
  // planned runs must come from the same layout.
  const trackLayouts: (Layout & { trackLayoutID: string })[] = [];
  for (const layout of layouts) {
    const added = await fetcher(AddTrackLayoutDocument, {
      record: { name: layout.name, lapLengthOfficial: layout.lapLength, trackID, NSectorsTiming: 3 },
    })();
    trackLayouts.push({ ...layout, trackLayoutID: idOf(added.addTrackLayout?.recordId, 'track layout') });
  }

  // The sessions are created together with the event, and their IDs come back in its answer.
  const { addFullEvent: event } = await fetcher(AddFullEventDocument, {
    eventRecord: {
      name: `DEV Event ${short}`,
      seasonID,
      NEventSeason: 1,
      tEventStart: at(6),
      tEventEnd: at(18),
      trackID,
      trackLayoutIDs: trackLayouts.map(({ trackLayoutID }) => trackLayoutID),
      consumptions: trackLayouts.map(({ trackLayoutID, fuel }) => ({ trackLayoutID, fuelRequired: fuel })),
      referenceLaptimes: trackLayouts.map(({ trackLayoutID, lapTimes }) => ({
        trackLayoutID,
        calculationMethod: 'TIME' as const,
        ...lapTimes,
      })),
    },
    sessions: sessions.map(({ name, shortName, from, to }) => ({
      name,
      shortName,
      tSessionStart: at(from),
      tSessionEnd: at(to),
    })),
  })();
  const eventID = idOf(event?._id, 'event');
  // Matched by position: this needs the IDs in the order in which the sessions were sent.
  const sessionIDs = sessions.map((_, i) => idOf(event?.sessionIDs?.[i], 'session'));

  const tyres: Tyres[][] = [];
  for (const { contestantID } of contestants) tyres.push(await addTyres(contestantID, eventID));
  // Drawn per session and outside the loop over the cars, so both cars drive the same layout in a
  // session.
  const layoutOf = sessions.map(() => trackLayouts[randomWhole(0, trackLayouts.length - 1)]);

  for (const [car, { contestantID, driverID }] of contestants.entries()) {
    // Carried on from session to session but not from car to car: each car has one chain of run
    // sheets through the whole day.
    let previousID: string | undefined;
    for (const [i, session] of sessions.entries()) {
      const end = midnight + session.to * 3_600_000;
      let cursor = midnight + session.from * 3_600_000;
      // Has no condition of its own. The cursor moves to the end of each run, so the time left
      // shrinks until `planRun` finds no room for ten laps.
      for (let isFirst = true; ; isFirst = false) {
        const run = planRun(layoutOf[i], layoutOf[i].trackLayoutID, cursor, end, isFirst);
        if (!run) break;
        cursor = run.end;
        // The run numbers are sent with the first run of a session alone, which starts the count
        // at 1 again; for later runs the spread of `false` adds nothing.
        const record = {
          sessionID: sessionIDs[i],
          ...run.record,
          ...tyres[car][i],
          ...(isFirst && { NRun: 1, NRunTiming: 1 }),
        };
        // The first sheet of a car names contestant and driver. The later ones name the sheet
        // before them instead, so they have to be created in order, one at a time.
        if (previousID) {
          const next = await fetcher(IncrementRunSheetDocument, {
            prevRunSheetID: previousID,
            record,
          })();
          previousID = idOf(next.incrementRunSheet?.runSheet?._id, 'run sheet');
        } else {
          const first = await fetcher(AddRunSheetDocument, {
            record: { ...record, contestantID, driverID },
          })();
          previousID = idOf(first.addRunSheet?.recordId, 'run sheet');
        }
      }
    }
  }
  // Selects the first session and the first car, but no run.
  return {
    raceSeriesID,
    seasonID,
    eventID,
    sessionID: sessionIDs[0] ?? null,
    contestantID: contestants[0]?.contestantID ?? null,
    NRun: null,
    runSheetID: null,
  };
}
