import { from, type Rules } from './rule.ts';

/** Ride heights in metres. They are measured from the floor at the front, from the body at the rear. */
export const TATUUS: Rules = {
  'front.hRideMeasurement': (measured) => ({ 'front.hRide': from(measured, (value) => value - 0.079) }),
  'rear.hRideMeasurement': (measured) => ({ 'rear.hRide': from(measured, (value) => 0.18 - value) }),
  'front.hRide': (height) => ({ 'front.hRideMeasurement': from(height, (value) => value + 0.079) }),
  'rear.hRide': (height) => ({ 'rear.hRideMeasurement': from(height, (value) => 0.18 - value) }),
};
