-- What the database itself refuses, whoever asks.
SELECT pg_advisory_xact_lock(1);  -- servers may start at the same time
CREATE OR REPLACE FUNCTION guard() RETURNS trigger LANGUAGE plpgsql AS $$
DECLARE
  payment text;
  phone text;
  lease jsonb;
BEGIN
  IF NEW."objectId" <> OLD."objectId" THEN
    RAISE EXCEPTION 'these are the data of one account';
  END IF;
  -- Nobody fills the disk: a player's data has some ten kilobytes, a hundred books a few hundred.
  IF (SELECT sum(size) FROM unnest(ARRAY[  -- of what there is
        pg_column_size(NEW.data), pg_column_size(NEW."order"), pg_column_size(NEW.taken), pg_column_size(NEW.payments),
        pg_column_size(NEW.leases), pg_column_size(NEW._rperm), pg_column_size(NEW._wperm)]) size) > 4000000 THEN
    RAISE EXCEPTION 'too much data';
  END IF;
  -- Who has missed a change takes it over first and sends again. So does a sending that was given up and comes late.
  IF NEW.revision IS DISTINCT FROM OLD.revision AND NEW.seen IS DISTINCT FROM OLD.revision THEN
    RAISE EXCEPTION 'this was made to an older revision';
  END IF;
  -- A payment is delivered once: by the phone whose delivery arrives first, in the same change as all that it brings.
  IF NOT coalesce(NEW.payments, '{}') @> OLD.payments THEN
    RAISE EXCEPTION 'another phone has delivered this payment';
  END IF;
  -- So that two don't try at the same time, the first that asks has half a minute for it, by this clock.
  IF NEW.leases <> '{}' THEN
    IF (SELECT count(*) FROM jsonb_object_keys(NEW.leases)) > 1000 THEN
      RAISE EXCEPTION 'too many payments at the same time';
    END IF;
    FOR payment, phone IN SELECT key, value #>> '{}' FROM jsonb_each(NEW.leases) WHERE jsonb_typeof(value) = 'string' LOOP
      lease := OLD.leases -> payment;
      IF NEW.payments ? payment OR (lease ->> 'phone' <> phone AND (lease ->> 'until')::timestamptz > now()) THEN
        RAISE EXCEPTION 'another phone delivers this payment';
      END IF;
      lease := jsonb_build_object('phone', phone, 'until', now() + interval '30 seconds');
      NEW.leases := NEW.leases || jsonb_build_object(payment, lease);
    END LOOP;
    NEW.leases := NEW.leases - ARRAY(SELECT jsonb_object_keys(NEW.payments));
  END IF;
  RETURN NEW;
END $$;
CREATE OR REPLACE TRIGGER guard BEFORE UPDATE ON "Player" FOR EACH ROW EXECUTE FUNCTION guard();

-- For support, when a player asks for it. Yields whether there was such an account.
CREATE OR REPLACE FUNCTION delete_account(id text) RETURNS boolean LANGUAGE plpgsql AS $$
BEGIN
  DELETE FROM "_Session" WHERE "user" = id;
  DELETE FROM "Player" WHERE "objectId" = id;
  DELETE FROM "Credential" WHERE account = id;
  DELETE FROM "_User" WHERE "objectId" = id;
  RETURN FOUND;
END $$;

-- What the developers tune from outside, anew and whole: a name that isn't there any more is unset. Phones hear of it
-- when they start.
CREATE OR REPLACE FUNCTION set_values(named jsonb) RETURNS void LANGUAGE plpgsql AS $$
BEGIN
  IF jsonb_typeof(named) IS DISTINCT FROM 'object' THEN
    RAISE EXCEPTION 'these are no named values';
  END IF;
  INSERT INTO "_GlobalConfig" ("objectId", params) VALUES ('1', named)
    ON CONFLICT ("objectId") DO UPDATE SET params = named;
END $$;

-- No phone with a copy brings a deleted account back. One that a restored backup doesn't know may come back.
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
