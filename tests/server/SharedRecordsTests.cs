using Microsoft.AspNetCore.Http;

namespace Tests.Server;

/// <summary>Tests records that all players of a server share, while several players use them at the same time.</summary>
public sealed class SharedRecordsTests : OperationsTest
{
    const int recordCount = 40, buyerCount = 8;

    static readonly ApiOperation createRecords = new(HTTPVerb.POST, "put", static (player, _) =>
    {
        for (var number = 0; number < recordCount; number++)
            player.SharedRecords.GetOrCreate<PlayerProfileRecord>($"thing {number}").level = 1;
        return new GameResponseBase();
    });

    /// <summary>An operation that deletes the first shared record and pays the player for it. It is refused if there is none left.</summary>
    static readonly ApiOperation takeRecord = new(HTTPVerb.POST, "take", static (player, _) =>
    {
        var (key, profile) = player.SharedRecords.GetAll<PlayerProfileRecord>().FirstOrDefault();
        player.Wallet.hc++;
        ApiException.ThrowUnless(key is not null, "Somebody was faster");
        player.SharedRecords.Delete<PlayerProfileRecord>(key!);
        player.Wallet.sc += profile!.level;
        return new GameResponseBase();
    });

    ApiOperationRunner CreateRunner() =>
        new(database, new NewPlayerFactory(settings), new EnergyRefillMiddleware(settings), new LevelRewardMiddleware(settings), 1);

    ApiResponse RunOperation(ApiOperationRunner players, string playerId, string requestId, ApiOperation operation) =>
        players.RunOperation(playerId, requestId, operation, new ApiRequest(new HeaderDictionary(), [], Now));

    [Fact]
    public void Concurrent_requests_can_take_each_shared_record_only_once()
    {
        var players = CreateRunner();
        Assert.Equal(200, RunOperation(players, "ada", "put", createRecords).HttpStatus);
        var before = Enumerable.Range(0, buyerCount).Select(number => GetWallet(CreatePlayer(players, $"buyer {number}"))).ToArray();

        var taken = 0;
        Parallel.For(0, buyerCount, new() { MaxDegreeOfParallelism = buyerCount }, number =>
        {
            for (var (request, isLeft) = (0, true); isLeft; request++)
            {
                var response = RunOperation(players, $"buyer {number}", $"{request}", takeRecord);
                isLeft = response.HttpStatus == 200;
                if (isLeft)
                {
                    Interlocked.Increment(ref taken);
                    Assert.Equal(200, RunOperation(players, $"buyer {number}", $"{request}", takeRecord).HttpStatus);
                }
            }
        });

        Assert.Equal(recordCount, taken);
        // sends another request for each buyer, which would save what the refused one had changed
        for (var number = 0; number < buyerCount; number++)
            CreatePlayer(players, $"buyer {number}");
        var after = Enumerable.Range(0, buyerCount).Select(number => GetWallet($"buyer {number}")).ToArray();
        Assert.Equal((recordCount, recordCount),
            (after.Sum(static wallet => wallet.hc) - before.Sum(static wallet => wallet.hc),
                after.Sum(static wallet => wallet.sc) - before.Sum(static wallet => wallet.sc)));
        Assert.Empty(database.ReadSharedRecords("PlayerCard"));
    }

    string CreatePlayer(ApiOperationRunner players, string playerId)
    {
        RunOperation(players, playerId, "", new(HTTPVerb.POST, "", static (_, _) => new GameResponseBase()));
        return playerId;
    }

    PlayerWalletData GetWallet(string playerId) => new Player(playerId, database).Wallet;

    [Fact]
    public void Shared_records_survive_a_restart_but_changes_of_refused_requests_do_not()
    {
        var players = CreateRunner();
        RunOperation(players, "ada", "", CreateOperation(static world =>
        {
            world.GetOrCreate<PlayerProfileRecord>("kept").username = "Zoë";
            world.GetOrCreate<PlayerProfileRecord>("gone").username = "Bea";
        }));
        RunOperation(players, "ada", "", CreateOperation(static world =>
        {
            world.Delete<PlayerProfileRecord>("gone");
            Assert.Equal("", world.GetOrCreate<PlayerProfileRecord>("gone").username);
            world.Delete<PlayerProfileRecord>("gone");
            Assert.Null(world.Find<PlayerProfileRecord>("gone"));
        }));
        Assert.Equal(409, RunOperation(players, "ada", "", CreateOperation(static world =>
        {
            world.GetOrCreate<PlayerProfileRecord>("kept").username = "Eve";
            world.GetOrCreate<PlayerProfileRecord>("new");
            ApiException.ThrowUnless(false, "No");
        })).HttpStatus);
        for (var start = 0; start < 2; start++, players = CreateRunner())
            RunOperation(players, "bea", "",
                CreateOperation(static world => Assert.Equal(["kept: Zoë"],
                    world.GetAll<PlayerProfileRecord>().Select(static profile => $"{profile.Key}: {profile.Value.username}"))));
        Assert.Equal("Zoë", new SharedRecords(database).Find<PlayerProfileRecord>("kept")?.username);
    }

    static ApiOperation CreateOperation(Action<SharedRecords> action) => new(HTTPVerb.POST, "", (player, _) =>
    {
        action(player.SharedRecords);
        return new GameResponseBase();
    });
}
