/*
 * Builds the router of the finance paths. One `add` function goes to five groups of routes in
 * turn; it puts the common prefix before a path and lets a handler run only after the check for a
 * superadministrator. The groups share one sample.
 */
import { Hono } from 'hono';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import type { Sample } from '../../sample/sample';
import { addCostRoutes } from './pnl/costs';
import { addDirectoryRoutes } from './pnl/directories';
import { addFigureRoutes } from './pnl/figures';
import { addIncomeRoutes } from './pnl/income';
import type { AddPnlRoute } from './pnl/request';
import { addStatementRoutes } from './pnl/statement';

export default function pnlRoutes(sample: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();
  // Each path is one of the superadministrator's.
  const add: AddPnlRoute = (method, path, answer) => {
    routes.on(method, `/pnl-${path}`, (c) => {
      requireSuperAdmin(c);
      return answer(c);
    });
  };
  for (const addRoutes of [addFigureRoutes, addIncomeRoutes, addCostRoutes, addDirectoryRoutes, addStatementRoutes]) {
    addRoutes(add, sample);
  }
  return routes;
}
