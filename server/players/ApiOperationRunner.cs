using System.Collections.Concurrent;

namespace Vantor.Server;

/// <summary>Runs the players' operations, one at a time for each player. An operation is saved either completely or not at all, and a repeated request runs
/// only once.</summary>
public sealed class ApiOperationRunner(GameDatabase database, NewPlayerFactory newPlayerFactory,
    EnergyRefillMiddleware refillMiddleware, LevelRewardMiddleware levelRewardMiddleware, int? seed = null)
{
    readonly ConcurrentDictionary<string, Player> players = new();
    readonly SharedRecords sharedRecords = new(database);

    /// <summary>The request handlers of all features. All of them are called for each request, so that every feature can update the player's data.</summary>
    public IReadOnlyList<FeatureEndpoints> Endpoints { get; set; } = [];

    Player CreatePlayer(string id) => new(id, database, seed, sharedRecords);

    public bool PlayerExists(string id) => database.ReadRecord(id, StoredRecordTypes.GetStoredName(typeof(NewPlayerFactory.AccountRecord))).Count > 0;

    /// <summary>Creates a player without saving it. This compiles the code and reads the data in advance, so that the first real player doesn't have to
    /// wait.</summary>
    public void WarmUpPlayerCreation(DateTime now)
    {
        var player = new Player("", database);
        newPlayerFactory.CreatePlayerIfMissing(player, now);
        ApiResponse.CreateFrom(player.ReadMainRecords(now));
        player.FindChangedRows();
    }

    /// <summary>Runs an operation. If the client repeats a request, returns the saved response instead.</summary>
    /// <param name="requestId">The request's id. If the client repeats a request, the id is the same. It may be empty.</param>
    public ApiResponse RunOperation(string playerId, string requestId, ApiOperation operation, ApiRequest request)
    {
        var player = players.GetOrAdd(playerId, static (id, runner) => runner.CreatePlayer(id), this);
        lock (player)
        {
            if (requestId.Length > 0 && database.FindSavedResponse(playerId, requestId) is { } savedResponse)
                return savedResponse.WithServerTime(request.ArrivalTime);

            try
            {
                return RunNewRequest(player, requestId, operation, request);
            }
            catch (ApiException refusal)
            {
                // discards the changes, and doesn't save the refusal as the response to this request id, because the same request may be allowed later
                player.DiscardChanges();
                return ApiResponse.CreateFrom(refusal);
            }
            catch
            {
                player.DiscardChanges();
                throw;
            }
            finally
            {
                sharedRecords.ReleaseLock();
            }
        }
    }

    ApiResponse RunNewRequest(Player player, string requestId, ApiOperation operation, ApiRequest request)
    {
        player.CorrectFutureTimes(request.ArrivalTime);
        var isNew = newPlayerFactory.CreatePlayerIfMissing(player, request.ArrivalTime, request.GetHeader(RequestHeaderNames.GameVersion));
        if (isNew)
            // starts the refills of energy and bus tickets at the time when the player was created, which may lie in the past
            refillMiddleware.RefillEnergyAndRunOperation(player, player.Get<NewPlayerFactory.AccountRecord>().created, static () => "");
        var content = refillMiddleware.RefillEnergyAndRunOperation(player, request.ArrivalTime,
            // the player gets rewards for new levels, unless a request from the staff has changed the level
            () => request.IsFromStaff ? RunWithAllFeatures() : levelRewardMiddleware.RunOperationAndAddLevelRewards(player, RunWithAllFeatures));

        if (content is GameResponseBase response)
            response.mysteryboxData.AddRange(player.OpenedMysteryBoxes);
        player.OpenedMysteryBoxes.Clear();
        var changes = player.FindChangedRows();
        ChangedRecordsResponseWriter.AddChangedRecords(content, player, changes.Keys, request.ArrivalTime);
        player.ReplacedGoalRecords.Clear();
        var result = ApiResponse.CreateFrom(content);
        var sharedChanges = sharedRecords.FindChangedRows();
        if (changes.Count > 0 || sharedChanges.Count > 0 || operation.Verb != HTTPVerb.GET)
        {
            database.SaveChanges(player.Id, [.. changes.Values.SelectMany(static rows => rows)], requestId, result, request.ArrivalTime, sharedChanges);
            player.LastSaveTime = request.ArrivalTime;
        }

        player.MarkSaved(changes);
        sharedRecords.MarkSaved(sharedChanges);

        // writes a backup immediately when a player is new, because the next regular one may be minutes away
        if (isNew)
            Task.Run(database.WriteBackup);
        return result;

        object RunWithAllFeatures() =>
            Endpoints.RunOperationWithFeatureUpdates(player, request.ArrivalTime, () => player.RunWithFreeFirstUse(operation, request));
    }
}
