// What the server itself does.
import { findCredential } from './credentials.mjs';
import { points } from './schema.mjs';

const master = { useMasterKey: true };
Parse.allowCustomObjectId = true;

const playerOf = user => Object.assign(new Parse.Object('Player'), { id: user.id });

// A player's data comes and goes with the account.
async function giveData(user) {
  const ACL = new Parse.ACL({ [user.id]: { read: true, write: true } });
  await playerOf(user).save({ ACL, data: {}, order: {}, taken: {}, payments: {}, leases: {}, revision: 0 }, master)
    .catch(error => { if (error.code !== Parse.Error.DUPLICATE_VALUE) throw error; });
}
Parse.Cloud.afterSave(Parse.User, ({ object, original }) => original ? undefined : giveData(object));
Parse.Cloud.afterLogin(({ object }) => giveData(object));  // should the first attempt have failed
Parse.Cloud.beforeDelete(Parse.User, async ({ object }) => {
  await playerOf(object).destroy(master);
  await Parse.Object.destroyAll(await new Parse.Query('Credential').equalTo('account', object.id).limit(1000).find(master), master);
  await Parse.Object.destroyAll(await new Parse.Query(Parse.Session).equalTo('user', object).limit(1000).find(master), master);
});

Parse.Cloud.beforeSave(Parse.User, async ({ object, original }) => {
  if (!original && !/^[0-9a-f]{28}$/.test(object.id)) throw new Parse.Error(Parse.Error.VALIDATION_ERROR, 'no account is called that');
  if (object.dirty('username') && await findCredential(object.getUsername())) throw new Parse.Error(Parse.Error.USERNAME_TAKEN, 'another account has this name');
});

// The best of each kind, without their names. Asked of the database once a minute.
let board, madeAt = 0;
async function makeBoard() {
  const best = new Map();
  for (const name of points)
    for (const player of await new Parse.Query('Player').descending(name).greaterThan(name, 0).select(...points).limit(50).find(master))
      best.set(player.id, Object.fromEntries(points.map(kind => [kind, player.get(kind) ?? 0])));
  return { count: await new Parse.Query('Player').exists('revision').count(master), best };
}
Parse.Cloud.define('leaderboard', async ({ user }) => {
  if (Date.now() - madeAt > 60_000) {
    madeAt = Date.now();
    board = makeBoard();
    board.catch(() => { madeAt = 0; });  // a failure isn't kept
  }
  const { count, best } = await board;
  return { count, players: Object.fromEntries([...best].map(([id, its], place) => [id === user.id ? id : `${place}`, its])) };
}, { requireUser: true });
