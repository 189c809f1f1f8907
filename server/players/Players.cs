using System.Collections.Concurrent;

namespace Vantor.Server;

/// <summary>Carries out the operations of players: one at a time for each, whole or not at all, and each request once.</summary>
public sealed class Players(Store store, NewPlayers newPlayers, Refills refills, LevelRewards levelRewards, int? seed = null)
{
    readonly ConcurrentDictionary<string, Player> all = new();
    readonly WorldRecords world = new(store);

    /// <summary>Take part in every operation.</summary>
    public IReadOnlyList<Family> Families { get; set; } = [];

    Player Open(string id) => new(id, store, seed, world);

    public bool Exists(string id) => store.Read(id, StatedRecords.NameOf(typeof(NewPlayers.Account))).Count > 0;

    /// <summary>Begins a player who is never saved. What the first real one needs is then compiled and read.</summary>
    public void Rehearse(DateTime now)
    {
        var nobody = new Player("", store);
        newPlayers.Begin(nobody, now);
        Reply.Of(nobody.ReadAll(now));
        nobody.FindChanges();
    }

    /// <param name="request">The id that a request keeps when it is repeated; may be empty.</param>
    public Reply Answer(string id, string request, Operation operation, Call call)
    {
        var player = all.GetOrAdd(id, static (id, players) => players.Open(id), this);
        lock (player)
        {
            if (request.Length > 0 && store.FindReply(id, request) is { } first)
                return first.At(call.Now);
            try
            {
                return Carry(player, request, operation, call);
            }
            catch (Refusal refusal)
            {
                // it isn't kept: what is refused now may be granted to a repeat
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

    Reply Carry(Player player, string request, Operation operation, Call call)
    {
        player.FollowClock(call.Now);
        var isNew = newPlayers.Begin(player, call.Now, call.Header(RequestHeaders.GameVersion));
        if (isNew)
            // what comes back with time has done so since
            refills.Around(player, player.Get<NewPlayers.Account>().created, static () => "");
        // the staff sets levels by hand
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
            store.Save(player.Id, [.. changes.Values.SelectMany(static rows => rows)], request, reply, call.Now, worldChanges);
            player.LastSaved = call.Now;
        }
        player.Accept(changes);
        world.Accept(worldChanges);
        // a city must not depend on one file, not even on its first day
        if (isNew)
            Task.Run(store.KeepCopy);
        return reply;

        object Answer() => Families.Around(player, call.Now, () => player.Answer(operation, call));
    }
}
