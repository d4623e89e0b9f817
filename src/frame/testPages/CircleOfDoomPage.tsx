/*
 * Draws a circular track on a canvas, with a short line at the start and one at the end of each
 * sector. The cars come from AnimatedCanvas, which moves them on and calls the drawing again;
 * those on the track get a line and their start number.
 */
import { AnimatedCanvas, type Car } from './AnimatedCanvas.tsx';

/** Seconds. */
const lap = { total: 90, sectors: [30, 30] };

function drawTrack(context: CanvasRenderingContext2D, cars: Car[]) {
  const { width, height } = context.canvas;
  const [x, y, radius] = [width / 2, height / 2, (0.8 * Math.min(width, height)) / 2];
  const point = (angle: number, scale: number) =>
    [x + Math.sin(angle) * scale * radius, y + Math.cos(angle) * scale * radius] as const;
  function mark(angle: number) {
    context.beginPath();
    context.moveTo(...point(angle, 0.9));
    context.lineTo(...point(angle, 1.1));
    context.stroke();
  }

  context.clearRect(0, 0, width, height);
  context.beginPath();
  context.arc(x, y, Math.round(radius), 0, 2 * Math.PI);
  context.stroke();

  let angle = Math.PI;
  mark(angle);
  for (const sector of lap.sectors) {
    // Smaller angles run clockwise from the top: with 30 of 90 seconds, π becomes π/3.
    angle -= (sector / lap.total) * 2 * Math.PI;
    mark(angle);
  }
  for (const { startNumber, distance, onTrack } of cars) {
    if (!onTrack) continue;
    mark(distance);
    context.fillText(startNumber.toFixed(0), ...point(distance, 1.1));
  }
}

export const CircleOfDoomPage = () => <AnimatedCanvas draw={drawTrack} className="bg-white" />;
