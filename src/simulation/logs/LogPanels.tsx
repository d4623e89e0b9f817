import { InfoTerminal } from './InfoTerminal.tsx';
import { useSimulationLogs } from './useSimulationLogs.ts';

/** What the team's own simulation programs have to say */
export const SimulationLogPanel = () => (
  <InfoTerminal logData={useSimulationLogs('CUSTOM_SIMULATION').simulationLogs} isDefaultMaximized />
);

export const WeatherLogPanel = () => (
  <InfoTerminal
    logData={useSimulationLogs('WEATHER_STATION').simulationLogs}
    isDefaultMaximized
    showUserFilter={false}
  />
);
