namespace Vantor.QATools;

/// <summary>What the staff asks of the server. Without the staff's key in the environment every request is refused.</summary>
public static class QAToolsRequests
{
    /// <summary>Named by the environment alone, so that no build and no file holds the key.</summary>
    const string keyVariable = "STAFF_KEY";

    /// <summary>Whether the staff's tools are there at all.</summary>
    public static bool IsStaff => Key.Length > 0;

    public static string Key => Environment.GetEnvironmentVariable(keyVariable) ?? "";

    /// <summary>Makes whoever plays the staff of the server that this game starts next.</summary>
    public static void BecomeStaff() => Environment.SetEnvironmentVariable(keyVariable, Guid.NewGuid().ToString("N"));

    public static string GetUserId() => SaveGameController.UserID;

    public static Task<WebResult<GameResponseBase>> BackupGameState(string tag, string desc, string userId) =>
        AsStaff(new PostAPIWebRequest(EndpointType.PostAdminBackupGameState)
        {
            Body = new NewBackupRequest { userId = userId.Length > 0 ? userId : GetUserId(), tag = tag, desc = desc },
        }).Request<GameResponseBase>();

    public static Task<WebResult<GameResponseBase>> RestoreGameState(string userId, string backupId) =>
        AsStaff(new PostAPIWebRequest(EndpointType.PostAdminRestoreGameState) { Body = new BackupRequest { userId = userId, backupId = backupId } }).Request<GameResponseBase>();

    public static Task<WebResult<GameResponseBase>> DeleteGameState(string userId, string backupId) =>
        AsStaff(new DeleteAPIWebRequest(EndpointType.DeleteAdminBackupGameState) { Body = new BackupRequest { userId = userId, backupId = backupId } }).Request<GameResponseBase>();

    public static async Task<WebResult<GameStateSaveListData>> GetGameStateBackups(string userId)
    {
        var answer = await AsStaff(new GetAPIWebRequest(EndpointType.GetAdminGameStateBackups) { extraURLPath = PathTo(userId) }).Request<GameStateSaveListData>();
        if (answer.isSuccess)
            answer.Result?.backups.ForEach(backup => backup.userId = userId);
        return answer;
    }

    public static Task<WebResult<GameResponseBase>> SaveFullGameState(string fullGameState)
    {
        var request = AsStaff(new PostAPIWebRequest(EndpointType.PostAdminSaveFullGameState));
        request.AddJsonBody(fullGameState);
        return request.Request<GameResponseBase>();
    }

    /// <summary>The answer's text is the state. It may be another player's, so none of it is applied here.</summary>
    public static Task<WebResult<GameResponseBase>> GetFullGameState(string userId) => AsStaff(new GetAPIWebRequest(EndpointType.GetAdminFullGameState)
    {
        extraURLPath = PathTo(userId),
        gameUpdateSettings = GameUpdateSettings.Only(GameUpdateType.ServerTime),
    }).Request<GameResponseBase>();

    public static Task<WebResult<GameResponseBase>> AddMarketOffers(List<NegotiationSaveData> newOffers)
    {
        var request = AsStaff(new PostAPIWebRequest(EndpointType.PostGlobalMarketAddOffers));
        request.AddBody("userId", GetUserId());
        request.AddBody("newOffers", newOffers);
        return request.Request<GameResponseBase>();
    }

    public static Task<WebResult<GameResponseBase>> GetPlayerGameState() =>
        new GetAPIWebRequest(EndpointType.GetPlayerGameState).Request<GameResponseBase>();

    /// <summary>An id is typed by hand: whatever it holds, it stays one part of the path.</summary>
    static string PathTo(string userId) => "/" + Uri.EscapeDataString(userId);

    static T AsStaff<T>(T request) where T : APIWebRequestBase
    {
        request.canFail = true;
        request.isAdminEndpoint = true;
        request.AddHeader(RequestHeaders.StaffKey, Key);
        return request;
    }
}
