/*
 * Plays two clients against each other: what the captain does is checked in the guest's client, so
 * most checks have to poll.
 */
import { expect, it } from 'vitest';
import { enterGame, serveClient } from './client';

const openPage = serveClient();

it('forms a team of two players, and one mentions the other in the chat; leaving the team removes the marks', async () => {
  const {
    player: captain,
    page,
    errors: captainErrors,
  } = await enterGame(openPage, 'captain', ['add_level_60']);
  const { player: guest, errors: guestErrors } = await enterGame(openPage, 'guest', ['add_level_60']);

  const team = await captain.people.createTeam();
  const guestId = await guest.people.applyFor(team);
  await captain.people.accept(guestId);
  await expect.poll(guest.people.teamId).toBe(team);

  await guest.people.openChat();
  await captain.people.openChat();
  await captain.people.writeToTeam();
  // The keys go to the captain's page. Their order builds one message: the sign, the member chosen
  // from the team, then the text, which Enter sends.
  await page.keyboard.type('@');
  await captain.people.mentionOnlyMember();
  await page.keyboard.type('hello');
  await page.keyboard.press('Enter');
  await guest.people.openMention();

  await guest.people.leaveTeam();
  // Both marks must be gone at the same time, and the guest's chat must be on channel 2.
  await expect.poll(guest.people.readChat).toEqual({ channel: 2, isTabMarked: false, hasMention: false });
  expect([...captainErrors, ...guestErrors]).toEqual([]);
}, 180_000);
