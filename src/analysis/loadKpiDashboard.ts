/** The first runs are read while the code of the page still loads. Nearly every layout of it shows plots and a table. */
export function loadKpiDashboard() {
  const data = import('./data/engine.ts');
  const page = import('./AnalysisPage.tsx');
  // Their code is large: what the page itself needs goes before.
  const panels = data.then(() =>
    Promise.all([import('./plots/KpiPlotPanel.tsx'), import('./tables/KpiTablePanel.tsx')]),
  );
  // Whatever goes wrong beside the page itself shows when that is needed.
  const ready = Promise.allSettled([page, panels]);
  data.then(({ getOverviewEngine }) => getOverviewEngine('kpiDashboard').openEarly(ready)).catch(() => {});
  return page;
}
