-- Rules that the database enforces for all server processes.
CREATE OR REPLACE FUNCTION guard() RETURNS trigger LANGUAGE plpgsql AS $$
DECLARE
  payment text;
  device text;
  lease jsonb;
BEGIN
  IF NEW."objectId" <> OLD."objectId" THEN
    RAISE EXCEPTION 'the object ID cannot be changed';
  END IF;
  -- Removed values are null in the request.
  IF jsonb_path_exists(NEW.data, '$.* ? (@ == null)') THEN
    NEW.data := jsonb_strip_nulls(NEW.data);
  END IF;
  IF jsonb_path_exists(NEW."order", '$.* ? (@ == null)') THEN
    NEW."order" := jsonb_strip_nulls(NEW."order");
  END IF;
  -- Limits a player's data to 4 MB. The usual size is tens of kilobytes, or a few hundred after a hundred books.
  IF (SELECT sum(size) FROM unnest(ARRAY[  -- ignores NULLs
        pg_column_size(NEW.data), pg_column_size(NEW."order"), pg_column_size(NEW.taken), pg_column_size(NEW.payments),
        pg_column_size(NEW.leases), pg_column_size(NEW._rperm), pg_column_size(NEW._wperm)]) size) > 4000000 THEN
    RAISE EXCEPTION 'too much data';
  END IF;
  -- Refuses changes that are based on an older revision. The device must fetch and merge first. This also stops
  -- requests that arrive after the device's timeout.
  IF NEW.revision IS DISTINCT FROM OLD.revision AND NEW.seen IS DISTINCT FROM OLD.revision THEN
    RAISE EXCEPTION 'based on an older revision';
  END IF;
  -- A payment is delivered only once: the first request wins. Each request also contains everything that the delivery
  -- has changed, so a second delivery is refused completely.
  IF NOT coalesce(NEW.payments, '{}') @> OLD.payments THEN
    RAISE EXCEPTION 'another device has delivered this payment';
  END IF;
  -- The first device that claims a payment has 30 seconds to deliver it before another one may try, by the database's
  -- clock.
  IF NEW.leases <> '{}' THEN
    IF (SELECT count(*) FROM jsonb_object_keys(NEW.leases)) > 1000 THEN
      RAISE EXCEPTION 'too many payments at the same time';
    END IF;
    FOR payment, device IN SELECT key, value #>> '{}' FROM jsonb_each(NEW.leases) WHERE jsonb_typeof(value) = 'string' LOOP
      lease := OLD.leases -> payment;
      IF NEW.payments ? payment OR (lease ->> 'phone' <> device AND (lease ->> 'until')::timestamptz > now()) THEN
        RAISE EXCEPTION 'another device is delivering this payment';
      END IF;
      lease := jsonb_build_object('phone', device, 'until', now() + interval '30 seconds');
      NEW.leases := NEW.leases || jsonb_build_object(payment, lease);
    END LOOP;
    NEW.leases := NEW.leases - ARRAY(SELECT jsonb_object_keys(NEW.payments));
  END IF;
  RETURN NEW;
END $$;
CREATE OR REPLACE TRIGGER guard BEFORE UPDATE ON "Player" FOR EACH ROW EXECUTE FUNCTION guard();

-- Deletes an account at the player's request. Returns false if there is no such account.
CREATE OR REPLACE FUNCTION delete_account(id text) RETURNS boolean LANGUAGE plpgsql AS $$
BEGIN
  DELETE FROM "_Session" WHERE "user" = id;
  DELETE FROM "Player" WHERE "objectId" = id;
  DELETE FROM "Credential" WHERE account = id;
  DELETE FROM "_User" WHERE "objectId" = id;
  RETURN FOUND;
END $$;

-- Replaces all remote values and removes those that `named` doesn't contain. Devices load the values when they start.
-- Values are stored as texts, because jsonb doesn't keep the order of an object's members. json_strip_nulls also removes
-- white space.
CREATE OR REPLACE FUNCTION set_values(named text) RETURNS void LANGUAGE plpgsql AS $$
BEGIN
  IF json_typeof(named::json) IS DISTINCT FROM 'object' THEN
    RAISE EXCEPTION 'the values must be a JSON object';
  END IF;
  INSERT INTO "_GlobalConfig" ("objectId", params)
    SELECT '1', coalesce(jsonb_object_agg(key, value), '{}') FROM json_each_text(json_strip_nulls(named::json))
    ON CONFLICT ("objectId") DO UPDATE SET params = excluded.params;
END $$;

-- Remembers deleted accounts, so that devices can't create them again. Devices can still create accounts that are
-- missing because an older backup was restored.
CREATE TABLE IF NOT EXISTS deleted_accounts (id text PRIMARY KEY);
CREATE OR REPLACE FUNCTION keep_deleted() RETURNS trigger LANGUAGE plpgsql AS $$
BEGIN
  IF TG_OP = 'DELETE' THEN
    INSERT INTO deleted_accounts VALUES (OLD."objectId") ON CONFLICT DO NOTHING;
  ELSIF EXISTS (SELECT FROM deleted_accounts WHERE id = NEW."objectId") THEN
    RAISE unique_violation USING MESSAGE = 'this account was deleted';
  END IF;
  RETURN NEW;
END $$;
CREATE OR REPLACE TRIGGER deleted AFTER DELETE ON "_User" FOR EACH ROW EXECUTE FUNCTION keep_deleted();
CREATE OR REPLACE TRIGGER made BEFORE INSERT ON "_User" FOR EACH ROW EXECUTE FUNCTION keep_deleted();

CREATE TABLE IF NOT EXISTS token_keys (id text PRIMARY KEY, key text NOT NULL, until timestamptz NOT NULL);
