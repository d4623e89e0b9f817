/*
 * Builds the delete confirmation that both weather lists hand to `useRowDialogs`. The caller
 * supplies the mutation, the button text and the queries to refresh; the wording is shared.
 */
import type { Write } from '../../../api/useWrite.ts';
import { deleteConfirmation } from '../../../records/deleteConfirmation.tsx';
import type { WeatherAgent } from './WeatherAgentTable.tsx';

/**
 * The mutation must accept `{ id }`, whatever its document calls that variable.
 */
interface AgentRemoval<Agent> extends Pick<Write<{ id: string }>, 'useMutation' | 'refresh'> {
  button: string;
  isActive: (agent: Agent) => boolean;
}

/** The question before an agent of either kind is removed. */
export const agentRemoval = <Agent extends WeatherAgent>({ isActive, ...write }: AgentRemoval<Agent>) => ({
  DeleteConfirmation: deleteConfirmation<Agent>({
    title: 'Are you sure you want to remove this weather service config?',
    failed: 'Unable to remove the weather service config',
    // Asked per agent, so the warning appears only for one that the list shows as running.
    question: (agent) => (
      <>
        {agent.name}
        {isActive(agent) && (
          <p className="mt-2 font-semibold text-warning">It is running. Without it no weather comes from there.</p>
        )}
      </>
    ),
    ...write,
  }),
});
