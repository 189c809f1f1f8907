using Microsoft.AspNetCore.Http;

namespace Tests.Server;

/// <summary>Tests records that all players of a server share, while several players use them at the same time.</summary>
public sealed class SharedRecordsTests : OperationsTest
{
    const int recordCount = 40, buyerCount = 8;

    /// <summary>An operation that creates the shared records which the buyers take.</summary>
    static readonly ApiOperation createRecords = CreateOperation(static sharedRecords =>
    {
        for (var number = 0; number < recordCount; number++)
            sharedRecords.GetOrCreate<PlayerProfileRecord>($"record {number}").level = 1;
    });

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

    static ApiOperation CreateOperation(Action<SharedRecords> action) => new(HTTPVerb.POST, "", (player, _) =>
    {
        action(player.SharedRecords);
        return new GameResponseBase();
    });

    ApiOperationRunner CreateRunner() =>
        new(database, new NewPlayerFactory(settings), new EnergyRefillMiddleware(settings), new LevelRewardMiddleware(settings), seed: 1);

    /// <summary>Runs an operation, and returns its HTTP status.</summary>
    int RunOperation(ApiOperationRunner operationRunner, string playerId, ApiOperation operation, string requestId = "") =>
        operationRunner.RunOperation(playerId, requestId, operation, new ApiRequest(new HeaderDictionary(), [], Now)).HttpStatus;

    [Fact]
    public void Concurrent_requests_can_take_each_shared_record_only_once()
    {
        var operationRunner = CreateRunner();
        Assert.Equal(200, RunOperation(operationRunner, "ada", createRecords));

        // the first request of each buyer creates the buyer
        string[] buyerIds = [.. Enumerable.Range(0, buyerCount).Select(static number => $"buyer {number}")];
        SendEmptyRequestOfEachBuyer();
        var walletsBefore = ReadSavedWallets();

        // all buyers take records at the same time
        var takenCount = 0;
        Parallel.ForEach(buyerIds, new() { MaxDegreeOfParallelism = buyerCount }, buyerId =>
        {
            var ownCount = TakeRecordsUntilNoneIsLeft(operationRunner, buyerId);
            Interlocked.Add(ref takenCount, ownCount);
        });
        Assert.Equal(recordCount, takenCount);
        Assert.Empty(database.ReadSharedRecords("PlayerCard"));

        // each buyer's last request was refused; if its changes were still in memory, the next request would save them
        SendEmptyRequestOfEachBuyer();

        // the buyers together must have received one gem and one coin for each record
        var walletsAfter = ReadSavedWallets();
        Assert.Equal(recordCount, walletsAfter.Sum(static wallet => wallet.Gems) - walletsBefore.Sum(static wallet => wallet.Gems));
        Assert.Equal(recordCount, walletsAfter.Sum(static wallet => wallet.Coins) - walletsBefore.Sum(static wallet => wallet.Coins));

        void SendEmptyRequestOfEachBuyer()
        {
            foreach (var buyerId in buyerIds)
                RunOperation(operationRunner, buyerId, CreateOperation(static _ => { }));
        }

        PlayerWalletData[] ReadSavedWallets() => Array.ConvertAll(buyerIds, buyerId => new Player(buyerId, database).Wallet);
    }

    /// <summary>Lets a player take shared records until a request is refused. Each successful request is repeated, which must have no further effect.</summary>
    /// <returns>How many records the player has taken.</returns>
    int TakeRecordsUntilNoneIsLeft(ApiOperationRunner operationRunner, string playerId)
    {
        var takenCount = 0;
        while (RunOperation(operationRunner, playerId, takeRecord, requestId: $"{takenCount}") == 200)
        {
            Assert.Equal(200, RunOperation(operationRunner, playerId, takeRecord, requestId: $"{takenCount}"));
            takenCount++;
        }

        return takenCount;
    }

    [Fact]
    public void Shared_records_survive_a_restart_but_changes_of_refused_requests_do_not()
    {
        var operationRunner = CreateRunner();
        RunOperation(operationRunner, "ada", CreateOperation(static sharedRecords =>
        {
            sharedRecords.GetOrCreate<PlayerProfileRecord>("kept").username = "Zoë";
            sharedRecords.GetOrCreate<PlayerProfileRecord>("deleted").username = "Bea";
        }));

        // a deleted record can be created again in the same request, and is then empty
        RunOperation(operationRunner, "ada", CreateOperation(static sharedRecords =>
        {
            sharedRecords.Delete<PlayerProfileRecord>("deleted");
            Assert.Equal("", sharedRecords.GetOrCreate<PlayerProfileRecord>("deleted").username);
            sharedRecords.Delete<PlayerProfileRecord>("deleted");
            Assert.Null(sharedRecords.Find<PlayerProfileRecord>("deleted"));
        }));

        // this request is refused after it has changed two records
        Assert.Equal(409, RunOperation(operationRunner, "ada", CreateOperation(static sharedRecords =>
        {
            sharedRecords.GetOrCreate<PlayerProfileRecord>("kept").username = "Eve";
            sharedRecords.GetOrCreate<PlayerProfileRecord>("new");
            ApiException.ThrowUnless(false, "No");
        })));

        AssertOnlyZoeIsLeft(operationRunner);
        AssertOnlyZoeIsLeft(CreateRunner()); // as after a restart
        Assert.Equal("Zoë", new SharedRecords(database).Find<PlayerProfileRecord>("kept")?.username);

        void AssertOnlyZoeIsLeft(ApiOperationRunner runner) => RunOperation(runner, "bea", CreateOperation(static sharedRecords =>
        {
            var (key, profile) = Assert.Single(sharedRecords.GetAll<PlayerProfileRecord>());
            Assert.Equal("kept", key);
            Assert.Equal("Zoë", profile.username);
        }));
    }
}
