export function RouteWorkspace() {
  return null;
}
