// A GPS map of 50,000 points, opened as in the layout editor.
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { FormProvider, useForm } from 'react-hook-form';
import '../../src/ui/tokens.css';
import { TrackLayoutMap } from '../../src/championship/tracks/TrackLayoutMap.tsx';

const rows = Array.from({ length: 50_000 }, (_, index) => {
  const angle = (index / 50_000) * 2 * Math.PI;
  const radius = 0.01 + 0.002 * Math.sin(5 * angle) + 1e-6 * Math.sin(index);
  return [11.5 + radius * Math.cos(angle), 48.1 + radius * Math.sin(angle), index / 500, index / 8].join();
});
const mapCsv = ['Longitude,Latitude,Time,Distance', ...rows, 'Sectors=1800,4100', 'DefaultRotation=30'].join('\n');

function Editor() {
  const form = useForm({ defaultValues: { mapTrackLatLonCsv: mapCsv } });
  return (
    <FormProvider {...form}>
      <TrackLayoutMap mapCsv={mapCsv} expectedType="latlong" />
    </FormProvider>
  );
}

declare global {
  interface Window {
    /** Gives the ms until the map can be seen. */
    openTrackMap: () => Promise<number>;
  }
}

window.openTrackMap = async () => {
  const place = document.body.appendChild(document.createElement('div'));
  const root = createRoot(place);
  const start = performance.now();
  flushSync(() => root.render(<Editor />));
  // The frame after the next one begins when the next one is painted.
  await new Promise((painted) => requestAnimationFrame(() => requestAnimationFrame(painted)));
  const taken = performance.now() - start;
  if (!place.querySelector('path[d^=M]')) throw new Error('There is no map');
  root.unmount();
  place.remove();
  return taken;
};
