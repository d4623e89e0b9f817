/** Lets others be answered before a long piece of work goes on. */
export const breathe = () => new Promise((resolve) => setImmediate(resolve));
