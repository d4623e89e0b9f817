import { getAccess } from '../../../api/endpoints.ts';
import { ServerRefusal } from '../../../api/fetcher.ts';

type Command = 'startConfig' | 'stopConfig' | 'stop' | 'showQueue';

/** One request to the weather service itself, which doesn't speak GraphQL. Gives the text of its answer. */
export async function askWeatherService(command: Command, weatherServiceConfigID?: string): Promise<string> {
  const { server, token } = getAccess();
  const response = await fetch(server.http.replace('/graphql', `/weather/${command}`), {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', authorization: token ?? 'null' },
    body: weatherServiceConfigID && JSON.stringify({ weatherServiceConfigID }),
  });
  const text = await response.text();
  if (!response.ok) throw new ServerRefusal(text);
  return text;
}
