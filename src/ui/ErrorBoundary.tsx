import { Component, type ErrorInfo, type ReactNode } from 'react';
import { logger } from '../frame/base/log.ts';

type BoundaryProps = {
  /** Another one is another chance for the children. */
  resetKey?: unknown;
  /** Stands in the place of what has failed. */
  fallback: ReactNode | ((error: unknown, retry: () => void) => ReactNode);
  onError?: (error: Error) => void;
  children: ReactNode;
};
type BoundaryState = { resetKey: unknown; failure?: { error: unknown } };

/** What fails inside leaves the rest of the window alone. */
export class ErrorBoundary extends Component<BoundaryProps, BoundaryState> {
  state: BoundaryState = { resetKey: this.props.resetKey };

  static getDerivedStateFromError = (error: unknown) => ({ failure: { error } });

  static getDerivedStateFromProps({ resetKey }: BoundaryProps, state: BoundaryState) {
    return resetKey === state.resetKey ? null : { resetKey, failure: undefined };
  }

  componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    logger.error('Uncaught error:', error, componentStack);
    this.props.onError?.(error);
  }

  retry = () => this.setState({ failure: undefined });

  render() {
    const { fallback, children } = this.props;
    const { failure } = this.state;
    if (!failure) return children;
    return typeof fallback === 'function' ? fallback(failure.error, this.retry) : fallback;
  }
}
