/*
 * Converts a session between what the edit page loads, what its form holds and what the update
 * takes. On the way in, null list entries are dropped and the payload becomes text; on the way
 * back that text is parsed and the team object is taken out of each standing, where the form had
 * it for display.
 */
import type {
  GetSessionForEditPageQuery,
  teamsChampionshipStandingsVars,
  UpdateByIdSessionInput,
} from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { payloadOf, payloadText } from './payload.ts';
import type { SessionFormValues } from './SessionFormFields.tsx';

export type LoadedSession = NonNullable<GetSessionForEditPageQuery['session']>;

export interface SessionEditValues extends SessionFormValues {
  teamChampionshipStandings: teamsChampionshipStandingsVars[];
  pointsSystemOverrideIDs: string[] | null;
}

/**
 * Each field is picked by hand because toRecord spreads the form's values: whatever is added here
 * is also sent on saving.
 */
export const toFormValues = (session: LoadedSession): SessionEditValues => ({
  name: session.name,
  shortName: session.shortName,
  sessionType: session.sessionType,
  tSessionStart: session.tSessionStart,
  tSessionEnd: session.tSessionEnd,
  isLinkedSession: session.isLinkedSession,
  disableForwardPropagation: session.disableForwardPropagation,
  customSimulationPayload: payloadText(session.customSimulationPayload),
  teamChampionshipStandings: (session.teamChampionshipStandings ?? []).filter(notNullish),
  pointsSystemOverrideIDs: session.pointsSystemOverrideIDs?.filter(notNullish) ?? null,
});

/**
 * Start and end are named as one unit, and teamID as the field that identifies an entry.
 */
export const mergeRules = { together: [['tSessionStart', 'tSessionEnd']], idFields: ['teamID'] };

/** Only what this form edits: the debrief notes are written elsewhere meanwhile. */
export const toRecord = (values: SessionEditValues): UpdateByIdSessionInput => ({
  ...values,
  customSimulationPayload: payloadOf(values.customSimulationPayload),
  teamChampionshipStandings: values.teamChampionshipStandings.map(({ team, ...standing }) => standing),
});
