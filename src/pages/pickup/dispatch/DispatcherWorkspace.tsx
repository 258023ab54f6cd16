export function DispatcherWorkspace() {
  return null;
}
