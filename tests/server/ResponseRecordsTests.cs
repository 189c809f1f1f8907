using Microsoft.AspNetCore.Http;

namespace Tests.Server;

public sealed class ResponseRecordsTests : OperationsTest
{
    [Fact]
    public void A_record_joins_the_answers_that_changed_it_alone()
    {
        var players = new ApiOperationRunner(database, new NewPlayerFactory(settings),
            new EnergyRefillMiddleware(settings), new LevelRewardMiddleware(settings), 1);
        // sends a first request, because its response contains all records of a new player
        Ask(static _ => { });
        Assert.Equal([], Ask(static _ => { }));
        Assert.Equal(["PlayerAuctionsBigTasksData"], Ask(static player => player.Get<PlayerAuctionsBigTasksData>().info.Add(new())));
        Assert.Equal([], Ask(static player => player.Get<PlayerAuctionsBigTasksData>()));

        IEnumerable<string> Ask(Action<Player> changePlayer)
        {
            var operation = new ApiOperation(HTTPVerb.POST, "act", (player, _) =>
            {
                changePlayer(player);
                return new GameResponseBase();
            });
            var reply = players.RunOperation("eve", "", operation, new ApiRequest(new HeaderDictionary(), [], Now));
            return JsonSerializer.Deserialize<GameResponseBase>(reply.Json, GameJson.Options)!.records?.Keys ?? Enumerable.Empty<string>();
        }
    }
}
