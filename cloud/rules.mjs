// Triggers and functions that run on the server.
import { findCredential } from './credentials.mjs';
import { points } from './schema.mjs';

const asServer = { useMasterKey: true };  // ignores permissions
Parse.allowCustomObjectId = true;

const playerOf = user => Object.assign(new Parse.Object('Player'), { id: user.id });

// A player's data is created and deleted together with the account.
async function createData(user) {
  const ACL = new Parse.ACL({ [user.id]: { read: true, write: true } });
  await playerOf(user).save({ ACL, data: {}, order: {}, taken: {}, payments: {}, leases: {}, revision: 0 }, asServer)
    .catch(error => { if (error.code !== Parse.Error.DUPLICATE_VALUE) throw error; });
}
Parse.Cloud.afterSave(Parse.User, ({ object, original }) => original ? undefined : createData(object));
Parse.Cloud.afterLogin(({ object }) => createData(object));  // in case the first attempt failed
Parse.Cloud.beforeDelete(Parse.User, async ({ object }) => {
  await playerOf(object).destroy(asServer);
  await Parse.Object.destroyAll(await new Parse.Query('Credential').equalTo('account', object.id).limit(1000).find(asServer), asServer);
  await Parse.Object.destroyAll(await new Parse.Query(Parse.Session).equalTo('user', object).limit(1000).find(asServer), asServer);
});

Parse.Cloud.beforeSave(Parse.User, async ({ object, original }) => {
  if (!original && !/^[0-9a-f]{28}$/.test(object.id)) throw new Parse.Error(Parse.Error.VALIDATION_ERROR, 'invalid account ID');
  if (object.dirty('username') && await findCredential(object.getUsername())) throw new Parse.Error(Parse.Error.USERNAME_TAKEN, 'another account has this name');
});

// The 50 players with the most points of each kind, without their names. Cached for a minute.
let leaderboard, loadedAt = 0;
async function loadLeaderboard() {
  const best = new Map();
  for (const name of points)
    for (const player of await new Parse.Query('Player').descending(name).greaterThan(name, 0).select(...points).limit(50).find(asServer))
      best.set(player.id, Object.fromEntries(points.map(kind => [kind, player.get(kind) ?? 0])));
  return { count: await new Parse.Query('Player').exists('revision').count(asServer), best };
}
Parse.Cloud.define('leaderboard', async ({ user }) => {
  if (Date.now() - loadedAt > 60_000) {
    loadedAt = Date.now();
    leaderboard = loadLeaderboard();
    leaderboard.catch(() => { loadedAt = 0; });  // don't cache failures
  }
  const { count, best } = await leaderboard;
  return { count, players: Object.fromEntries([...best].map(([id, numbers], rank) => [id === user.id ? id : `${rank}`, numbers])) };
}, { requireUser: true });
