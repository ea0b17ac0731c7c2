// An account can have several credentials: its own username and password, and any number of linked credentials. Only
// the server can read linked credentials, and it stores only hashes of their names and secrets.
import { createHash, randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';

const asServer = { useMasterKey: true };  // ignores permissions
const hash = promisify(scrypt);
const idOf = name => createHash('sha256').update(name).digest('hex');
export const findCredential = name => new Parse.Query('Credential').equalTo('objectId', idOf(name)).first(asServer);

function validate({ name, secret }) {
  for (const text of [name, secret])
    if (typeof text !== 'string' || !text || text.length > 200) throw new Parse.Error(Parse.Error.VALIDATION_ERROR, 'invalid credential');
  return { name, secret };
}
const takenError = () => new Parse.Error(Parse.Error.USERNAME_TAKEN, 'this credential belongs to another account');

// Adds a credential to the account of the signed-in player, or changes its secret.
Parse.Cloud.define('link', async ({ user, params }) => {
  const { name, secret } = validate(params);
  const owner = await new Parse.Query(Parse.User).equalTo('username', name).first(asServer);
  if (owner?.id === user.id) return;
  const existing = await findCredential(name);
  if (owner || (existing && existing.get('account') !== user.id)) throw takenError();
  const salt = randomBytes(16).toString('hex');
  const content = { account: user.id, salt, hash: (await hash(secret, salt, 32)).toString('hex') };
  if (existing) return void await existing.save(content, asServer);
  await Object.assign(new Parse.Object('Credential'), { id: idOf(name) }).save({ ...content, ACL: new Parse.ACL() }, asServer)
    .catch(error => { throw error.code === Parse.Error.DUPLICATE_VALUE ? takenError() : error; });
}, { requireUser: true });

// Signs in with a linked credential. An unknown name takes as long as a wrong secret and returns the same error, so
// that nobody can find out which names exist.
Parse.Cloud.define('signIn', async ({ params }) => {
  const { name, secret } = validate(params);
  const existing = await findCredential(name);
  const givenHash = await hash(secret, existing?.get('salt') ?? 'none', 32);
  if (!existing || !timingSafeEqual(givenHash, Buffer.from(existing.get('hash'), 'hex'))) throw new Parse.Error(Parse.Error.OBJECT_NOT_FOUND, 'Invalid username/password.');
  const user = await Parse.User.loginAs(existing.get('account'));
  return { objectId: user.id, sessionToken: user.getSessionToken() };
});
