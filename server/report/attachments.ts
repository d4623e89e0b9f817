import { readFile, stat } from 'node:fs/promises';
import { Worker } from 'node:worker_threads';
import { inTurn } from '../in-turn.ts';

/** Pages that can be joined to a report. */
export interface Attachment {
  count: number;
  /** A PDF of them and nothing else. */
  content: Uint8Array;
}

/** Bytes of one file, and of what it is packed from: a megabyte can hold gigabytes. */
const MOST = 256 * 2 ** 20;
/** MB of all else that it takes to read it */
const MOST_OBJECTS = 500;
/** ms */
const LONGEST = 30_000;

/** Reads and joins PDFs beside the server, which goes on answering. Nothing for what takes too much memory or time. */
async function joinPdfs(work: { report?: Uint8Array; files: Uint8Array[]; mostUnpacked: number }) {
  const resourceLimits = { maxOldGenerationSizeMb: MOST_OBJECTS };
  const worker = new Worker(new URL('./join-pdfs.js', import.meta.url), { workerData: work, resourceLimits });
  const late = setTimeout(() => worker.terminate(), LONGEST);
  try {
    return await new Promise<Attachment | undefined>((resolve, reject) => {
      worker.once('message', resolve);
      worker.once('error', (error: NodeJS.ErrnoException) =>
        error.code === 'ERR_WORKER_OUT_OF_MEMORY' ? resolve(undefined) : reject(error),
      );
      worker.once('exit', () => resolve(undefined));
    });
  } finally {
    clearTimeout(late);
  }
}

/** What is wrong with a file, as it ends a sentence about it. */
type Trouble = string;

async function read(path: string): Promise<Attachment | Trouble> {
  const tooMuch = 'it holds more than this server can read';
  try {
    if ((await stat(path)).size > MOST) return tooMuch;
    const pages = await joinPdfs({ files: [await readFile(path)], mostUnpacked: MOST });
    return pages ?? tooMuch;
  } catch {
    return 'it is damaged or locked';
  }
}

/** Bytes */
const MOST_KEPT = 100e6;
/** The last ones that were read, the latest at the end. Uploaded files never change. */
const known = new Map<string, Promise<Attachment | Trouble>>();

async function makeRoom() {
  let size = 0;
  for (const [path, reading] of [...known].reverse()) {
    const attachment = await reading;
    if (typeof attachment !== 'string') size += attachment.content.length;
    if (size > MOST_KEPT) known.delete(path);
  }
}

/** Reads an uploaded PDF once: each preview needs it again, and so does the report on paper. */
export function readAttachment(path: string): Promise<Attachment | Trouble> {
  // One at a time, since each may take all the memory that it is allowed.
  const reading = known.get(path) ?? inTurn('attachments', () => read(path));
  known.delete(path);
  known.set(path, reading);
  void makeRoom();
  return reading;
}

/** The printed report as a document of VELMORA, with the pages of other PDFs behind its own. */
export async function finishReport(report: Uint8Array, attachments: readonly Attachment[]): Promise<Uint8Array> {
  const files = attachments.map(({ content }) => content);
  const joined = await joinPdfs({ report, files, mostUnpacked: Number.POSITIVE_INFINITY });
  if (!joined) throw new Error('This report is too much for this server');
  return joined.content;
}
