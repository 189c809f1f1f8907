namespace Vantor;

/// <summary>Sends requests about tasks to the server, for example to collect a reward. The server checks whether the player may get it.</summary>
public static class GoalRequests
{
    /// <summary>Loads the tasks of a new day, together with the uncollected rewards of the previous day.
    /// If the request fails, it is repeated, so that these rewards aren't lost.</summary>
    public static Task<WebResult<GameResponseBase>> LoadNewGoals()
    {
        // the tasks are a part of the player's whole state, and there is no request for them alone
        var request = new GetAPIWebRequest(EndpointType.GetPlayerGameState)
        {
            canFailAutoRetriesCount = 2,

            // mystery boxes of the previous day stay closed until the player is in the city
            gameUpdateSettings = new GameUpdateSettings().DelayMysteryBoxes(),
        };
        return request.Request<GameResponseBase>();
    }

    public static Task<WebResult<GameResponseBase>> CompleteTask(string taskId) =>
        SendPost<GameResponseBase>(EndpointType.PostCompleteTask, new CollectOrReplaceTaskRequest { taskId = taskId });

    /// <summary>Requests a new task for an old one. The caller puts the new task into the player's record.</summary>
    public static Task<WebResult<ReplacePlayerTaskResponse>> ReplaceTask(string taskId)
    {
        var updates = new GameUpdateSettings();
        updates.RemoveGameUpdate(GameUpdateType.Tasks);
        return SendPost<ReplacePlayerTaskResponse>(EndpointType.PostReplaceTask, new CollectOrReplaceTaskRequest { taskId = taskId }, updates);
    }

    public static Task<WebResult<GameResponseBase>> CollectMysteryBox(TaskConfigType scope) =>
        SendPost<GameResponseBase>(EndpointType.PostCollectBoxTask, new OpenTaskChestRequest { scope = scope.ToString().ToLowerInvariant() });

    public static Task<WebResult<GameResponseBase>> PostCollectDailyTask(string taskId) =>
        SendPost<GameResponseBase>(EndpointType.PostCollectDailyTask, new CollectOrReplaceTaskRequest { taskId = taskId });

    /// <param name="tier">The number of the mystery box, starting at 1.</param>
    public static Task<WebResult<GameResponseBase>> PostCollectDailyTaskBox(int tier) =>
        SendPost<GameResponseBase>(EndpointType.PostCollectDailyTaskBox, new OpenDailyTaskBoxRequest { tier = tier });

    public static Task<WebResult<GameResponseBase>> PostCollectAllDailyTasks() =>
        new PostAPIWebRequest(EndpointType.PostCollectAllDailyTask).Request<GameResponseBase>();

    /// <summary>Collects the reward of a task that unlocks a Big 5 auction. If this fails, a popup informs the player, who can then try again.</summary>
    public static async Task PostCompleteBigTasks(string bigTaskId)
    {
        var request = new PostAPIWebRequest(EndpointType.PostCompleteBigTasks)
        {
            canFail = true,
            canFailAutoRetriesCount = 2,
            Body = new CompleteBigTaskRequest { bigTaskId = bigTaskId },
        };
        var result = await request.Request<GameResponseBase>();
        if (!result.isSuccess)
            Send(new TriggerOpenPopup(GenericErrorPopup.PageName));
    }

    static Task<WebResult<T>> SendPost<T>(EndpointType endpoint, object body, GameUpdateSettings? updates = null) where T : GameResponseBase =>
        new PostAPIWebRequest(endpoint) { gameUpdateSettings = updates, Body = body }.Request<T>();
}
