import { setPassword } from '../passwords.ts';
import { type Demo, ownPort } from './add.ts';

/** Everybody's. It is published, so it may open a server of this machine only. */
export const demoPassword = 'velmora';

/** One person for each role, by user name. */
export const demoPersons = {
  admin: { name: 'Ingrid Solberg', acronym: 'SOL', role: 'ADMIN', displayColor: '#64748b' },
  marta: { name: 'Marta Kessler', acronym: 'KES', role: 'CHIEF_ENGINEER', displayColor: '#0ea5e9' },
  tom: { name: 'Tom Ashdown', acronym: 'ASH', role: 'CAR_ENGINEER', displayColor: '#22c55e' },
  aiko: { name: 'Aiko Moriya', acronym: 'MOR', role: 'TYRE_ENGINEER', displayColor: '#f59e0b' },
  sven: { name: 'Sven Harms', acronym: 'HAR', role: 'MECHANIC', displayColor: '#a855f7' },
  luca: { name: 'Luca Farnesi', acronym: 'FAR', role: 'DRIVER', displayColor: '#ef4444' },
  claire: { name: 'Claire Vautrin', acronym: 'VAU', role: 'MANAGEMENT', displayColor: '#14b8a6' },
  pavel: { name: 'Pavel Hradil', acronym: 'HRA', role: 'WORKSHOP_MANAGEMENT', displayColor: '#8b5cf6' },
  nadia: { name: 'Nadia Brandt', acronym: 'BRA', role: 'SETUP_REVIEWER', displayColor: '#ec4899' },
  owen: { name: 'Owen Thackray', acronym: 'THA', role: 'FAULT_ADMIN', displayColor: '#f97316' },
  guest: { name: 'Robin Guest', acronym: 'GUE', role: 'READ_ONLY', displayColor: '#9ca3af' },
} as const;

export type DemoPerson = keyof typeof demoPersons;

/** They drive, but don't sign in. */
const otherDrivers = {
  gt: [
    { name: 'Mikkel Dahl', acronym: 'DAH', displayColor: '#3b82f6' },
    { name: 'Inês Carvalho', acronym: 'CAR', displayColor: '#eab308' },
    { name: 'Jonas Reuter', acronym: 'REU', displayColor: '#06b6d4' },
  ],
  formula: [
    { name: 'Priya Nair', acronym: 'NAI', displayColor: '#d946ef' },
    { name: 'Felix Aubert', acronym: 'AUB', displayColor: '#84cc16' },
  ],
};

/** What she changes on a setup goes on into the later runs. This server also stands in for her simulation program. */
const simulates = {
  carUpdateMethod: 'FORWARD_PROPAGATE',
  localConnections: [{ host: 'localhost', port: ownPort, useSSL: false, outputFolder: 'setups' }],
};

/** He may use the outside simulation service. Others are told that they lack what it asks for. */
const ofService = { canopyCredentials: { clientID: 'halden', username: 'tom' } };

export function addPersons({ add, context }: Demo, teamID?: string) {
  const ids = {} as Record<DemoPerson, string>;
  for (const [username, person] of Object.entries(demoPersons)) {
    const id = add('Person', {
      ...person,
      username,
      teamID,
      email: `${username}@velmora.example`,
      isActive: true,
      isTimeTracker: true,
      isTimeTrackerAdmin: username === 'marta' || username === 'pavel',
      timeTrackerApprovalByPersonID: ids.marta,
      mileageUnit: 'KILOMETRES',
      carUpdateMethod: 'STANDARD',
      hideKPIs: false,
      ...(username === 'marta' && simulates),
      ...(username === 'tom' && ofService),
      emailNotificationConfig: { jobAssigned: true, jobCommentedOn: true, jobStatusChanged: false },
    });
    setPassword(context.store, id, demoPassword);
    ids[username as DemoPerson] = id;
  }
  return ids;
}

export const addDrivers = ({ add }: Demo, series: keyof typeof otherDrivers, teamID: string) =>
  otherDrivers[series].map((driver) => add('Person', { ...driver, teamID, role: 'DRIVER', isActive: true }));
