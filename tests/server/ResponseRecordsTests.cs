using Microsoft.AspNetCore.Http;

namespace Tests.Server;

public sealed class ResponseRecordsTests : OperationsTest
{
    readonly ApiOperationRunner players;

    public ResponseRecordsTests() => players = new(database, new(settings), new(settings), new(settings), 1);

    /// <summary>Sends a request that changes the player, and returns the names of the records in its response.</summary>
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

    [Fact]
    public void Response_contains_only_the_records_that_the_request_changed()
    {
        // sends a first request, because its response contains all records of a new player
        Ask(static _ => { });
        Assert.Equal([], Ask(static _ => { }));
        Assert.Equal(["PlayerAuctionsBigTasksData"], Ask(static player => player.Get<PlayerAuctionsBigTasksData>().info.Add(new())));
        Assert.Equal([], Ask(static player => player.Get<PlayerAuctionsBigTasksData>()));
    }

    [Fact]
    public void The_progress_of_goals_is_saved()
    {
        players.Endpoints = endpoints;
        var seasonTask = settings.Get<SettingsTaskScriptable>().Data.tasksData.First(static task => task is { type: TaskType.PLAY_AUCTION_X, param: "" });
        Ask(player =>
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
            player.Get<PlayerDailyTasksData>().tasks = [new() { id = "today", type = DailyTaskType.PLAY_AUCTION_X, goal = 9, status = DailyTaskStatus.ONGOING }];
            player.Get<PlayerTaskData>().season.tasks = [new() { id = "season", taskConfigId = seasonTask.id, goal = 9 }];
        });
        Ask(static player => player.ReportEvent(new AuctionFinishedEvent("", "garage", 1, [], 0)));
        var saved = new Player("eve", database);
        Assert.Equal((1, 1, 1), (saved.Get<PlayerMissionData>().progress, saved.Get<PlayerDailyTasksData>().tasks[0].progress,
            saved.Get<PlayerTaskData>().season.tasks[0].progress));
    }
}
