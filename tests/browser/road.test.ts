/*
 * Follows a new account through the creation of a mage into the game, then cuts the connection and
 * logs in again. The same name and job must come back.
 */
import type { WebSocketRoute } from 'playwright-core';
import { expect, it } from 'vitest';
import { playerIn } from '../../tools/player';
import { serveClient } from './client';

const openPage = serveClient({ gm: false });

const MAGE = 2;
/** Value of `GConst.sceneStep` while the player is in the game. */
const IN_GAME = 3;

it('creates a role for a new account, and returns to the game after a lost connection', async () => {
  const page = await openPage();
  const player = playerIn(page);
  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(`${error.stack}`));
  const connections: WebSocketRoute[] = [];
  // Must be set before the page opens its socket. Messages still pass through to the server, but
  // the test keeps each connection so that it can close it.
  await page.routeWebSocket(/./, (connection) => {
    connection.connectToServer();
    connections.push(connection);
  });
  const role = { name: '远行客', job: MAGE, step: IN_GAME };

  await page.goto('/');
  await player.road.typeAccount('pilgrim');
  await player.road.logIn();
  await player.road.createMage(role.name);
  await expect.poll(player.road.state).toEqual(role);
  await player.road.closeWelcome();

  await connections.at(-1)?.close();
  // Starts to wait before the click, because a load event that fires earlier than the wait would
  // be missed.
  const reload = page.waitForEvent('load');
  const button = await player.road.findReloadButton();
  await page.mouse.click(button.x, button.y);
  await reload;

  // The client remembers the account.
  await expect.poll(player.road.account).toBe('pilgrim');
  await player.road.logIn();
  await expect.poll(player.road.state).toEqual(role);
  expect(errors).toEqual([]);
}, 90_000);
