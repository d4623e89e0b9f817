/*
 * Shows the person's simulation servers as a select and stores the choice through
 * useSimulationServer, from which other components read it.
 */
import { NativeSelect } from '../../ui/StyledSelectSmall.tsx';
import { useSimulationServer } from './useSimulationServer.ts';

interface SimulationServerSelectProps {
  disabled?: boolean;
  /** "form" among the controls of a form. */
  size?: 'compact' | 'form';
}

/** To which machine the simulations of one's own go. */
export function SimulationServerSelect({ disabled, size = 'compact' }: SimulationServerSelectProps) {
  // Options carry the server's position, and the empty value stands for none. The first server's
  // value is the text "0", which is truthy, so it can be chosen like the others; the empty one
  // stores null.
  const { servers, server, choose } = useSimulationServer();
  return (
    <NativeSelect
      size={size}
      aria-label="Simulation server"
      disabled={disabled}
      value={server ? servers.indexOf(server) : ''}
      onChange={({ target }) => choose(target.value ? servers[Number(target.value)] : null)}
    >
      <option value="">Select Server</option>
      {servers.map(({ host, outputFolder }, index) => (
        <option key={index} value={index}>
          {outputFolder ? `${host} to ${outputFolder}` : host}
        </option>
      ))}
    </NativeSelect>
  );
}
