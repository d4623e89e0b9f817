import { useQueryClient } from '@tanstack/react-query';
import type { EnumLogServiceSource } from '../../api/generated/enumerations/EnumLogServiceSource.ts';
import { useGetSimulationLogsQuery } from '../../api/generated/operations/GetSimulationLogs.ts';
import { SimulationTerminalLogsDocument } from '../../api/generated/operations/SimulationTerminalLogs.ts';
import type { GetSimulationLogsQuery, SimulationTerminalLogsSubscription } from '../../api/generated/types.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { present } from '../../domain/guards.ts';
import { logger } from '../../frame/base/log.ts';

export type LogLine = NonNullable<SimulationTerminalLogsSubscription['logAdded']>;

/** Who leaves a log open for a weekend wants its newest lines, and a page that still answers. */
const LIMIT = 1_000;

const linesOf = ({ logs }: GetSimulationLogsQuery): LogLine[] => present(logs?.items);

/** The newest line at the end, each once */
export const withLine = (lines: readonly LogLine[], line: LogLine) =>
  lines.some(({ _id }) => _id === line._id) ? lines : [...lines, line].slice(-LIMIT);

/** What a service of the server writes into its log. */
export function useSimulationLogs(serviceSource: EnumLogServiceSource) {
  const client = useQueryClient();
  const { data = [], error, isLoading } = useGetSimulationLogsQuery({ serviceSource }, { select: linesOf });
  useSubscription({ query: SimulationTerminalLogsDocument, variables: { serviceSource } }, (_, { logAdded }) => {
    logger.log('subscription logAdded received data');
    if (logAdded)
      client.setQueryData<GetSimulationLogsQuery>(['GetSimulationLogs', { serviceSource }], (answer) => {
        const lines = answer && linesOf(answer);
        const next = lines && withLine(lines, logAdded);
        return next === lines ? answer : { logs: { items: [...(next ?? [])] } };
      });
  });
  return { simulationLogs: data, error, isLoading };
}
