import { useQueryClient } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { useNavigate } from 'react-router';
import type { CachedName } from '../../../api/query-names.ts';
import { IconButton } from '../../../ui/Button.tsx';
import {
  Table_default,
  TableBody,
  TableDataCell,
  TableHeader,
  TableHeaderItem,
  TableItemActionRemove,
  TableRow,
} from '../../../ui/grid/PlainTable.tsx';
import { Pencil } from '../../../ui/icons.ts';
import { StyledCheckBox } from '../../../ui/StyledCheckBox.tsx';

interface WeatherAgent {
  _id: string;
  name: string | null;
}

/** What the two kinds of weather agents differ in. All but the rows are constants. */
export interface WeatherAgentKind<Agent> {
  /** The query that lists them. */
  listedBy: CachedName;
  isActive: (agent: Agent) => boolean;
  columns: [header: string, cell: (agent: Agent) => ReactNode][];
  editPath: (parameters: { id: string }) => string;
  /** Calls `readAgain` when the server tells of a change. */
  useFollowed: (id: string, readAgain: () => void) => void;
}

type WeatherAgentTableProps<Agent> = {
  kind: WeatherAgentKind<Agent>;
  agents: readonly Agent[];
  onSwitch: (agent: Agent, isActive: boolean) => void;
  onRemove: (agent: Agent) => void;
  /** Further actions of a row. */
  actions?: (agent: Agent) => ReactNode;
};

/** Which agents run. A switch turns when the server says so. */
export const WeatherAgentTable = <Agent extends WeatherAgent>({
  kind,
  agents,
  ...handlers
}: WeatherAgentTableProps<Agent>) => (
  <Table_default>
    <TableHeader>
      {['Active', ...kind.columns.map(([header]) => header), 'Actions'].map((header) => (
        <TableHeaderItem key={header}>{header}</TableHeaderItem>
      ))}
    </TableHeader>
    <TableBody>
      {agents.map((agent) => (
        <AgentRow key={agent._id} kind={kind} agent={agent} {...handlers} />
      ))}
    </TableBody>
  </Table_default>
);

type AgentRowProps<Agent> = Omit<WeatherAgentTableProps<Agent>, 'agents'> & { agent: Agent };

function AgentRow<Agent extends WeatherAgent>({ kind, agent, onSwitch, onRemove, actions }: AgentRowProps<Agent>) {
  const client = useQueryClient();
  const navigate = useNavigate();
  // The list alone holds the state: whatever has come last, a message or an answer, is in it.
  kind.useFollowed(agent._id, () => void client.invalidateQueries({ queryKey: [kind.listedBy] }));
  const isActive = kind.isActive(agent);
  return (
    <TableRow>
      <TableDataCell>
        <StyledCheckBox
          aria-label={`${agent.name} is active`}
          checked={isActive}
          onChange={() => onSwitch(agent, !isActive)}
        />
      </TableDataCell>
      {kind.columns.map(([header, cell]) => (
        <TableDataCell key={header}>{cell(agent)}</TableDataCell>
      ))}
      <TableDataCell>
        <span className="flex items-center">
          {actions?.(agent)}
          <IconButton
            icon={Pencil}
            label={`Edit ${agent.name}`}
            toolTip={isActive ? 'Stop it first to edit it' : 'Edit'}
            disabled={isActive}
            onClick={() => void navigate(kind.editPath({ id: agent._id }))}
          />
          <TableItemActionRemove onClick={() => onRemove(agent)} />
        </span>
      </TableDataCell>
    </TableRow>
  );
}
