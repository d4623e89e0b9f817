/*
 * Fills the issue register of a season from a fixed table and adds jobs to some of the issues.
 * `addIssues` goes through the areas in turns and derives the state, dates, comments and links of
 * an issue from a running count. The count runs back in time, so the issue added first is the
 * latest. One picture is stored beforehand and shown in a comment of that first issue. Every third
 * issue gets jobs of its own, which need the id that adding the issue returned.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { type Demo, hoursFrom, noise } from './add.ts';
import type { MasterData } from './master-data.ts';
import type { DemoPerson } from './persons.ts';

type Persons = Record<DemoPerson, string>;

/** The register of a season: area, department, who cares for it, and what was found, the latest first. */
const register: [area: string, department: string, person: DemoPerson, issues: string[]][] = [
  [
    'Brakes',
    'Workshop',
    'sven',
    [
      'Brake pedal travel grows during long runs',
      'Front left disc shows cracks at the bell',
      'Rear pads wear unevenly, inner pad 2 mm thinner',
      'Brake fluid reservoir weeps at the cap',
      'Bias adjuster sticks between clicks 4 and 5',
      'Calliper bolt found loose after transport',
    ],
  ],
  [
    'Aerodynamics',
    'Aerodynamics',
    'marta',
    [
      'Front splitter touches the ground',
      'Rear wing flap moves at top speed',
      'Dive plane on the right broke off in traffic',
      'Diffuser strake rubs on the left rear tyre',
      'Bonnet louvre lifts above 240 km/h',
      'Splitter stays are too soft for the new floor',
    ],
  ],
  [
    'Electronics',
    'Electronics',
    'tom',
    [
      'Steering wheel display freezes',
      'Logger loses the last lap when the car is switched off at once',
      'Wheel speed sensor rear right drops out over kerbs',
      'Radio crackles near the pit wall',
      'Tyre pressure sensor of set 4 reports no value',
      'Rain light flickers',
      'Alternator voltage sinks below 13 V behind the safety car',
    ],
  ],
  [
    'Body',
    'Workshop',
    'pavel',
    [
      'Left door does not latch',
      'Windscreen wiper lifts at speed',
      'Window net catches on the belt',
      'Rear bumper mount cracked after contact',
      'Headlight bracket broken, held with tape for now',
      'Paint blisters above the exhaust',
    ],
  ],
  [
    'Engine',
    'Workshop',
    'pavel',
    [
      'Oil temperature rises above 125 °C in traffic',
      'Misfire on cylinder 5 after a cold start',
      'Throttle response differs between the two cars',
      'Oil catch tank fuller than usual after stints on left-hand tracks',
      'Exhaust clamp works loose',
      'Starter motor needs a second try when hot',
    ],
  ],
  [
    'Gearbox',
    'Workshop',
    'sven',
    [
      'Third gear jumps out on the overrun',
      'Gearbox oil leaks at the right driveshaft',
      'Paddle for the downshift needs two pulls now and then',
      'Clutch bites late after a pit stop',
      'Differential preload has dropped to 45 Nm',
    ],
  ],
  [
    'Suspension',
    'Race engineering',
    'tom',
    [
      'Front right damper loses gas pressure',
      'Rear anti-roll bar blade is bent',
      'Play in the lower front left wishbone',
      'Bump rubber splits after kerbs',
      'Camber shims of the rear left corner are missing',
      'Steering rack feels notchy around the centre',
    ],
  ],
  [
    'Cockpit',
    'Race engineering',
    'tom',
    [
      'Drinks system freezes the valve',
      'Seat insert of the second driver is too low',
      'Cool suit pump is louder than the radio',
      'Belt adjuster slips',
      'Pedal box moves by a hole under full braking',
    ],
  ],
  [
    'Pit equipment',
    'Workshop',
    'pavel',
    [
      'Air jack of car 27 comes down slowly',
      'Wheel gun loses torque below 18 bar',
      'Refuelling rig adapter drips',
      'Tyre oven number 2 is 6 °C colder than it says',
      'Pit wall stand lets in rain over the left monitor',
      'Timing screens at the pit wall show the old track name',
    ],
  ],
  [
    'Tyres',
    'Race engineering',
    'aiko',
    [
      'Vibration on the front left after 14 laps',
      'Beads slip on the rims of set 3',
      'Hot pressures 0.08 bar above the target on the rear axle',
      'Marbles stay on the rear tyres after the safety car',
      'Valve core leaks on spare rim 22',
      'Tread measurements differ between the two gauges',
    ],
  ],
];

