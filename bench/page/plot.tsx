// The same traces drawn by the plot library alone and by `TracePlot`.
import Plotly from 'plotly.js-basic-dist-min';
import { createRoot } from 'react-dom/client';
import '../../src/ui/tokens.css';
import { compileData } from '../../src/domain/plot/compileData.ts';
import { prepareCompileDataData } from '../../src/domain/plot/prepareCompileDataData.ts';
import { TracePlot } from '../../src/ui/domain/TracePlot.tsx';
import { makeRuns } from './runs.ts';

const { plotData } = compileData({
  sourceDataWithFilteredLapsAndCalcData: prepareCompileDataData({ sourceData: makeRuns(200, 30) }),
  config: { timeBase: 'Lap', xAxisType: 'TIME', xChannel: { name: 'tDay' }, yChannel: [{ name: 'tLapMax' }] },
});
const config = { xAxis: { title: 'Time of day' }, yAxis: { title: 'Lap time [s]' } };

/** Each draws and gives a function that clears up. */
const plots = {
  async library(place: HTMLElement) {
    await Plotly.react(place, plotData, { autosize: true }, { responsive: true });
    return () => Plotly.purge(place);
  },
  async tracePlot(place: HTMLElement) {
    const root = createRoot(place);
    await new Promise<void>((drawn) => {
      root.render(<TracePlot plotData={plotData} config={config} onUpdate={drawn} />);
    });
    return () => root.unmount();
  },
};

declare global {
  interface Window {
    /** Draws a plot, takes it away again, and gives the ms until it was drawn. */
    drawPlot: (kind: keyof typeof plots) => Promise<number>;
  }
}

window.drawPlot = async (kind) => {
  const place = document.body.appendChild(document.createElement('div'));
  place.style.height = '800px';
  const start = performance.now();
  const clear = await plots[kind](place);
  const taken = performance.now() - start;
  await new Promise(requestAnimationFrame);
  clear();
  place.remove();
  return taken;
};
