import { useEffect, useState } from 'react';
import { followEach, subscriptionLog } from '../../analysis/data/followEach.ts';
import { showListed, showRemoved } from '../../api/edits/showListed.ts';
import { WeatherRemovedDocument } from '../../api/generated/operations/WeatherRemoved.ts';
import { WeatherUpdatedDocument } from '../../api/generated/operations/WeatherUpdated.ts';
import { queryClient } from '../../api/queryClient.ts';
import { useSubscription } from '../../api/subscriptions.ts';

const documents = ['GetWeatherForPlotPage'];

/** The document that has a new reading arrives whole, and takes the place of the old one. */
const followUpdates = () =>
  followEach(
    subscriptionLog('Weather', 'WeatherUpdated', 'updateWeather'),
    WeatherUpdatedDocument,
    ({ weatherUpdated }) =>
      weatherUpdated &&
      showListed(weatherUpdated, [{ queryKey: documents, holds: ({ _id }, { ids }) => ids.includes(_id) }]),
  );

/** Keeps these documents as they are on the server. */
export function useFollowedWeather(ids: readonly string[]) {
  const [follow] = useState(followUpdates);
  useEffect(() => follow(ids.map((id) => ({ id }))), [follow, ids]);
  useEffect(() => () => follow([]), [follow]);
}

/** Takes out what somebody has deleted, from the plots and from the lists. */
export function useRemovedWeather() {
  useSubscription({ query: WeatherRemovedDocument }, (_, { weatherRemoved }) => {
    if (weatherRemoved) showRemoved(weatherRemoved, [{ queryKey: documents }]);
    void queryClient.invalidateQueries({ queryKey: ['GetWeatherForWeatherPageWeatherSelector'] });
    return undefined;
  });
}
