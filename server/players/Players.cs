using System.Collections.Concurrent;

namespace Vantor.Server;

/// <summary>Runs the players' operations: one at a time for each player, either completely or not at all, and only once if a request is repeated.</summary>
public sealed class Players(Store store, NewPlayers newPlayers, Refills refills, LevelRewards levelRewards, int? seed = null)
{
    readonly ConcurrentDictionary<string, Player> all = new();
    readonly WorldRecords world = new(store);

    /// <summary>The request handlers of all features, which take part in every operation.</summary>
    public IReadOnlyList<Family> Families { get; set; } = [];

    Player Open(string id) => new(id, store, seed, world);

    public bool Exists(string id) => store.Read(id, StatedRecords.NameOf(typeof(NewPlayers.Account))).Count > 0;

    /// <summary>Creates a player without saving it. This compiles the code and reads the data that the first real player needs.</summary>
    public void Rehearse(DateTime now)
    {
        var nobody = new Player("", store);
        newPlayers.Begin(nobody, now);
        Reply.Of(nobody.ReadAll(now));
        nobody.FindChanges();
    }

    /// <param name="requestId">The request's id, which stays the same when the client repeats it; may be empty.</param>
    public Reply Answer(string id, string requestId, Operation operation, Call call)
    {
        var player = all.GetOrAdd(id, static (id, players) => players.Open(id), this);
        lock (player)
        {
            if (requestId.Length > 0 && store.FindReply(id, requestId) is { } first)
                return first.At(call.Now);
            try
            {
                return Carry(player, requestId, operation, call);
            }
            catch (Refusal refusal)
            {
                // a refusal isn't saved, because the same request may be allowed later
                player.Reload();
                return Reply.Of(refusal);
            }
            catch
            {
                player.Reload();
                throw;
            }
            finally
            {
                world.Release();
            }
        }
    }

    Reply Carry(Player player, string requestId, Operation operation, Call call)
    {
        player.FollowClock(call.Now);
        var isNew = newPlayers.Begin(player, call.Now, call.Header(RequestHeaders.GameVersion));
        if (isNew)
            // starts the refills of energy and tickets when the player was created, which may be some time ago
            refills.Around(player, player.Get<NewPlayers.Account>().created, static () => "");
        // levels that the staff sets bring no rewards
        var answer = refills.Around(player, call.Now, () => call.IsStaff ? Answer() : levelRewards.Around(player, Answer));

        if (answer is GameResponseBase response)
            response.mysteryboxData.AddRange(player.OpenedBoxes);
        player.OpenedBoxes.Clear();
        var changes = player.FindChanges();
        Blocks.Complete(answer, player, changes.Keys, call.Now);
        player.Renewed.Clear();
        var reply = Reply.Of(answer);
        var worldChanges = world.FindChanges();
        if (changes.Count > 0 || worldChanges.Count > 0 || operation.Verb != HTTPVerb.GET)
        {
            store.Save(player.Id, [.. changes.Values.SelectMany(static rows => rows)], requestId, reply, call.Now, worldChanges);
            player.LastSaved = call.Now;
        }
        player.Accept(changes);
        world.Accept(worldChanges);
        // backs up a new player at once, because the next regular backup may be minutes away
        if (isNew)
            Task.Run(store.KeepCopy);
        return reply;

        object Answer() => Families.Around(player, call.Now, () => player.Answer(operation, call));
    }
}
