using Microsoft.AspNetCore.Http;

namespace Tests.Server;

/// <summary>Several players of one server use the same shared records at the same time.</summary>
public sealed class WorldRecordsTests : OperationsTest
{
    const int things = 40, buyers = 8;

    static readonly Operation put = new(HTTPVerb.POST, "put", static (player, _) =>
    {
        for (var number = 0; number < things; number++)
            player.World.Get<PlayerCard>($"thing {number}").level = 1;
        return new GameResponseBase();
    });

    /// <summary>An operation that deletes the first shared record that is left and pays the player for it. It is refused if none is left.</summary>
    static readonly Operation take = new(HTTPVerb.POST, "take", static (player, _) =>
    {
        var (key, thing) = player.World.All<PlayerCard>().FirstOrDefault();
        player.Wallet.hc++;
        Refusal.Unless(key is not null, "Somebody was faster");
        player.World.Delete<PlayerCard>(key!);
        player.Wallet.sc += thing!.level;
        return new GameResponseBase();
    });

    Players Start() => new(store, new NewPlayers(settings), new Refills(settings), new LevelRewards(settings), 1);

    Reply Ask(Players players, string player, string request, Operation operation) => players.Answer(player, request, operation, new Call(new HeaderDictionary(), [], Now));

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
                var answer = Ask(players, $"buyer {number}", $"{request}", take);
                isLeft = answer.Status == 200;
                if (isLeft)
                {
                    Interlocked.Increment(ref taken);
                    Assert.Equal(200, Ask(players, $"buyer {number}", $"{request}", take).Status);
                }
            }
        });

        Assert.Equal(things, taken);
        var after = Enumerable.Range(0, buyers).Select(number => WalletOf($"buyer {number}")).ToArray();
        Assert.Equal((things, things), (after.Sum(static one => one.hc) - before.Sum(static one => one.hc), after.Sum(static one => one.sc) - before.Sum(static one => one.sc)));
        Assert.Empty(store.ReadWorld("PlayerCard"));
    }

    string Begin(Players players, string id)
    {
        Ask(players, id, "", new(HTTPVerb.POST, "", static (_, _) => new GameResponseBase()));
        return id;
    }

    PlayerWalletData WalletOf(string id) => new Player(id, store).Wallet;

    [Fact]
    public void A_record_of_the_world_is_there_after_a_restart_and_what_was_refused_is_not()
    {
        var players = Start();
        Ask(players, "ada", "", Do(static world =>
        {
            world.Get<PlayerCard>("kept").username = "Zoë";
            world.Get<PlayerCard>("gone").username = "Bea";
        }));
        Ask(players, "ada", "", Do(static world =>
        {
            world.Delete<PlayerCard>("gone");
            Assert.Equal("", world.Get<PlayerCard>("gone").username);
            world.Delete<PlayerCard>("gone");
            Assert.Null(world.Find<PlayerCard>("gone"));
        }));
        Assert.Equal(409, Ask(players, "ada", "", Do(static world =>
        {
            world.Get<PlayerCard>("kept").username = "Eve";
            world.Get<PlayerCard>("new");
            Refusal.Unless(false, "No");
        })).Status);
        for (var start = 0; start < 2; start++, players = Start())
            Ask(players, "bea", "", Do(static world => Assert.Equal(["kept: Zoë"], world.All<PlayerCard>().Select(static one => $"{one.Key}: {one.Value.username}"))));
        Assert.Equal("Zoë", new WorldRecords(store).Find<PlayerCard>("kept")?.username);
    }

    static Operation Do(Action<WorldRecords> action) => new(HTTPVerb.POST, "", (player, _) =>
    {
        action(player.World);
        return new GameResponseBase();
    });
}