const details = [
  'From lap 15 on the driver has to pump. Fluid was changed before the event.',
  'Seen on both cars, but never in the workshop.\n\n- happens when hot\n- gone after a restart',
  'Found at the inspection after the race. No time lost so far.',
  '',
];
/**
 * An issue gets the first none to three of these, so they have to make sense in this order.
 * `addIssues` names one author for each, by position.
 */
const comments = [
  'Looked at it after the run: nothing loose, so we watch it for now.',
  'New part is on the truck. **Change it tonight**, not between the runs.',
  'Same as last year at Port Adler. The cause was the heat shield.',
];
const containments = ['Checked before every run', 'Taped and checked at each stop', ''];
/**
 * Open and Closed stand here more than once and so come up more often. Each name must be a key of
 * the issue states in the master data, as the id is looked up by it.
 */
const states = ['In progress', 'Open', 'Waiting for parts', 'Closed', 'Open', 'Closed', 'Closed'];
/**
 * Seven entries like `states`, but the state moves one entry further with each turn, so the pairs
 * of state and priority change.
 */
const priorities = ['PRIO1_MAXIMUM', 'PRIO3_MEDIUM', 'PRIO2_HIGH', 'PRIO4_LOW', 'PRIO5_NONE', 'MEDIUM', 'HIGH'];

/**
 * Where the issues belong. The first three ids go on every issue, the run and the car only on the
 * latest four.
 */
interface Place {
  raceSeriesID: string;
  seasonID: string;
  eventID: string;
  runSheetID: string;
  contestantID: string;
}

export function addIssues(demo: Demo, place: Place, persons: Persons, master: MasterData, files?: string) {
  const { add, now, context } = demo;
  const { runSheetID, contestantID, ...where } = place;
  // Taken from the run, so that session and run of an issue agree.
  const sessionID = context.store.get('RunSheet', runSheetID)?.sessionID;
  // An issue with a part picks it by a remainder of this list's length, so parts must have been
  // added before.
  const parts = context.store.all('Part').map(({ _id }) => _id);
  const picture = addPicture(demo, files);
  // Its length is the running count, and later issues link to earlier ones through it.
  const ids: string[] = [];
  // One of each area after the other, as they turn up.
  const most = Math.max(...register.map(([, , , issues]) => issues.length));
  // The longest list has seven issues, so there are seven turns. The ten areas together make 59
  // issues, numbered from 64 down to 6.
  for (let turn = 0; turn < most; turn++) {
    register.forEach(([area, department, person, issues], place) => {
      // Shorter lists run out before the last turn; the area is then skipped and uses up no count.
      if (!issues[turn]) return;
      const count = ids.length;
      // Issue 0 is In progress. Issue 10, the first of turn 1, takes entry 11 % 7 = 4, which is
      // Open.
      const status = states[(count + turn) % states.length];
      // Nine hours lie between two issues: the first was found 2 hours ago, the second 11, the
      // third 20.
      const found = hoursFrom(now, -9 * count - 2).toISOString();
      // The remainder gives 0 to 3 comments. Issue 0 in area 0 gets 3 % 4 = 3, so the first
      // comment, which carries the picture, is there. Comments begin half an hour after the issue
      // was found and follow every half hour.
      const said = comments.slice(0, (count + place + 3) % 4).map((text, index) => ({
        text: count === 0 && index === 0 ? `${text}\n\n![Disc](${picture.address})` : text,
        ...(count === 0 && index === 0 && { files: [picture.id] }),
        authorID: [persons.sven, persons.marta, persons.tom][index],
        createdAt: hoursFrom(now, -9 * count - 1.5 + index / 2).toISOString(),
      }));
      // The conditional parts are spread, so one that does not apply adds no field at all. Closing
      // comes after finding: issue 3 was found 29 hours ago and closed 24 hours ago. Links reach
      // back 3 and 5 issues and start with issue 5, so both targets exist already.
      const id = add('IssueQuery', {
        ...where,
        // The last ones come from the run that is going on; the others have nothing to do with it.
        ...(count < 4 && { sessionID, runSheetID, contestantIDs: [contestantID] }),
        area,
        description: issues[turn],
        descriptionDetails: details[count % details.length],
        containment: containments[count % containments.length],
        priority: priorities[count % priorities.length],
        number: String(64 - count),
        index: count,
        userEnumIssueStatusID: master.userEnums.USER_ENUM_ISSUE_STATUS[status],
        tagIDs: [master.tags[count % 3 ? 'Reliability' : 'Safety']],
        departmentID: master.departments[department],
        assigneeIDs: [persons[person], ...(count % 4 ? [] : [persons.marta])],
        createdAt: found,
        createdByID: persons[person],
        targetDate: hoursFrom(now, 24 * (Math.round(6 * noise(count)) + 2)).toISOString(),
        ...(status === 'Closed' && { closedAt: hoursFrom(now, -8 * count).toISOString(), closedByID: persons.owen }),
        ...(count % 5 === 0 && { partID: parts[(7 * count) % parts.length] }),
        ...(count % 6 === 5 && { linkedIssueIDs: [ids[count - 3], ids[count - 5]] }),
        comments: said,
      });
      ids.push(id);
      if (count % 3 === 0) addIssueJobs(demo, id, persons, person, status === 'Closed');
    });
  }
}

