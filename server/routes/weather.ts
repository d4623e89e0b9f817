/*
 * Starts or stops one weather configuration, stops all active ones, or lists the active ones as a
 * queue. The changing commands go through turn, which writes both the switch and a log entry, so
 * they call it within a transaction that keeps the two together.
 */
import type { Context } from '../context.ts';
import { Refusal, type Route, readJson, sendJson } from '../exchange.ts';
import { failureOf } from '../operations/weather-services.ts';
import { mayCall, NOT_ALLOWED } from '../rights.ts';
import { create, update } from '../write.ts';

/** Turns the switches of the weather service, and notes it in its log. */
export const answerWeather: Route = async ([command], request, response, context) => {
  const { store, claims } = context;
  // Reading the queue needs no special right. Without the right, an unknown command ends here with
  // 403 and never reaches the 404 below.
  if (command !== 'showQueue' && !mayCall('updateWeatherServiceConfig', claims?.role)) {
    throw new Refusal(403, NOT_ALLOWED);
  }
  if (command === 'startConfig' || command === 'stopConfig') {
    const { weatherServiceConfigID: id } = await readJson<{ weatherServiceConfigID: string }>(request, context);
    const config = store.get('WeatherServiceConfig', id);
    if (!config) throw new Refusal(404, 'This weather configuration does not exist any more');
    // Stopping skips this check, so a configuration that has lost its events can still be turned
    // off.
    if (command === 'startConfig' && !config.eventIDs?.length) throw new Refusal(400, 'Choose an event for it first');
    store.transaction(() => turn(context, id, command === 'startConfig'));
    return sendText(response, `${config.name} ${command === 'startConfig' ? 'started' : 'stopped'}`);
  }
  const active = store.all('WeatherServiceConfig').filter(({ isActive }) => isActive);
  if (command === 'stop') {
    store.transaction(() => active.map(({ _id }) => turn(context, _id, false)));
    return sendText(response, 'All stopped');
  }
  if (command !== 'showQueue') throw new Refusal(404, 'There is nothing at this address.');
  // One entry for each active configuration, under its id and with a count of 1. When none is
  // active the answer is null, not an empty object.
  const queue = active.map((config) => {
    const lastJob = { data: { config: { name: config.name } }, failedReason: failureOf(config) };
    return [config._id, { count: 1, lastJob }];
  });
  sendJson(response, queue.length ? Object.fromEntries(queue) : null);
};

function turn(context: Context, id: string, isActive: boolean) {
  const { name } = update(context, 'WeatherServiceConfig', id, { isActive });
  const message = `${name} ${isActive ? 'started' : 'stopped'}`;
  create(context, 'Log', { serviceSource: 'WEATHER_STATION', logLevel: 'INFO', message, userID: context.claims?.sub });
}

const sendText = (response: Parameters<Route>[2], text: string) =>
  void response.writeHead(200, { 'content-type': 'text/plain; charset=utf-8' }).end(text);
