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

    public bool PlayerExists(string id)
    {
        // every player has an account record
        var accountRows = database.ReadRecord(id, StoredRecordTypes.GetStoredName(typeof(NewPlayerFactory.AccountRecord)));
        return accountRows.Count > 0;
    }

    /// <summary>Creates a player without saving it. This compiles the code and reads the data in advance, so that the first real player doesn't have to
    /// wait.</summary>
    public void WarmUpPlayerCreation(DateTime now)
    {
        var player = new Player(id: "", database);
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
            var savedResponse = requestId.Length > 0 ? database.FindSavedResponse(playerId, requestId) : null;
            if (savedResponse is not null)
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

    /// <summary>Runs an operation for the first time, and saves its changes together with its response. Creates the player if necessary.</summary>
    ApiResponse RunNewRequest(Player player, string requestId, ApiOperation operation, ApiRequest request)
    {
        var now = request.ArrivalTime;
        player.CorrectFutureTimes(now);
        var isNewPlayer = newPlayerFactory.CreatePlayerIfMissing(player, now, request.GetHeader(RequestHeaderNames.GameVersion));
        if (isNewPlayer)
            StartRefills(player);

        var content = RunOperationWithUpdates(player, operation, request);
        MoveOpenedMysteryBoxesToResponse(player, content);

        var changes = player.FindChangedRows();
        ChangedRecordsResponseWriter.AddChangedRecords(content, player, changes.Keys, now);
        var response = ApiResponse.CreateFrom(content);

        SaveChanges(player, changes, operation, requestId, response, now);
        // writes a backup immediately when a player is new, because the next regular one may be minutes away
        if (isNewPlayer)
            Task.Run(database.WriteBackup);
        return response;
    }

    /// <summary>Starts the refills of energy and bus tickets at the time when the player was created, which may lie in the past.</summary>
    void StartRefills(Player player)
    {
        var creationTime = player.Get<NewPlayerFactory.AccountRecord>().created;
        refillMiddleware.AddDueEnergyAndTickets(player, creationTime);
    }

    /// <summary>Refills energy and bus tickets, and then runs an operation together with all other updates that belong to each request.</summary>
    /// <returns>The content of the response.</returns>
    object RunOperationWithUpdates(Player player, ApiOperation operation, ApiRequest request) =>
        refillMiddleware.RefillEnergyAndRunOperation(player, request.ArrivalTime, () => RunOperationWithLevelRewards(player, operation, request));

    /// <summary>Runs an operation with the updates of all features, and gives the rewards for new levels. The staff can change a player's level, which gives no
    /// rewards.</summary>
    object RunOperationWithLevelRewards(Player player, ApiOperation operation, ApiRequest request) => request.IsFromStaff
        ? RunOperationWithFeatureUpdates(player, operation, request)
        : levelRewardMiddleware.RunOperationAndAddLevelRewards(player, () => RunOperationWithFeatureUpdates(player, operation, request));

    object RunOperationWithFeatureUpdates(Player player, ApiOperation operation, ApiRequest request) =>
        Endpoints.RunOperationWithFeatureUpdates(player, request.ArrivalTime, () => player.RunWithFreeFirstUse(operation, request));

    static void MoveOpenedMysteryBoxesToResponse(Player player, object content)
    {
        if (content is GameResponseBase responseContent)
            responseContent.mysteryboxData.AddRange(player.OpenedMysteryBoxes);
        player.OpenedMysteryBoxes.Clear();
    }

    /// <summary>Saves the changes to the player's records and to the shared records, together with the response.</summary>
    void SaveChanges(Player player, Dictionary<Type, List<DatabaseRow>> changes, ApiOperation operation, string requestId, ApiResponse response, DateTime now)
    {
        var sharedChanges = sharedRecords.FindChangedRows();
        var hasChanges = changes.Count > 0 || sharedChanges.Count > 0;
        // a GET request without changes needs no save: if the client repeats it, it simply runs again
        if (hasChanges || operation.Verb != HTTPVerb.GET)
        {
            var playerRows = changes.Values.SelectMany(static rows => rows);
            database.SaveChanges(player.Id, [.. playerRows], requestId, response, now, sharedChanges);
            player.LastSaveTime = now;
        }

        player.MarkAsSaved(changes);
        sharedRecords.MarkAsSaved(sharedChanges);
    }
}
