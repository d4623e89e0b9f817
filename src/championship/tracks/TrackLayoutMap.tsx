import { useState } from 'react';
import { useFormContext } from 'react-hook-form';
import { downloadFile } from '../../frame/base/downloadFile.ts';
import { Button } from '../../ui/Button.tsx';
import { PlainInput } from '../../ui/form/PlainInput.tsx';
import { PlainValueInput } from '../../ui/form/PlainValueInput.tsx';
import { Download } from '../../ui/icons.ts';
import { parseTrackMapCsv, type TrackMapParseResult } from './parseTrackMapCsv.ts';
import { TrackMapDrawing } from './TrackMapDrawing.tsx';
import { TrackMapMessages } from './TrackMapMessages.tsx';
import { type TrackMapType, withRotation } from './track-map-text.ts';

type TrackLayoutMapProps = {
  /** What the form holds: the stored map, or one that was picked and isn't saved yet. */
  mapCsv?: string | null;
  expectedType: TrackMapType;
  /** Names the download. */
  trackName?: string | null;
};

const fields = { xy: 'mapTrackXyCsv', latlong: 'mapTrackLatLonCsv' } as const;

interface MapState {
  /** The last `mapCsv`. */
  given: TrackLayoutMapProps['mapCsv'];
  /** As picked or stored; every rotation starts from it. */
  source: string;
  /** The source with the rotation that is shown. */
  text: string;
  drawing?: TrackMapParseResult;
  errors: string[];
}

function read(text: string, expectedType: TrackMapType): Pick<MapState, 'drawing' | 'errors'> {
  const result = parseTrackMapCsv(text);
  if ('errors' in result) return result;
  if (result.type === expectedType) return { drawing: result, errors: [] };
  return { errors: [`Expected coordinate type of file to be: ${expectedType}, but got: ${result.type} instead.`] };
}

function open(given: MapState['given'], expectedType: TrackMapType): MapState {
  const text = given ?? '';
  return { given, source: text, text, ...(text ? read(text, expectedType) : { errors: [] }) };
}

const rotationOf = ({ drawing }: MapState) => drawing?.defaultRotation ?? null;

/** One map of a track layout: its drawing, and what replaces or turns it in the form around. Saving is the form's. */
export function TrackLayoutMap({ mapCsv, expectedType, trackName }: TrackLayoutMapProps) {
  const { setValue } = useFormContext();
  const [map, setMap] = useState(() => open(mapCsv, expectedType));
  const [rotation, setRotation] = useState(() => rotationOf(map));
  if (mapCsv !== map.given) {
    const next = mapCsv === map.text ? { ...map, given: mapCsv } : open(mapCsv, expectedType);
    setMap(next);
    if (next.source !== map.source) setRotation(rotationOf(next));
  }

  /** A refused text changes nothing but the messages. */
  function show(source: string, degrees: number | null) {
    const { drawing, errors } = read(degrees === null ? source : withRotation(source, degrees), expectedType);
    if (!drawing) return setMap({ ...map, errors });
    const turnedBy = drawing.defaultRotation;
    const text = turnedBy === undefined ? source : withRotation(source, turnedBy);
    const next = { ...map, source, text, drawing, errors };
    setMap(next);
    setValue(fields[expectedType], text, { shouldDirty: true });
    return next;
  }

  async function pick(input: HTMLInputElement) {
    const [file] = input.files ?? [];
    if (!file) return;
    const source = await file.text().catch(() => undefined);
    // The same file can be picked again after it was mended.
    input.value = '';
    if (source === undefined) return setMap({ ...map, errors: [`"${file.name}" can't be read.`] });
    const next = show(source, rotation);
    if (next) setRotation(rotationOf(next));
  }

  return (
    <div className="flex flex-col gap-3 pt-3">
      {map.drawing && <TrackMapDrawing {...map.drawing} />}
      <div className="flex flex-wrap items-end gap-2">
        <PlainInput
          type="file"
          label="File"
          accept=".csv,.txt,text/csv,text/plain"
          className="w-auto"
          onChange={(_, { currentTarget }) => void pick(currentTarget)}
        />
        <PlainValueInput<number | null>
          label="Rotation"
          suffix="°"
          textAlign="right"
          className="w-28"
          value={rotation}
          onChange={(degrees) => {
            setRotation(degrees);
            if (map.source) show(map.source, degrees);
          }}
          // Emptied, it gives way to the map's own rotation, but not while one still types.
          onBlur={() => setRotation(rotationOf(map))}
        />
        {map.source && (
          <Button icon={Download} onClick={() => downloadFile(fileName(trackName), map.source, 'text/csv')}>
            Download CSV
          </Button>
        )}
      </div>
      <TrackMapMessages warnings={map.drawing?.warnings ?? []} errors={map.errors} />
    </div>
  );
}

const fileName = (name: string | null | undefined) => (name ?? '').toLowerCase().replace(/\s+/g, '-');
