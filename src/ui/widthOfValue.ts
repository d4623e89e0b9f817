let ruler: CanvasRenderingContext2D | null | undefined;

/** px of the text that a field shows. The browser tells them of none that has room for it. */
export function widthOfValue(field: HTMLInputElement | HTMLSelectElement) {
  ruler ??= document.createElement('canvas').getContext('2d');
  if (!ruler) return 0;
  ruler.font = getComputedStyle(field).font;
  return ruler.measureText(textOfValue(field)).width;
}

export const textOfValue = (field: HTMLInputElement | HTMLSelectElement) =>
  field instanceof HTMLSelectElement ? (field.selectedOptions[0]?.text ?? '') : field.value;
