interface IsolatedHtmlFrameProps {
  title: string;
  html: string;
  /** Of the frame, in pixels; without it a style sheet decides. */
  height?: number;
  className?: string;
}

/** HTML that came from outside, in a frame of its own that may run no scripts and reach nothing of the portal. */
export function IsolatedHtmlFrame({ title, html, height, className }: IsolatedHtmlFrameProps) {
  return <iframe title={title} className={className} height={height} sandbox="" srcDoc={html} />;
}
