export function OutboxPanel() {
  return null;
}
