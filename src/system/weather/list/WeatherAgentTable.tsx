import { useQueryClient } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { useNavigate } from 'react-router';
import type { CachedName } from '../../../api/query-names.ts';
import { IconButton } from '../../../ui/Button.tsx';
import { GridStyledTable } from '../../../ui/grid/GridStyledTable.tsx';
import { TableItemActionRemove } from '../../../ui/grid/PlainTable.tsx';
import { Pencil } from '../../../ui/icons.ts';
import { StyledCheckBox } from '../../../ui/StyledCheckBox.tsx';

export interface WeatherAgent {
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
export function WeatherAgentTable<Agent extends WeatherAgent>({
  kind,
  agents,
  onSwitch,
  onRemove,
  actions,
}: WeatherAgentTableProps<Agent>) {
  const navigate = useNavigate();
  const rowOf = (agent: Agent) => {
    const isActive = kind.isActive(agent);
    return [
      {
        value: (
          <StyledCheckBox
            aria-label={`${agent.name} is active`}
            checked={isActive}
            onChange={() => onSwitch(agent, !isActive)}
          />
        ),
      },
      ...kind.columns.map(([, cell]) => ({ value: cell(agent) })),
      {
        value: (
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
        ),
      },
    ];
  };
  return (
    <>
      <GridStyledTable
        // Rather two lines than words cut in two.
        tableStyle="[&_td]:break-words"
        headerItems={['Active', ...kind.columns.map(([header]) => header), 'Actions'].map((label) => ({
          label,
          columnWidth: label === 'Name' ? 'min-w-24' : undefined,
        }))}
        rowKeys={agents.map(({ _id }) => _id)}
        rowItems={agents.map(rowOf)}
      />
      {agents.map(({ _id }) => (
        <Follower key={_id} id={_id} kind={kind} />
      ))}
    </>
  );
}

/** The list alone holds the state: whatever has come last, a message or an answer, is in it. */
function Follower<Agent>({ id, kind }: { id: string; kind: WeatherAgentKind<Agent> }) {
  const client = useQueryClient();
  kind.useFollowed(id, () => void client.invalidateQueries({ queryKey: [kind.listedBy] }));
  return null;
}
