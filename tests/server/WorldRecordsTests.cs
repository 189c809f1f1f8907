using Microsoft.AspNetCore.Http;

namespace Tests.Server;

/// <summary>Tests records that all players of a server share, while several players use them at the same time.</summary>
public sealed class WorldRecordsTests : OperationsTest
{
    const int things = 40, buyers = 8;

    static readonly Operation put = new(HTTPVerb.POST, "put", static (player, _) =>
    {
        for (var number = 0; number < things; number++)
            player.SharedRecords.Get<PlayerProfileRecord>($"thing {number}").level = 1;
        return new GameResponseBase();
    });

    /// <summary>An operation that deletes the first shared record and pays the player for it. It is refused if there is none left.</summary>
    static readonly Operation take = new(HTTPVerb.POST, "take", static (player, _) =>
    {
        var (key, profile) = player.SharedRecords.All<PlayerProfileRecord>().FirstOrDefault();
        player.Wallet.hc++;
        ApiException.ThrowUnless(key is not null, "Somebody was faster");
        player.SharedRecords.Delete<PlayerProfileRecord>(key!);
        player.Wallet.sc += profile!.level;
        return new GameResponseBase();
    });

    OperationRunner Start() => new(store, new NewPlayerFactory(settings), new RefillMiddleware(settings), new LevelRewardMiddleware(settings), 1);

    ApiResponse Ask(OperationRunner players, string playerId, string requestId, Operation operation) =>
        players.Run(playerId, requestId, operation, new RequestContext(new HeaderDictionary(), [], Now));

    [Fact]
    public void What_many_take_at_once_exists_once_also_when_they_ask_again()
    {
        var players = Start();
        Assert.Equal(200, Ask(players, "ada", "put", put).Status);
        var before = Enumerable.Range(0, buyers).Select(number => WalletOf(Begin(players, $"buyer {number}"))).ToArray();

        var taken = 0;
        Parallel.For(0, buyers, new() { MaxDegreeOfParallelism = buyers }, number =>
        {
            for (var (request, isLeft) = (0, true); isLeft; request++)
            {
                var response = Ask(players, $"buyer {number}", $"{request}", take);
                isLeft = response.Status == 200;
                if (isLeft)
                {
                    Interlocked.Increment(ref taken);
                    Assert.Equal(200, Ask(players, $"buyer {number}", $"{request}", take).Status);
                }
            }
        });

        Assert.Equal(things, taken);
        var after = Enumerable.Range(0, buyers).Select(number => WalletOf($"buyer {number}")).ToArray();
        Assert.Equal((things, things),
            (after.Sum(static wallet => wallet.hc) - before.Sum(static wallet => wallet.hc),
                after.Sum(static wallet => wallet.sc) - before.Sum(static wallet => wallet.sc)));
        Assert.Empty(store.ReadSharedRecords("PlayerCard"));
    }

    string Begin(OperationRunner players, string playerId)
    {
        Ask(players, playerId, "", new(HTTPVerb.POST, "", static (_, _) => new GameResponseBase()));
        return playerId;
    }

    PlayerWalletData WalletOf(string playerId) => new Player(playerId, store).Wallet;

    [Fact]
    public void A_record_of_the_world_is_there_after_a_restart_and_what_was_refused_is_not()
    {
        var players = Start();
        Ask(players, "ada", "", Do(static world =>
        {
            world.Get<PlayerProfileRecord>("kept").username = "Zoë";
            world.Get<PlayerProfileRecord>("gone").username = "Bea";
        }));
        Ask(players, "ada", "", Do(static world =>
        {
            world.Delete<PlayerProfileRecord>("gone");
            Assert.Equal("", world.Get<PlayerProfileRecord>("gone").username);
            world.Delete<PlayerProfileRecord>("gone");
            Assert.Null(world.Find<PlayerProfileRecord>("gone"));
        }));
        Assert.Equal(409, Ask(players, "ada", "", Do(static world =>
        {
            world.Get<PlayerProfileRecord>("kept").username = "Eve";
            world.Get<PlayerProfileRecord>("new");
            ApiException.ThrowUnless(false, "No");
        })).Status);
        for (var start = 0; start < 2; start++, players = Start())
            Ask(players, "bea", "",
                Do(static world => Assert.Equal(["kept: Zoë"],
                    world.All<PlayerProfileRecord>().Select(static profile => $"{profile.Key}: {profile.Value.username}"))));
        Assert.Equal("Zoë", new SharedRecords(store).Find<PlayerProfileRecord>("kept")?.username);
    }

    static Operation Do(Action<SharedRecords> action) => new(HTTPVerb.POST, "", (player, _) =>
    {
        action(player.SharedRecords);
        return new GameResponseBase();
    });
}
