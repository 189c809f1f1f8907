using System.Collections.Concurrent;

namespace Vantor.Server;

/// <summary>Runs the players' operations: one at a time for each player, either completely or not at all, and only once if a request is repeated.</summary>
public sealed class OperationRunner(GameDatabase store, NewPlayerFactory newPlayers,
    RefillMiddleware refills, LevelRewardMiddleware levelRewards, int? seed = null)
{
    readonly ConcurrentDictionary<string, Player> all = new();
    readonly SharedRecords world = new(store);

    /// <summary>The request handlers of all features, which take part in every operation.</summary>
    public IReadOnlyList<FeatureEndpoints> Endpoints { get; set; } = [];

    Player CreatePlayer(string id) => new(id, store, seed, world);

    public bool PlayerExists(string id) => store.ReadRecord(id, RecordTypes.GetStoredName(typeof(NewPlayerFactory.AccountRecord))).Count > 0;

    /// <summary>Creates a player without saving it. This compiles the code and reads the data that the first real player needs.</summary>
    public void WarmUp(DateTime now)
    {
        var nobody = new Player("", store);
        newPlayers.EnsureCreated(nobody, now);
        ApiResponse.From(nobody.ReadMainRecords(now));
        nobody.FindChanges();
    }

    /// <param name="requestId">The request's id, which stays the same when the client repeats it; may be empty.</param>
    public ApiResponse Run(string id, string requestId, Operation operation, RequestContext call)
    {
        var player = all.GetOrAdd(id, static (id, players) => players.CreatePlayer(id), this);
        lock (player)
        {
            if (requestId.Length > 0 && store.FindReply(id, requestId) is { } first)
                return first.WithServerTime(call.Now);
            try
            {
                return RunOnce(player, requestId, operation, call);
            }
            catch (ApiException refusal)
            {
                // a refusal isn't saved, because the same request may be allowed later
                player.DiscardChanges();
                return ApiResponse.From(refusal);
            }
            catch
            {
                player.DiscardChanges();
                throw;
            }
            finally
            {
                world.Release();
            }
        }
    }

    ApiResponse RunOnce(Player player, string requestId, Operation operation, RequestContext call)
    {
        player.CorrectFutureTimes(call.Now);
        var isNew = newPlayers.EnsureCreated(player, call.Now, call.GetHeader(RequestHeaders.GameVersion));
        if (isNew)
            // starts the refills of energy and tickets when the player was created, which may be some time ago
            refills.Invoke(player, player.Get<NewPlayerFactory.AccountRecord>().created, static () => "");
        // levels that the staff sets bring no rewards
        var answer = refills.Invoke(player, call.Now, () => call.IsStaff ? Answer() : levelRewards.Invoke(player, Answer));

        if (answer is GameResponseBase response)
            response.mysteryboxData.AddRange(player.OpenedBoxes);
        player.OpenedBoxes.Clear();
        var changes = player.FindChanges();
        ChangedRecords.AddTo(answer, player, changes.Keys, call.Now);
        player.ReplacedGoalRecords.Clear();
        var reply = ApiResponse.From(answer);
        var worldChanges = world.FindChanges();
        if (changes.Count > 0 || worldChanges.Count > 0 || operation.Verb != HTTPVerb.GET)
        {
            store.Save(player.Id, [.. changes.Values.SelectMany(static rows => rows)], requestId, reply, call.Now, worldChanges);
            player.LastSaved = call.Now;
        }
        player.MarkSaved(changes);
        world.MarkSaved(worldChanges);
        // backs up a new player at once, because the next regular backup may be minutes away
        if (isNew)
            Task.Run(store.WriteBackup);
        return reply;

        object Answer() => Endpoints.Run(player, call.Now, () => player.RunOperation(operation, call));
    }
}
