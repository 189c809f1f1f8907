using Microsoft.AspNetCore.Http;

namespace Tests.Server;

public sealed class ResponseRecordsTests : OperationsTest
{
    readonly ApiOperationRunner operationRunner;

    public ResponseRecordsTests() => operationRunner = new(database, new(settings), new(settings), new(settings), seed: 1);

    /// <summary>Sends a request that changes the player, and returns the names of the records in its response.</summary>
    IEnumerable<string> ChangePlayer(Action<Player> changePlayer)
    {
        var operation = new ApiOperation(HTTPVerb.POST, "act", (player, _) =>
        {
            changePlayer(player);
            return new GameResponseBase();
        });
        var response = operationRunner.RunOperation("eve", "", operation, new ApiRequest(new HeaderDictionary(), [], Now));
        return JsonSerializer.Deserialize<GameResponseBase>(response.Json, GameJson.Options)!.records?.Keys ?? Enumerable.Empty<string>();
    }

    [Fact]
    public void Response_contains_only_the_records_that_the_request_changed()
    {
        // the first response contains all records of the new player
        ChangePlayer(static _ => { });

        Assert.Empty(ChangePlayer(static _ => { }));
        Assert.Equal(["PlayerAuctionsBigTasksData"], ChangePlayer(static player => player.Get<PlayerAuctionsBigTasksData>().info.Add(new())));
        Assert.Empty(ChangePlayer(static player => player.Get<PlayerAuctionsBigTasksData>())); // only reads the record
    }

    [Fact]
    public void The_progress_of_goals_is_saved()
    {
        // gives the player three goals that count auctions
        operationRunner.Endpoints = endpoints;
        var seasonTask = settings.Get<SettingsTaskScriptable>().Data.tasksData.First(static task => task is { type: TaskType.PLAY_AUCTION_X, param: "" });
        ChangePlayer(player =>
        {
            player.Set(new PlayerMissionData
            {
                chapterOrder = 1,
                missionOrder = 1,
                type = MissionType.PLAY_AUCTION_ID_X,
                @params = ["garage"],
                goal = 9,
                status = MissionStatus.ONGOING,
            });
            player.Get<PlayerDailyTasksData>().tasks =
                [new() { id = "today", type = DailyTaskType.PLAY_AUCTION_X, goal = 9, status = DailyTaskStatus.ONGOING }];
            player.Get<PlayerTaskData>().season.tasks = [new() { id = "season", taskConfigId = seasonTask.id, goal = 9 }];
        });

        // after an auction, each of the three goals must have counted it
        ChangePlayer(static player => player.ReportEvent(new AuctionFinishedEvent(AuctionId: "", PinId: "garage", UnitsWon: 1, WonItems: [], Profit: 0)));
        var savedPlayer = new Player("eve", database);
        Assert.Equal(1, savedPlayer.Get<PlayerMissionData>().progress);
        Assert.Equal(1, savedPlayer.Get<PlayerDailyTasksData>().tasks[0].progress);
        Assert.Equal(1, savedPlayer.Get<PlayerTaskData>().season.tasks[0].progress);
    }
}