const issueJobs = ['Find the cause', 'Order the part', 'Mend and test it'];

/**
 * Adds three jobs below an issue. The second goes to a fixed person, the others to whoever cares
 * for the area. The first is closed in any case, the other two only when the issue is.
 */
function addIssueJobs({ add, now }: Demo, parentID: string, persons: Persons, person: DemoPerson, isDone: boolean) {
  const closed = { closedAt: hoursFrom(now, -3).toISOString(), closedByID: persons[person] };
  issueJobs.forEach((description, index) => {
    const assigneeIDs = [persons[index === 1 ? 'pavel' : person]];
    const state = isDone || index === 0 ? closed : {};
    add('Job', {
      description,
      parentID,
      index: index + 1,
      number: index + 1,
      priority: 'PRIO3_MEDIUM',
      createdByID: persons[person],
      assigneeIDs,
      ...state,
    });
  });
}

/** A cracked disc as it was sketched into the report. */
const sketch = `<svg xmlns="http://www.w3.org/2000/svg" width="480" height="320" viewBox="0 0 480 320">
<rect width="480" height="320" fill="#eceef2"/>
<g fill="none" stroke="#5a6373" stroke-width="3"><circle cx="220" cy="160" r="130"/><circle cx="220" cy="160" r="70"/><circle cx="220" cy="160" r="26"/></g>
<path d="M286 130l22 -8l14 10l20 -14" fill="none" stroke="#c8201f" stroke-width="5"/>
<text x="352" y="112" font-family="sans-serif" font-size="18" fill="#c8201f">18 mm</text></svg>`;

/**
 * The record is added whether or not a file gets written. Its id serves both as the file name and
 * as the end of the address, so the two must stay equal.
 */
function addPicture({ add }: Demo, folder?: string) {
  const id = add('File', { name: 'Disc front left.svg', mimeType: 'image/svg+xml' });
  // A server that keeps its records nowhere has no folder either.
  if (folder && !folder.startsWith(':')) {
    // With `recursive`, a folder that exists already is no error.
    mkdirSync(folder, { recursive: true });
    writeFileSync(join(folder, id), sketch);
  }
  // The page reads such addresses from whichever server it is connected to.
  return { id, address: `http://localhost:8347/upload/file/download/${id}` };
}
