import { type ComponentProps, useEffect, useRef } from 'react';

export type Car = {
  startNumber: number;
  /** lap time in seconds */
  pace: number;
  /** angle on the circle in radians; π is its top */
  distance: number;
  onTrack: boolean;
};

/** Milliseconds from one drawing to the next. */
const period = 500;

type AnimatedCanvasProps = ComponentProps<'canvas'> & {
  draw: (context: CanvasRenderingContext2D, cars: Car[]) => void;
};

export function AnimatedCanvas({ draw, ...rest }: AnimatedCanvasProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const cars = useRef<Car[]>([{ startNumber: 24, pace: 90, distance: Math.PI, onTrack: true }]);
  useEffect(() => {
    const timer = setInterval(() => {
      for (const car of cars.current) car.distance -= ((2 * Math.PI) / car.pace) * (period / 1000);
      const context = canvas.current?.getContext('2d');
      if (context) draw(context, cars.current);
    }, period);
    return () => clearInterval(timer);
  }, [draw]);
  return <canvas ref={canvas} {...rest} />;
}
