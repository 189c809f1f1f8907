namespace Vantor.QATools;

/// <summary>Sends the requests of the tools for the game's staff. The server refuses them without the staff key from an environment variable.</summary>
public static class QAToolsRequests
{
    /// <summary>The environment variable with the staff key. No build and no file contains the key.</summary>
    const string StaffKeyVariable = "STAFF_KEY";

    /// <summary>True if the staff's tools are available.</summary>
    public static bool IsStaff => StaffKey.Length > 0;

    public static string StaffKey => Environment.GetEnvironmentVariable(StaffKeyVariable) ?? "";

    /// <summary>Creates a new staff key for the player, who can then use the staff's tools. The server that this game starts next accepts the key.</summary>
    public static void BecomeStaff() => Environment.SetEnvironmentVariable(StaffKeyVariable, Guid.NewGuid().ToString("N"));

    public static string GetUserId() => SaveGameController.UserID;

    /// <summary>Creates a backup of a player's game state on the server.</summary>
    /// <param name="userId">The player's ID. An empty text means the player of this device.</param>
    public static Task<WebResult<GameResponseBase>> BackupGameState(string tag, string desc, string userId)
    {
        var savedUserId = userId.Length > 0 ? userId : GetUserId();
        var request = new PostAPIWebRequest(EndpointType.PostAdminBackupGameState)
        {
            Body = new CreateBackupRequest { userId = savedUserId, tag = tag, desc = desc },
        };
        return AddStaffKey(request).Request<GameResponseBase>();
    }

    /// <summary>Replaces a player's game state with a backup.</summary>
    public static Task<WebResult<GameResponseBase>> RestoreGameState(string userId, string backupId)
    {
        var request = new PostAPIWebRequest(EndpointType.PostAdminRestoreGameState)
        {
            Body = new RestoreOrDeleteBackupRequest { userId = userId, backupId = backupId },
        };
        return AddStaffKey(request).Request<GameResponseBase>();
    }

    /// <summary>Deletes a backup. The player's current game state stays.</summary>
    public static Task<WebResult<GameResponseBase>> DeleteGameState(string userId, string backupId)
    {
        var request = new DeleteAPIWebRequest(EndpointType.DeleteAdminBackupGameState)
        {
            Body = new RestoreOrDeleteBackupRequest { userId = userId, backupId = backupId },
        };
        return AddStaffKey(request).Request<GameResponseBase>();
    }

    /// <summary>Lists the backups of a player's game state.</summary>
    public static async Task<WebResult<GameStateSaveListData>> GetGameStateBackups(string userId)
    {
        var request = new GetAPIWebRequest(EndpointType.GetAdminGameStateBackups) { extraURLPath = GetUserPath(userId) };
        var result = await AddStaffKey(request).Request<GameStateSaveListData>();
        if (result.TryGetResponse(out var list))
            list.backups.ForEach(backup => backup.userId = userId);
        return result;
    }

    /// <summary>Replaces a player's whole game state with the one in this JSON text, which also contains the player's ID.</summary>
    public static Task<WebResult<GameResponseBase>> SaveFullGameState(string fullGameState)
    {
        var request = AddStaffKey(new PostAPIWebRequest(EndpointType.PostAdminSaveFullGameState));
        request.AddJsonBody(fullGameState);
        return request.Request<GameResponseBase>();
    }

    /// <summary>Requests the whole game state of any player.</summary>
    public static Task<WebResult<GameResponseBase>> GetFullGameState(string userId)
    {
        var request = new GetAPIWebRequest(EndpointType.GetAdminFullGameState)
        {
            extraURLPath = GetUserPath(userId),

            // the answer must not change the running game, because it may belong to another player
            gameUpdateSettings = GameUpdateSettings.UpdateOnly(GameUpdateType.ServerTime),
        };
        return AddStaffKey(request).Request<GameResponseBase>();
    }

    public static Task<WebResult<GameResponseBase>> AddMarketOffers(List<NegotiationSaveData> newOffers)
    {
        var request = AddStaffKey(new PostAPIWebRequest(EndpointType.PostGlobalMarketAddOffers));
        request.AddBody("userId", GetUserId());
        request.AddBody("newOffers", newOffers);
        return request.Request<GameResponseBase>();
    }

    public static Task<WebResult<GameResponseBase>> GetPlayerGameState() =>
        new GetAPIWebRequest(EndpointType.GetPlayerGameState).Request<GameResponseBase>();

    /// <summary>Returns the user ID as one escaped part of the path, because it is typed by hand and may contain any character.</summary>
    static string GetUserPath(string userId) => "/" + Uri.EscapeDataString(userId);

    /// <summary>Marks a request as one of the staff, and returns it.</summary>
    static T AddStaffKey<T>(T request) where T : APIWebRequestBase
    {
        request.canFail = true;
        request.isAdminEndpoint = true;
        request.AddHeader(RequestHeaderNames.StaffKey, StaffKey);
        return request;
    }
}
