// An account can have several credentials: its own username and password, and those that were linked to it. Only the server
// can read linked credentials, and it stores only hashes of their names and secrets.
import { createHash, randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';

const master = { useMasterKey: true };
const hash = promisify(scrypt);
const idOf = name => createHash('sha256').update(name).digest('hex');
export const findCredential = name => new Parse.Query('Credential').equalTo('objectId', idOf(name)).first(master);

function read({ name, secret }) {
  for (const text of [name, secret])
    if (typeof text !== 'string' || !text || text.length > 200) throw new Parse.Error(Parse.Error.VALIDATION_ERROR, 'invalid credential');
  return { name, secret };
}
const taken = () => new Parse.Error(Parse.Error.USERNAME_TAKEN, 'this credential belongs to another account');

// Adds a credential to the account of the signed-in player, or changes its secret.
Parse.Cloud.define('link', async ({ user, params }) => {
  const { name, secret } = read(params);
  const owner = await new Parse.Query(Parse.User).equalTo('username', name).first(master);
  if (owner?.id === user.id) return;
  const known = await findCredential(name);
  if (owner || (known && known.get('account') !== user.id)) throw taken();
  const salt = randomBytes(16).toString('hex');
  const content = { account: user.id, salt, hash: (await hash(secret, salt, 32)).toString('hex') };
  if (known) return void await known.save(content, master);
  await Object.assign(new Parse.Object('Credential'), { id: idOf(name) }).save({ ...content, ACL: new Parse.ACL() }, master)
    .catch(error => { throw error.code === Parse.Error.DUPLICATE_VALUE ? taken() : error; });
}, { requireUser: true });

// An unknown name takes as long as a wrong secret and gives the same error, so that names can't be guessed.
Parse.Cloud.define('signIn', async ({ params }) => {
  const { name, secret } = read(params);
  const known = await findCredential(name);
  const given = await hash(secret, known?.get('salt') ?? 'none', 32);
  if (!known || !timingSafeEqual(given, Buffer.from(known.get('hash'), 'hex'))) throw new Parse.Error(Parse.Error.OBJECT_NOT_FOUND, 'Invalid username/password.');
  const user = await Parse.User.loginAs(known.get('account'));
  return { objectId: user.id, sessionToken: user.getSessionToken() };
});
