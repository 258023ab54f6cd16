import styleUrl from 'leaflet/dist/leaflet.css?url';
import scriptUrl from 'leaflet/dist/leaflet.js?url';
import { useEffect, useRef, useState } from 'react';
import { createStreetMap, type MapLibrary } from '@/lib/maps/mapLibrary';
import styles from './FramedMap.module.css';

type StreetMap = ReturnType<typeof createStreetMap>;

interface FramedMapProps {
  title: string;
  /** Name of the map itself. */
  label: string;
  loadingText: string;
  /** In place of a map that did not come. */
  failureText: string;
  /** Draws onto the empty map, once. Another drawing needs another `key`. */
  draw: (library: MapLibrary, map: StreetMap) => void;
}

const PATIENCE_MS = 10_000;

/** Only fixed texts: everything that depends on data is drawn by this page. The tiles learn where it is, and no more. */
const FRAME_PAGE = `<!doctype html>
<meta name="referrer" content="origin">
<link rel="stylesheet" href="${styleUrl}">
<div id="map"></div>
<script src="${scriptUrl}"></script>`;

/** A map in a frame of its own, so that its styles and keys stay apart from the page. */
export function FramedMap({ title, label, loadingText, failureText, draw }: FramedMapProps) {
  const frameRef = useRef<HTMLIFrameElement>(null);
  const [state, setState] = useState<'loading' | 'drawn' | 'failed'>('loading');
  useEffect(() => {
    const timer = window.setTimeout(() => setState((old) => (old === 'drawn' ? old : 'failed')), PATIENCE_MS);
    return () => window.clearTimeout(timer);
  }, []);

  const start = () => {
    const view = frameRef.current?.contentWindow as (Window & { L?: MapLibrary }) | null | undefined;
    const area = view?.document.getElementById('map');
    if (!view?.L || !area) {
      setState('failed');
      return;
    }
    try {
      for (const element of [view.document.documentElement, view.document.body, area]) {
        Object.assign(element.style, { height: '100%', margin: '0' });
      }
      area.setAttribute('role', 'region');
      area.setAttribute('aria-label', label);
      draw(view.L, createStreetMap(view.L, area));
      setState('drawn');
    } catch {
      setState('failed');
    }
  };
  return (
    <div className={styles.frame}>
      {state !== 'failed' && (
        <iframe
          ref={frameRef}
          title={title}
          sandbox="allow-scripts allow-same-origin allow-popups"
          referrerPolicy="origin"
          srcDoc={FRAME_PAGE}
          onLoad={start}
        />
      )}
      {state !== 'drawn' && <p role="status">{state === 'failed' ? failureText : loadingText}</p>}
    </div>
  );
}
