import { version } from '../../../package.json';

/** In the window title, in every request, and in what is kept on the machine. */
export { version };
