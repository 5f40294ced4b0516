/** Each runs once per data folder, in this order. Never change one that people already have: add another. */
export const migrations = [
  `
  CREATE TABLE accounts (
    uid INTEGER PRIMARY KEY AUTOINCREMENT,
    mobile TEXT UNIQUE,
    name TEXT NOT NULL,
    password TEXT,
    profile TEXT NOT NULL,
    cdate INTEGER NOT NULL
  );
  -- 1000 is the platform's own account.
  INSERT INTO sqlite_sequence (name, seq) VALUES ('accounts', 1000);

  CREATE TABLE sessions (
    digest TEXT PRIMARY KEY,
    uid INTEGER NOT NULL REFERENCES accounts,
    expires INTEGER NOT NULL
  ) WITHOUT ROWID;

  CREATE TABLE groups (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    type INTEGER NOT NULL,
    ownerId INTEGER NOT NULL REFERENCES accounts,
    parentId INTEGER REFERENCES groups,
    groupName TEXT NOT NULL,
    shortName TEXT NOT NULL,
    description TEXT NOT NULL,
    logo TEXT NOT NULL,
    tag TEXT NOT NULL,
    attribute INTEGER NOT NULL,
    ext TEXT NOT NULL,
    cdate INTEGER NOT NULL
  );
  CREATE INDEX groups_by_parent ON groups (parentId);

  CREATE TABLE memberships (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    groupId INTEGER NOT NULL REFERENCES groups,
    uid INTEGER NOT NULL REFERENCES accounts,
    type INTEGER NOT NULL,
    cdate INTEGER NOT NULL,
    UNIQUE (groupId, uid)
  );
  CREATE INDEX memberships_by_user ON memberships (uid);

  CREATE TABLE pushClients (
    clientId TEXT PRIMARY KEY,
    uid INTEGER NOT NULL REFERENCES accounts,
    edate INTEGER NOT NULL
  ) WITHOUT ROWID;
  CREATE INDEX push_clients_by_user ON pushClients (uid);

  CREATE TABLE demo (
    stepsDone INTEGER NOT NULL,
    password TEXT NOT NULL
  );
  `,
]
