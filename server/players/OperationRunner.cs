using System.Collections.Concurrent;

namespace Vantor.Server;

/// <summary>Runs the players' operations, one at a time for each player. An operation is saved either completely or not at all, and a repeated request runs
/// only once.</summary>
public sealed class OperationRunner(GameDatabase database, NewPlayerFactory newPlayerFactory,
    RefillMiddleware refillMiddleware, LevelRewardMiddleware levelRewardMiddleware, int? seed = null)
{
    readonly ConcurrentDictionary<string, Player> all = new();
    readonly SharedRecords world = new(database);

    /// <summary>The request handlers of all features, which take part in every operation.</summary>
    public IReadOnlyList<FeatureEndpoints> Endpoints { get; set; } = [];

    Player CreatePlayer(string id) => new(id, database, seed, world);

    public bool PlayerExists(string id) => database.ReadRecord(id, RecordTypes.GetStoredName(typeof(NewPlayerFactory.AccountRecord))).Count > 0;

    /// <summary>Creates a player without saving it. This compiles the code and reads the data in advance, so that the first real player doesn't have to
    /// wait.</summary>
    public void WarmUp(DateTime now)
    {
        var player = new Player("", database);
        newPlayerFactory.EnsureCreated(player, now);
        ApiResponse.From(player.ReadMainRecords(now));
        player.FindChanges();
    }

    /// <summary>Runs an operation. If the client repeats a request, returns the saved response instead.</summary>
    /// <param name="requestId">The request's id. If the client repeats a request, the id is the same. It may be empty.</param>
    public ApiResponse Run(string playerId, string requestId, Operation operation, RequestContext request)
    {
        var player = all.GetOrAdd(playerId, static (id, runner) => runner.CreatePlayer(id), this);
        lock (player)
        {
            if (requestId.Length > 0 && database.FindReply(playerId, requestId) is { } savedResponse)
                return savedResponse.WithServerTime(request.Now);
            try
            {
                return RunOnce(player, requestId, operation, request);
            }
            catch (ApiException refusal)
            {
                // a refusal isn't saved as the response, because the same request may be allowed later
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

    ApiResponse RunOnce(Player player, string requestId, Operation operation, RequestContext request)
    {
        player.CorrectFutureTimes(request.Now);
        var isNew = newPlayerFactory.EnsureCreated(player, request.Now, request.GetHeader(RequestHeaders.GameVersion));
        if (isNew)
            // starts the refills of energy and bus tickets at the time when the player was created, which may lie in the past
            refillMiddleware.Invoke(player, player.Get<NewPlayerFactory.AccountRecord>().created, static () => "");
        // gives rewards for new levels, except for levels that the staff sets
        var content = refillMiddleware.Invoke(player, request.Now,
            () => request.IsStaff ? RunWithAllFeatures() : levelRewardMiddleware.Invoke(player, RunWithAllFeatures));

        if (content is GameResponseBase response)
            response.mysteryboxData.AddRange(player.OpenedBoxes);
        player.OpenedBoxes.Clear();
        var changes = player.FindChanges();
        ChangedRecords.AddTo(content, player, changes.Keys, request.Now);
        player.ReplacedGoalRecords.Clear();
        var result = ApiResponse.From(content);
        var sharedChanges = world.FindChanges();
        if (changes.Count > 0 || sharedChanges.Count > 0 || operation.Verb != HTTPVerb.GET)
        {
            database.Save(player.Id, [.. changes.Values.SelectMany(static rows => rows)], requestId, result, request.Now, sharedChanges);
            player.LastSaved = request.Now;
        }
        player.MarkSaved(changes);
        world.MarkSaved(sharedChanges);
        // backs up a new player at once, because the next regular backup may be minutes away
        if (isNew)
            Task.Run(database.WriteBackup);
        return result;

        object RunWithAllFeatures() => Endpoints.Run(player, request.Now, () => player.RunOperation(operation, request));
    }
}
