import { CarSystemConfig2 } from '../../fields/CarSystemConfig2.tsx';
import type { Car } from '../car.ts';

/** The systems that the car describes. */
export const SystemsOfCar = ({ car }: { car: Car }) => <CarSystemConfig2 systemOptions={car.systems ?? []} />;
