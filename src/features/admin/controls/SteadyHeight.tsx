import { Component, createRef, type ReactNode } from 'react';

interface SteadyHeightProps {
  /** The content has given way to a sign that it loads anew. */
  loading: boolean;
  children: ReactNode;
}

/**
 * Keeps the height of a list while it loads anew: a page that shrinks throws its reader to the top.
 * Only a class hears of a change before it is on the page.
 */
export class SteadyHeight extends Component<SteadyHeightProps> {
  private readonly place = createRef<HTMLDivElement>();

  override getSnapshotBeforeUpdate(old: SteadyHeightProps): null {
    const place = this.place.current;
    if (place && this.props.loading && !old.loading) place.style.minHeight = `${place.offsetHeight}px`;
    return null;
  }

  override componentDidUpdate(): void {
    if (!this.props.loading) this.place.current?.style.removeProperty('min-height');
  }

  override render() {
    return <div ref={this.place}>{this.props.children}</div>;
  }
}
