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
  `
  -- The company that made the account for a member of its staff may set its password.
  ALTER TABLE accounts ADD COLUMN companyId INTEGER REFERENCES groups;
  -- Tag words that the user keeps for reuse, joined by commas.
  ALTER TABLE accounts ADD COLUMN ownTags TEXT NOT NULL DEFAULT '';
  ALTER TABLE groups ADD COLUMN remark TEXT NOT NULL DEFAULT '{}';

  CREATE TABLE fans (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    groupId INTEGER NOT NULL REFERENCES groups,
    uid INTEGER NOT NULL REFERENCES accounts,
    cdate INTEGER NOT NULL,
    UNIQUE (groupId, uid)
  );
  CREATE INDEX fans_by_user ON fans (uid);

  -- What a user holds of another. There is always a row for each direction.
  CREATE TABLE relations (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    userId INTEGER NOT NULL REFERENCES accounts,
    personId INTEGER NOT NULL REFERENCES accounts,
    attribute INTEGER NOT NULL DEFAULT 0,
    nickname TEXT NOT NULL DEFAULT '',
    tag TEXT NOT NULL DEFAULT '',
    card TEXT NOT NULL DEFAULT '{}',
    edate INTEGER NOT NULL,
    UNIQUE (userId, personId)
  );

  CREATE TABLE groupContacts (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    groupId INTEGER NOT NULL REFERENCES groups,
    personId INTEGER NOT NULL REFERENCES accounts,
    addedBy INTEGER NOT NULL REFERENCES accounts,
    nickname TEXT NOT NULL DEFAULT '',
    tag TEXT NOT NULL DEFAULT '',
    card TEXT NOT NULL DEFAULT '{}',
    edate INTEGER NOT NULL,
    UNIQUE (groupId, personId)
  );

  -- The contacts that a member put into one of his contact groups.
  CREATE TABLE groupedContacts (
    groupId INTEGER NOT NULL REFERENCES groups ON DELETE CASCADE,
    personId INTEGER NOT NULL REFERENCES accounts,
    PRIMARY KEY (groupId, personId)
  ) WITHOUT ROWID;
  CREATE INDEX grouped_contacts_by_person ON groupedContacts (personId);

  -- Codes that open a group's shared space (type 100), and coupons (type 80).
  CREATE TABLE popcorns (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    type INTEGER NOT NULL,
    ownerId INTEGER NOT NULL REFERENCES accounts,
    groupId INTEGER REFERENCES groups,
    value TEXT NOT NULL UNIQUE,
    params TEXT NOT NULL,
    cdate INTEGER NOT NULL,
    abateTime INTEGER NOT NULL
  );
  CREATE INDEX popcorns_by_owner ON popcorns (ownerId, type, abateTime);

  CREATE TABLE activities (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    ownerId INTEGER NOT NULL REFERENCES accounts,
    name TEXT NOT NULL,
    description TEXT NOT NULL,
    startTime INTEGER NOT NULL,
    endTime INTEGER NOT NULL,
    data TEXT NOT NULL
  );

  CREATE TABLE invitations (
    uid INTEGER NOT NULL REFERENCES accounts,
    inviteeUid INTEGER NOT NULL REFERENCES accounts,
    token TEXT NOT NULL UNIQUE,
    PRIMARY KEY (uid, inviteeUid)
  ) WITHOUT ROWID;

  -- Without a group, remarks and tracks belong to the user alone.
  CREATE TABLE remarks (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    creator INTEGER NOT NULL REFERENCES accounts,
    groupId INTEGER REFERENCES groups,
    personId INTEGER NOT NULL REFERENCES accounts,
    content TEXT NOT NULL,
    cdate INTEGER NOT NULL
  );
  CREATE INDEX remarks_by_person ON remarks (personId, groupId, id);

  -- What a person did, for the user or group whose material or customer it concerns.
  CREATE TABLE tracks (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    uid INTEGER NOT NULL REFERENCES accounts,
    groupId INTEGER REFERENCES groups,
    personId INTEGER NOT NULL REFERENCES accounts,
    eventCode TEXT NOT NULL,
    content TEXT NOT NULL,
    bizType INTEGER NOT NULL,
    bizId INTEGER NOT NULL,
    count INTEGER NOT NULL DEFAULT 1,
    cdate INTEGER NOT NULL
  );
  CREATE INDEX tracks_by_group ON tracks (groupId, personId, cdate);
  CREATE INDEX tracks_by_user ON tracks (uid, personId, cdate);
  CREATE INDEX tracks_by_subject ON tracks (bizType, bizId, personId);

  -- Tags of the materials that a user viewed and favoured.
  CREATE TABLE actionTags (
    uid INTEGER NOT NULL REFERENCES accounts,
    tag TEXT NOT NULL,
    weight INTEGER NOT NULL,
    edate INTEGER NOT NULL,
    PRIMARY KEY (uid, tag)
  ) WITHOUT ROWID;

  -- Accounts that run an industry market, and who entered it.
  CREATE TABLE carriers (uid INTEGER PRIMARY KEY REFERENCES accounts);
  CREATE TABLE partners (
    uid INTEGER NOT NULL REFERENCES accounts,
    carrierUid INTEGER NOT NULL REFERENCES carriers,
    edate INTEGER NOT NULL,
    PRIMARY KEY (uid, carrierUid)
  ) WITHOUT ROWID;
  CREATE INDEX partners_by_carrier ON partners (carrierUid);

  -- Screens and browsers that were signed in by a scanned code, and what they are told to play.
  CREATE TABLE devices (
    clientId TEXT PRIMARY KEY,
    session TEXT NOT NULL REFERENCES sessions ON DELETE CASCADE,
    uid INTEGER NOT NULL REFERENCES accounts,
    control TEXT NOT NULL DEFAULT '{}'
  ) WITHOUT ROWID;
  CREATE INDEX devices_by_user ON devices (uid);
  CREATE INDEX devices_by_session ON devices (session);
  `,
  `
  CREATE TABLE uploads (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    uid INTEGER NOT NULL REFERENCES accounts,
    groupId INTEGER NOT NULL,
    name TEXT NOT NULL,
    etag TEXT NOT NULL,
    key TEXT NOT NULL,
    size INTEGER NOT NULL,
    pageTotal INTEGER,
    cover TEXT,
    duration REAL,
    width INTEGER,
    height INTEGER,
    editEtag TEXT,
    fields TEXT NOT NULL,
    cdate INTEGER NOT NULL
  );
  CREATE INDEX uploads_by_etag ON uploads (etag);
  CREATE INDEX uploads_by_key ON uploads (key);

  CREATE TABLE waitingEvents (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    uid INTEGER NOT NULL REFERENCES accounts,
    event TEXT NOT NULL
  );
  CREATE INDEX waiting_events_by_user ON waitingEvents (uid);
  `,
  `
  CREATE TABLE materials (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    -- Whose it is: a group, managed by its owner, or with 0 the managing user himself.
    ownerGid INTEGER NOT NULL,
    managerUid INTEGER NOT NULL REFERENCES accounts,
    creator INTEGER NOT NULL REFERENCES accounts,
    name TEXT NOT NULL,
    etag TEXT NOT NULL,
    key TEXT NOT NULL,
    size INTEGER NOT NULL,
    pageTotal INTEGER,
    scope INTEGER NOT NULL,
    status INTEGER NOT NULL,
    attribute INTEGER NOT NULL,
    rank INTEGER NOT NULL DEFAULT 0,
    pv INTEGER NOT NULL DEFAULT 0,
    favoNum INTEGER NOT NULL DEFAULT 0,
    cdate INTEGER NOT NULL,
    edate INTEGER NOT NULL,
    startTime INTEGER,
    endTime INTEGER,
    lng REAL,
    lat REAL,
    location TEXT NOT NULL,
    cover TEXT NOT NULL,
    tag TEXT NOT NULL,
    tagIndustry TEXT NOT NULL,
    description TEXT NOT NULL
  );
  CREATE INDEX materials_by_owner ON materials (managerUid, ownerGid, rank, id);
  CREATE INDEX materials_by_etag ON materials (etag);

  -- The words of \`tag\` and \`tagIndustry\`, for searches.
  CREATE TABLE materialTags (
    tag TEXT NOT NULL,
    isIndustry INTEGER NOT NULL,
    materialId INTEGER NOT NULL REFERENCES materials,
    PRIMARY KEY (tag, isIndustry, materialId)
  ) WITHOUT ROWID;
  CREATE INDEX material_tags_by_material ON materialTags (materialId);

  -- The users and departments that a partly public material is for.
  CREATE TABLE materialReaders (
    materialId INTEGER NOT NULL REFERENCES materials,
    isDepartment INTEGER NOT NULL,
    readerId INTEGER NOT NULL,
    PRIMARY KEY (materialId, isDepartment, readerId)
  ) WITHOUT ROWID;

  -- Favourites and history. Name and cover are those that the user saw last.
  CREATE TABLE materialRelations (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    uid INTEGER NOT NULL REFERENCES accounts,
    materialId INTEGER NOT NULL REFERENCES materials,
    relType INTEGER NOT NULL,
    edate INTEGER NOT NULL,
    seen INTEGER NOT NULL,
    seenName TEXT NOT NULL,
    seenCover TEXT NOT NULL,
    UNIQUE (uid, materialId, relType)
  );

  -- What readers do, as their apps report it.
  CREATE TABLE visits (
    materialId INTEGER NOT NULL REFERENCES materials,
    event TEXT NOT NULL,
    cdate INTEGER NOT NULL,
    visitor TEXT NOT NULL,
    page INTEGER,
    duration INTEGER NOT NULL
  );
  CREATE INDEX visits_by_material ON visits (materialId, event, cdate, visitor, duration);

  -- A dialog between a customer and whoever looks after the material begins with a comment of its own.
  CREATE TABLE comments (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    materialId INTEGER NOT NULL REFERENCES materials,
    customerUid INTEGER NOT NULL REFERENCES accounts,
    dialogId INTEGER REFERENCES comments ON DELETE CASCADE,
    author INTEGER NOT NULL REFERENCES accounts,
    content TEXT NOT NULL,
    isRead INTEGER NOT NULL DEFAULT 0,
    cdate INTEGER NOT NULL
  );
  CREATE INDEX comments_by_customer ON comments (customerUid, materialId);
  CREATE INDEX comments_by_dialog ON comments (dialogId);

  CREATE TABLE folders (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    uid INTEGER NOT NULL REFERENCES accounts,
    name TEXT NOT NULL
  );
  CREATE INDEX folders_by_user ON folders (uid);

  CREATE TABLE picks (
    uid INTEGER PRIMARY KEY REFERENCES accounts,
    materialId INTEGER NOT NULL REFERENCES materials
  );

  CREATE TABLE searchWords (
    uid INTEGER NOT NULL REFERENCES accounts,
    isTag INTEGER NOT NULL,
    word TEXT NOT NULL,
    PRIMARY KEY (uid, isTag, word)
  );

  -- Sets of pages for new designs, and their pages.
  CREATE TABLE templates (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    setId INTEGER REFERENCES templates,
    attribute INTEGER NOT NULL,
    code TEXT NOT NULL,
    name TEXT NOT NULL,
    cover TEXT NOT NULL,
    tag TEXT NOT NULL,
    content TEXT NOT NULL,
    edate INTEGER NOT NULL
  );
  CREATE INDEX templates_by_set ON templates (setId);

  -- Of several designs with the same content, the one that was opened last is meant.
  ALTER TABLE sessions ADD COLUMN openedMaterial INTEGER;
  `,
  `
  -- Tells whether somebody else has saved the opened design since.
  ALTER TABLE sessions ADD COLUMN openedEtag TEXT;
  `,
  `
  -- What people wrote, and the tracks that they left on the materials of others.
  CREATE TABLE messages (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    -- Of a remark, the person whom it is about.
    author INTEGER NOT NULL REFERENCES accounts,
    eventCode TEXT NOT NULL,
    msgType TEXT NOT NULL,
    content TEXT NOT NULL,
    bizType INTEGER,
    bizId INTEGER,
    -- As the material was called and looked at the time.
    bizName TEXT,
    bizCover TEXT,
    -- The comment that it answers.
    referId INTEGER REFERENCES messages ON DELETE SET NULL,
    count INTEGER NOT NULL DEFAULT 1,
    cdate INTEGER NOT NULL
  );
  CREATE INDEX messages_by_subject ON messages (bizType, bizId, author);
  CREATE INDEX messages_by_reference ON messages (referId);

  -- A conversation as one of its two parties has it. A party is a company, or a person with the group 0.
  CREATE TABLE conversations (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    ownerGid INTEGER NOT NULL,
    ownerUid INTEGER NOT NULL,
    toGid INTEGER NOT NULL,
    toUid INTEGER NOT NULL,
    -- Whom a message reaches: of a company, whoever wrote last.
    contactUid INTEGER NOT NULL REFERENCES accounts,
    -- Time of the newest message. Null when all were removed.
    latest INTEGER,
    UNIQUE (ownerGid, ownerUid, toGid, toUid)
  );
  CREATE INDEX conversations_by_time ON conversations (ownerGid, ownerUid, latest);

  -- Each party reads and removes a copy of its own. Tracks have only one.
  CREATE TABLE messageCopies (
    conversationId INTEGER NOT NULL REFERENCES conversations,
    messageId INTEGER NOT NULL REFERENCES messages ON DELETE CASCADE,
    isOut INTEGER NOT NULL,
    isRead INTEGER NOT NULL,
    cdate INTEGER NOT NULL,
    PRIMARY KEY (messageId, conversationId)
  ) WITHOUT ROWID;
  CREATE INDEX copies_by_time ON messageCopies (conversationId, cdate);

  INSERT INTO messages (id, author, eventCode, msgType, content, bizType, bizId, bizName, bizCover, count, cdate)
    SELECT tracks.id, personId, eventCode, 'text', content, bizType, bizId, name, cover, count, tracks.cdate
    FROM tracks LEFT JOIN materials ON bizType = 30 AND materials.id = bizId;
  CREATE TEMP TABLE places AS
    SELECT tracks.id, tracks.cdate, personId, ifnull(groups.id, 0) AS gid, iif(groups.id, 0, uid) AS uid
    FROM tracks LEFT JOIN groups ON groups.id = tracks.groupId AND groups.type = 1;
  INSERT INTO conversations (ownerGid, ownerUid, toGid, toUid, contactUid, latest)
    SELECT gid, uid, 0, personId, personId, max(cdate) FROM places GROUP BY gid, uid, personId;
  INSERT INTO messageCopies
    SELECT conversations.id, places.id, 0, 1, cdate FROM places
    JOIN conversations ON (ownerGid, ownerUid, toUid) = (gid, uid, personId);
  DROP TABLE places;
  DROP TABLE tracks;

  -- Only notifications wait for a device.
  DELETE FROM waitingEvents WHERE event ->> 'type' = 'im';
  `,
  `
  -- What people have made of templates: published with status 1, a draft with 0.
  CREATE TABLE templateInstances (
    code TEXT PRIMARY KEY,
    uid INTEGER NOT NULL REFERENCES accounts,
    tplType INTEGER NOT NULL,
    tplId INTEGER NOT NULL,
    name TEXT NOT NULL,
    status INTEGER NOT NULL,
    -- JSON texts.
    content TEXT NOT NULL,
    bizDatas TEXT NOT NULL,
    edate INTEGER NOT NULL
  );
  CREATE INDEX template_instances_by_user ON templateInstances (uid);

  -- The platform's own library: 1 picture, 2 audio, 3 video.
  CREATE TABLE systemResources (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    type INTEGER NOT NULL,
    -- Category; for music its mood.
    tag INTEGER,
    name TEXT NOT NULL,
    address TEXT NOT NULL,
    cover TEXT
  );
  `,
  `
  -- Readers of shared links who have no account of their own.
  CREATE TABLE guests (uid INTEGER PRIMARY KEY REFERENCES accounts);
  `,
  `
  -- The group in which a device works, 0 for the user's own space. An app tells its group with each request.
  ALTER TABLE devices ADD COLUMN groupId INTEGER NOT NULL DEFAULT 0;
  `,
  `
  -- The report sums up how long each page was looked at.
  CREATE INDEX page_visits_by_material ON visits (materialId, page, duration) WHERE event = 'detail';
  `,
  `
  -- What the report of a material shows, summed up with each visit: reading must not take longer the more there are.
  CREATE TABLE visitSums (
    materialId INTEGER PRIMARY KEY REFERENCES materials,
    pv INTEGER NOT NULL DEFAULT 0,
    uv INTEGER NOT NULL DEFAULT 0,
    shareNum INTEGER NOT NULL DEFAULT 0,
    -- Of all visits together.
    viewTime INTEGER NOT NULL DEFAULT 0
  );
  INSERT INTO visitSums
    SELECT materialId,
      count(*) FILTER (WHERE event = 'pv'),
      count(DISTINCT visitor) FILTER (WHERE event = 'pv'),
      count(*) FILTER (WHERE event = 'share'),
      ifnull(sum(duration) FILTER (WHERE event = 'pv'), 0)
    FROM visits WHERE event IN ('pv', 'share') GROUP BY materialId;

  CREATE TABLE pageVisitSums (
    materialId INTEGER NOT NULL REFERENCES materials,
    page INTEGER NOT NULL,
    valTotal INTEGER NOT NULL,
    docTotal INTEGER NOT NULL,
    PRIMARY KEY (materialId, page)
  ) WITHOUT ROWID;
  INSERT INTO pageVisitSums
    SELECT materialId, page, sum(duration), count(*) FROM visits
    WHERE event = 'detail' AND page IS NOT NULL GROUP BY materialId, page;
  DROP INDEX page_visits_by_material;

  -- Tells whether a reader is new.
  CREATE INDEX visits_by_reader ON visits (materialId, visitor) WHERE event = 'pv';
  `,
  `
  -- What a member is called in this group, where that is not his own name.
  ALTER TABLE memberships ADD COLUMN nickname TEXT NOT NULL DEFAULT '';
  `,
  `
  -- What accompanies a live material, besides its own pages: everything that it says of itself, as JSON text...
  CREATE TABLE programmes (
    materialId INTEGER PRIMARY KEY REFERENCES materials,
    content TEXT NOT NULL
  );
  -- ...and further materials that it plays, of the type 1, or 2 for the trailer.
  CREATE TABLE programmeMaterials (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    programmeId INTEGER NOT NULL REFERENCES materials,
    type INTEGER NOT NULL,
    materialId INTEGER NOT NULL REFERENCES materials,
    UNIQUE (programmeId, type, materialId)
  );
  `,
  `
  -- The pictures and videos of people and groups.
  CREATE TABLE mediaRecords (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    -- The id of a group, or with a minus the uid of the person whose own it is.
    library INTEGER NOT NULL,
    -- 1 picture, 3 video
    type INTEGER NOT NULL,
    etag TEXT NOT NULL,
    -- MD5 of the bytes. Of a picture of the demo data it is known once the picture has been drawn.
    digest TEXT,
    key TEXT NOT NULL,
    cover TEXT,
    duration REAL,
    creator INTEGER NOT NULL REFERENCES accounts,
    -- When it was taken. No two of a library have the same, so that a list can go on from any of them.
    nativeDate INTEGER NOT NULL,
    -- Put there on purpose. All others are parts of covers and designs, which are not for strangers.
    isMeant INTEGER NOT NULL,
    isDeleted INTEGER NOT NULL DEFAULT 0,
    address TEXT NOT NULL DEFAULT '',
    -- JSON texts: a list of type and word, and the faces with their names.
    tags TEXT NOT NULL DEFAULT '[]',
    faces TEXT NOT NULL DEFAULT '[]',
    UNIQUE (library, digest),
    UNIQUE (library, nativeDate)
  );
  CREATE INDEX media_by_date ON mediaRecords (library, nativeDate) WHERE isDeleted = 0;
  CREATE INDEX meant_media_by_date ON mediaRecords (library, nativeDate) WHERE isDeleted = 0 AND isMeant = 1;
  CREATE INDEX media_by_digest ON mediaRecords (digest);

  CREATE TABLE mediaTags (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    library INTEGER NOT NULL,
    type INTEGER NOT NULL,
    -- The word; of a creator his uid.
    value TEXT NOT NULL,
    -- How many records carry it. Counting them would take longer the more there are.
    num INTEGER NOT NULL DEFAULT 0,
    cdate INTEGER NOT NULL,
    -- When it was used last.
    edate INTEGER NOT NULL,
    -- Of a moment, its first and last instant.
    dateMin INTEGER,
    dateMax INTEGER,
    UNIQUE (library, type, value)
  );
  CREATE INDEX media_tags_by_use ON mediaTags (library, type, edate) WHERE num > 0;

  CREATE TABLE taggedMedia (
    tagId INTEGER NOT NULL REFERENCES mediaTags,
    nativeDate INTEGER NOT NULL,
    recordId INTEGER NOT NULL REFERENCES mediaRecords,
    PRIMARY KEY (tagId, nativeDate, recordId)
  ) WITHOUT ROWID;
  CREATE INDEX tags_by_media ON taggedMedia (recordId);

  -- What was uploaded for the libraries before there were any, each file once.
  CREATE TEMP TABLE wanted AS
    SELECT min(id) AS id, uid, iif(groupId, groupId, -uid) AS library, etag, key, cover, duration, cdate, fields
    FROM uploads
    WHERE fields ->> 'isSaveToResource' = '1' AND (key GLOB 'cover/*' OR key GLOB 'material/*' OR key GLOB 'video/*')
      AND (groupId = 0 OR EXISTS (
        SELECT 1 FROM memberships JOIN groups ON groups.id = memberships.groupId
        WHERE memberships.groupId = uploads.groupId AND memberships.uid = uploads.uid
          AND (memberships.type = 1 OR groups.attribute & 16777216)))
    GROUP BY iif(groupId, groupId, -uid), etag;
  INSERT INTO mediaRecords
    (library, type, etag, digest, key, cover, duration, creator, nativeDate, isMeant, tags)
    SELECT library, iif(key GLOB 'video/*' OR lower(key) GLOB '*.mp4' OR lower(key) GLOB '*.mov'
        OR lower(key) GLOB '*.webm' OR lower(key) GLOB '*.mkv' OR lower(key) GLOB '*.avi'
        OR lower(key) GLOB '*.flv', 3, 1),
      etag, etag, key, cover, duration, uid,
      -- Each at its time, or right after the one before.
      number + max(cdate - number) OVER (PARTITION BY library ORDER BY number), 0,
      (SELECT json_group_array(json_array(4, word)) FROM
        (SELECT DISTINCT trim(value) AS word FROM
          json_each('[' || replace(json_quote(ifnull(fields ->> 'tag', '')), ',', '","') || ']'))
        WHERE word <> '')
    FROM (SELECT *, row_number() OVER (PARTITION BY library ORDER BY cdate, id) AS number FROM wanted);
  DROP TABLE wanted;
  CREATE TEMP TABLE links AS
    SELECT id, library, nativeDate, 6 AS type, CAST(creator AS TEXT) AS value FROM mediaRecords
    UNION ALL
    SELECT mediaRecords.id, library, nativeDate, each.value ->> 0, each.value ->> 1
    FROM mediaRecords, json_each(tags) AS each;
  INSERT INTO mediaTags (library, type, value, num, cdate, edate)
    SELECT library, type, value, count(*), min(nativeDate), max(nativeDate) FROM links GROUP BY library, type, value;
  INSERT INTO taggedMedia
    SELECT mediaTags.id, nativeDate, links.id FROM links JOIN mediaTags USING (library, type, value);
  DROP TABLE links;
  `,
  `
  -- A stay that goes on is reported again, under the same id.
  ALTER TABLE visits ADD COLUMN stay TEXT;
  CREATE UNIQUE INDEX visits_by_stay ON visits (stay, materialId, visitor, event) WHERE stay IS NOT NULL;
  `,
  `
  -- Documents that were replaced kept the first page of the former file as their cover.
  UPDATE materials SET cover = iif(pageTotal > 0, '/oss/view/' || etag || '/1.png', '')
    WHERE cover LIKE '/oss/view/%' AND NOT instr(cover, etag);
  `,
  `
  -- Who has proved his number, or has left the company that made his account, sets his password alone.
  ALTER TABLE accounts ADD COLUMN ownsPassword INTEGER NOT NULL DEFAULT 0;
  -- Nobody noted who had proved it. Certainly not: who has no password yet, and the demo company's staff with the
  -- number and password that they came with. The others can have a code sent, so that none is left without a way in.
  UPDATE accounts SET ownsPassword = 1 WHERE companyId IS NOT NULL AND (
    password IS NOT NULL AND NOT (
      password = (SELECT password FROM demo) AND mobile BETWEEN '13800001101' AND '13800001199')
    OR NOT EXISTS (SELECT 1 FROM memberships WHERE groupId = companyId AND memberships.uid = accounts.uid));
  `,
  `
  -- Each guest has a group of his own.
  CREATE INDEX groups_by_owner ON groups (ownerId, type);
  -- Some senders put their session among the fields of an upload.
  UPDATE uploads SET fields = json_remove(fields, '$.session') WHERE fields ->> 'session' IS NOT NULL;
  `,
  `
  -- Documents could claim any number of pages. One that claims too many counts as not converted.
  UPDATE uploads SET pageTotal = NULL WHERE pageTotal > min(size, 10000);
  UPDATE materials SET pageTotal = NULL, status = iif(status = 9, 1, status),
    cover = iif(cover LIKE '/oss/view/%', '', cover) WHERE pageTotal > min(size, 10000);
  `,
  `
  -- Only who has proved his number by a code may found companies. Nobody noted it of the staff of companies: they are
  -- asked once more. The others have signed up by one, but for the demo accounts.
  ALTER TABLE accounts ADD COLUMN hasProved INTEGER NOT NULL DEFAULT 0;
  UPDATE accounts SET hasProved = 1 WHERE uid IN (1001, 1002)
    OR companyId IS NULL AND password IS NOT NULL AND password IS NOT (SELECT password FROM demo);
  `,
  `
  -- Whoever has been sent one can use it after the gateway has been started again.
  CREATE TABLE smsCodes (
    mobile TEXT NOT NULL,
    purpose TEXT NOT NULL,
    code TEXT NOT NULL,
    time INTEGER NOT NULL,
    isUsed INTEGER NOT NULL DEFAULT 0,
    -- JSON text: how many each caller has made, so that none uses up the code of its owner.
    tries TEXT NOT NULL DEFAULT '{}',
    PRIMARY KEY (mobile, purpose)
  ) WITHOUT ROWID;
  CREATE INDEX smsCodes_by_time ON smsCodes (time);
  `,
]
