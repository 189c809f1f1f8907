namespace Vantor;

/// <summary>What is asked of the server about tasks. Whether a reward is due is its decision.</summary>
public static class GoalRequests
{
    /// <summary>The goals of a new day, and what the old one still pays: its boxes wait until the player is at home. They are told of only once, and a lost answer comes again only when its own request is repeated.</summary>
    public static Task<WebResult<GameResponseBase>> GetGoals() =>
        new GetAPIWebRequest(EndpointType.GetPlayerGameState) { canFailAutoRetriesCount = 2, gameUpdateSettings = new GameUpdateSettings().KeepBoxes() }.Request<GameResponseBase>();

    public static Task<WebResult<GameResponseBase>> CompleteTask(string taskId) => Post<GameResponseBase>(EndpointType.PostCompleteTask, new CollectTaskRequest { taskId = taskId });

    public static Task<WebResult<ReplacePlayerTaskResponse>> ReplaceTask(string taskId)
    {
        var updates = new GameUpdateSettings();
        updates.RemoveGameUpdate(GameUpdateType.Tasks);
        return Post<ReplacePlayerTaskResponse>(EndpointType.PostReplaceTask, new CollectTaskRequest { taskId = taskId }, updates);
    }

    public static Task<WebResult<GameResponseBase>> CollectMysteryBox(TaskConfigType scope) =>
        Post<GameResponseBase>(EndpointType.PostCollectBoxTask, new CollectChestRequest { scope = scope.ToString().ToLowerInvariant() });

    public static Task<WebResult<GameResponseBase>> PostCollectDailyTask(string taskId) => Post<GameResponseBase>(EndpointType.PostCollectDailyTask, new CollectTaskRequest { taskId = taskId });

    /// <param name="tier">The number of the box, from 1.</param>
    public static Task<WebResult<GameResponseBase>> PostCollectDailyTaskBox(int tier) => Post<GameResponseBase>(EndpointType.PostCollectDailyTaskBox, new CollectDailyBoxRequest { tier = tier });

    public static Task<WebResult<GameResponseBase>> PostCollectAllDailyTasks() => new PostAPIWebRequest(EndpointType.PostCollectAllDailyTask).Request<GameResponseBase>();

    public static Task<WebResult<GameResponseBase>> PostCompleteBigTasks(string bigTaskId) =>
        new PostAPIWebRequest(EndpointType.PostCompleteBigTasks) { canFail = true, Body = new CompleteBigTaskRequest { bigTaskId = bigTaskId } }.Request<GameResponseBase>();

    static Task<WebResult<T>> Post<T>(EndpointType endpoint, object body, GameUpdateSettings? updates = null) where T : GameResponseBase =>
        new PostAPIWebRequest(endpoint) { gameUpdateSettings = updates, Body = body }.Request<T>();
}
