import { ChampionshipStandingsTable } from './ChampionshipStandingsTable.tsx';
import { LiveStandingsTable } from './LiveStandingsTable.tsx';

/** The drivers of a session, in the championship and on the road. Each table is saved by itself. */
export const SessionDriverStandings = ({ sessionID }: { sessionID: string }) => (
  <div className="flex flex-col gap-6">
    <ChampionshipStandingsTable sessionID={sessionID} />
    <LiveStandingsTable sessionID={sessionID} />
  </div>
);
