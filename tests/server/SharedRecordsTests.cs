using Microsoft.AspNetCore.Http;

namespace Tests.Server;

/// <summary>Tests records that all players of a server share, while several players use them at the same time.</summary>
public sealed class SharedRecordsTests : OperationsTest
{
    const int recordCount = 40, buyerCount = 8;

    static readonly string[] buyerIds = [.. Enumerable.Range(0, buyerCount).Select(static number => $"buyer {number}")];

    /// <summary>An operation that deletes the first shared record and pays the player for it. It is refused if there is none left.</summary>
    static readonly ApiOperation takeRecord = new(HTTPVerb.POST, "take", static (player, _) =>
    {
        var (key, profile) = player.SharedRecords.GetAll<PlayerProfileRecord>().FirstOrDefault();
        player.Wallet.Gems++; // before the request can be refused, because the server must undo this
        ApiException.ThrowUnless(key is not null, "Somebody was faster");

        player.SharedRecords.Delete<PlayerProfileRecord>(key);
        player.Wallet.Coins += profile.level;
        return new GameResponseBase();
    });

    ApiOperationRunner operationRunner;

    public SharedRecordsTests() => operationRunner = CreateRunner();

    ApiOperationRunner CreateRunner() =>
        new(database, new NewPlayerFactory(settings), new EnergyRefillMiddleware(settings), new LevelRewardMiddleware(settings), seed: 1);

    /// <summary>Runs an operation, and returns its HTTP status.</summary>
    int RunOperation(string playerId, ApiOperation operation, string requestId = "") =>
        operationRunner.RunOperation(playerId, requestId, operation, new ApiRequest(new HeaderDictionary(), [], Now)).HttpStatus;

    /// <summary>Runs an action while the server handles a request of a player. Returns the HTTP status.</summary>
    int RunInRequest(string playerId, Action<SharedRecords> action)
    {
        var operation = new ApiOperation(HTTPVerb.POST, "", (player, _) =>
        {
            action(player.SharedRecords);
            return new GameResponseBase();
        });
        return RunOperation(playerId, operation);
    }

    [Fact]
    public void Concurrent_requests_can_take_each_shared_record_only_once()
    {
        Assert.Equal(200, RunInRequest("ada", CreateRecords));

        // the first request of each buyer creates the buyer
        SendEmptyRequestOfEachBuyer();
        var walletsBefore = ReadSavedWalletsOfBuyers();

        // all buyers take records at the same time
        var takenCount = 0;
        Parallel.ForEach(buyerIds, new() { MaxDegreeOfParallelism = buyerCount }, buyerId =>
        {
            var ownCount = TakeRecordsUntilNoneIsLeft(buyerId);
            Interlocked.Add(ref takenCount, ownCount);
        });
        Assert.Equal(recordCount, takenCount);
        Assert.Empty(database.ReadSharedRecords(StoredRecordTypes.GetStoredName(typeof(PlayerProfileRecord))));

        // each buyer's last request was refused; if its changes were still in memory, the next request would save them
        SendEmptyRequestOfEachBuyer();

        // the buyers together must have received one gem and one coin for each record
        var walletsAfter = ReadSavedWalletsOfBuyers();
        Assert.Equal(recordCount, walletsAfter.Sum(static wallet => wallet.Gems) - walletsBefore.Sum(static wallet => wallet.Gems));
        Assert.Equal(recordCount, walletsAfter.Sum(static wallet => wallet.Coins) - walletsBefore.Sum(static wallet => wallet.Coins));
    }

    /// <summary>Creates the shared records that the buyers take.</summary>
    static void CreateRecords(SharedRecords sharedRecords)
    {
        for (var number = 0; number < recordCount; number++)
            sharedRecords.GetOrCreate<PlayerProfileRecord>($"record {number}").level = 1;
    }

    void SendEmptyRequestOfEachBuyer()
    {
        foreach (var buyerId in buyerIds)
            RunInRequest(buyerId, static _ => { });
    }

    PlayerWalletData[] ReadSavedWalletsOfBuyers() => Array.ConvertAll(buyerIds, buyerId => new Player(buyerId, database).Wallet);

    /// <summary>Lets a player take shared records until a request is refused. Each successful request is repeated, which must have no further effect.</summary>
    /// <returns>How many records the player has taken.</returns>
    int TakeRecordsUntilNoneIsLeft(string playerId)
    {
        var takenCount = 0;
        while (RunOperation(playerId, takeRecord, requestId: $"{takenCount}") == 200)
        {
            Assert.Equal(200, RunOperation(playerId, takeRecord, requestId: $"{takenCount}"));
            takenCount++;
        }

        return takenCount;
    }

    [Fact]
    public void Shared_records_survive_a_restart_but_changes_of_refused_requests_do_not()
    {
        RunInRequest("ada", static sharedRecords =>
        {
            sharedRecords.GetOrCreate<PlayerProfileRecord>("kept").username = "Zoë";
            sharedRecords.GetOrCreate<PlayerProfileRecord>("deleted").username = "Bea";
        });

        // a deleted record can be created again in the same request, and is then empty
        RunInRequest("ada", static sharedRecords =>
        {
            sharedRecords.Delete<PlayerProfileRecord>("deleted");
            Assert.Equal("", sharedRecords.GetOrCreate<PlayerProfileRecord>("deleted").username);
            sharedRecords.Delete<PlayerProfileRecord>("deleted");
            Assert.Null(sharedRecords.Find<PlayerProfileRecord>("deleted"));
        });

        // this request is refused after it has changed two records, and after another player's request was saved
        Assert.Equal(409, RunInRequest("ada", sharedRecords =>
        {
            sharedRecords.GetOrCreate<PlayerProfileRecord>("kept").username = "Eve";
            sharedRecords.GetOrCreate<PlayerProfileRecord>("new");

            var otherRequest = new Thread(() => RunInRequest("bea", static _ => { }));
            otherRequest.Start();
            otherRequest.Join();
            ApiException.ThrowUnless(false, "No");
        }));

        AssertOnlyZoeIsLeft();
        operationRunner = CreateRunner(); // as after a restart
        AssertOnlyZoeIsLeft();
        Assert.Equal("Zoë", new SharedRecords(database).Find<PlayerProfileRecord>("kept")?.username);

        void AssertOnlyZoeIsLeft() => RunInRequest("bea", static sharedRecords =>
        {
            var (key, profile) = Assert.Single(sharedRecords.GetAll<PlayerProfileRecord>());
            Assert.Equal("kept", key);
            Assert.Equal("Zoë", profile.username);
        });
    }
}
