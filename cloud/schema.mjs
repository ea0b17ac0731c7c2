// Who may read and write what. Only the server itself makes and deletes players' data, and nobody can list it.
const nobody = {};
const signedIn = { requiresAuthentication: true };

export const points = ['NAUGHTY', 'HOT', 'ROMANTIC', 'WEALTHY'];

export const schema = {
  strict: true,
  lockSchemas: true,
  definitions: [
    {
      className: '_User',
      classLevelPermissions: { find: nobody, count: nobody, get: signedIn, create: { '*': true }, update: signedIn, delete: signedIn, addField: nobody },
    },
    {
      // By the hash of a name: the account that it leads to, and the hash of its secret.
      className: 'Credential',
      fields: { account: { type: 'String' }, salt: { type: 'String' }, hash: { type: 'String' } },
      indexes: { account: { account: 1 } },
      classLevelPermissions: { find: nobody, count: nobody, get: nobody, create: nobody, update: nobody, delete: nobody, addField: nobody },
    },
    {
      // One object for each player, called like the player's account, which alone has access to it.
      className: 'Player',
      fields: {
        data: { type: 'Object' },      // each value by its path, as JSON text
        order: { type: 'Object' },     // by path: what came first
        revision: { type: 'Number' },  // counts the changes
        seen: { type: 'Number' },      // the revision that the last change was made to
        taken: { type: 'Object' },     // by phone: the last sending that arrived
        payments: { type: 'Object' },  // by payment: the phone that has delivered it
        leases: { type: 'Object' },    // by payment: the phone that is about to, and until when no other may
        ...Object.fromEntries(points.map(name => [name, { type: 'Number' }])),
      },
      indexes: Object.fromEntries(points.map(name => [`top_${name}`, { [name]: 1 }])),
      classLevelPermissions: { find: nobody, count: nobody, get: signedIn, create: nobody, update: signedIn, delete: nobody, addField: nobody },
    },
  ],
};
