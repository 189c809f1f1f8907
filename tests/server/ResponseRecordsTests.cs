using Microsoft.AspNetCore.Http;

namespace Tests.Server;

public sealed class ResponseRecordsTests : OperationsTest
{
    readonly ApiOperationRunner operationRunner;

    public ResponseRecordsTests() => operationRunner = new(database, new(settings), new(settings), new(settings), seed: 1);

    /// <summary>Runs an action while the server handles a request. Returns the response.</summary>
    GameResponseBase RunInRequest(Action<Player> action)
    {
        var operation = new ApiOperation(HTTPVerb.POST, "act", (player, _) =>
        {
            action(player);
            return new GameResponseBase();
        });
        var request = new ApiRequest(new HeaderDictionary(), body: [], Now);
        var response = operationRunner.RunOperation("eve", requestId: "", operation, request);
        return JsonSerializer.Deserialize<GameResponseBase>(response.Json, GameJson.Options)!;
    }

    /// <summary>Runs an action while the server handles a request. Returns the names of the records in the response.</summary>
    IEnumerable<string> GetRecordNamesInResponse(Action<Player> action) => RunInRequest(action).records?.Keys ?? Enumerable.Empty<string>();

    [Fact]
    public void Response_contains_only_the_records_that_the_request_changed()
    {
        // the first response contains all records of the new player
        RunInRequest(static _ => { });

        // this request changes nothing
        Assert.Empty(GetRecordNamesInResponse(static _ => { }));

        // this one changes a record
        var changedRecords = GetRecordNamesInResponse(static player => player.Get<PlayerAuctionsBigTasksData>().info.Add(new()));
        Assert.Equal(["PlayerAuctionsBigTasksData"], changedRecords);

        // this one only reads the record
        Assert.Empty(GetRecordNamesInResponse(static player => player.Get<PlayerAuctionsBigTasksData>()));
    }

    [Fact]
    public void The_progress_of_goals_is_saved()
    {
        // the server's features count the progress, so the server needs all of them here
        operationRunner.Endpoints = endpoints;
        RunInRequest(GiveAuctionGoals);

        // the player finishes an auction, which each of the three goals must have counted
        RunInRequest(static player => player.ReportEvent(new AuctionFinishedEvent(AuctionId: "", PinId: "garage", UnitsWon: 1, WonItems: [], Profit: 0)));
        var savedPlayer = new Player("eve", database);
        Assert.Equal(1, savedPlayer.Get<PlayerMissionData>().progress);
        Assert.Equal(1, savedPlayer.Get<PlayerDailyTasksData>().tasks[0].progress);
        Assert.Equal(1, savedPlayer.Get<PlayerTaskData>().season.tasks[0].progress);
    }

    /// <summary>Gives the player a mission, a daily task and a season task. The mission counts the auctions at the pin "garage", and the tasks count all
    /// auctions.</summary>
    static void GiveAuctionGoals(Player player)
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

        // without a parameter, this type of task counts every auction
        var seasonTask = settings.Get<SettingsTaskScriptable>().Data.tasksData.First(static task => task is { type: TaskType.PLAY_AUCTION_X, param: "" });
        player.Get<PlayerTaskData>().season.tasks = [new() { id = "season", taskConfigId = seasonTask.id, goal = 9 }];
    }
}
