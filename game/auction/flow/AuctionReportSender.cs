namespace Vantor;

/// <summary>
/// Stores the report of an auction on this device until the server has received it, so that won items aren't lost if the connection breaks or the game is
/// closed.
/// </summary>
public static class AuctionReportSender
{
    const string FileName = "auction-report.json", OpenAuctionKey = "open_auction";
    const int UnknownAuctionError = 40400, UnreadableReportError = 40001;

    static string ReportFilePath => DataFolder.GetFilePath(FileName);

    /// <summary>True if this device holds an auction report of the player that the server hasn't confirmed yet.</summary>
    public static bool HasUnsentReport => ReadReports().ContainsKey(SaveGameController.UserID);

    /// <summary>True if an auction report that the server hasn't confirmed yet contains won items.</summary>
    public static bool HasUnsentWonItems => ReadReports().TryGetValue(SaveGameController.UserID, out var report) && HasWonItems(report);

    static bool HasWonItems(FinishAuctionRequest report) => report.boughtUnits.Contains(1);

    /// <summary>Stores the current state of the running auction. If the game is closed now, the next start reports this state to the server.</summary>
    public static void SaveReport(FinishAuctionRequest report) => UpdateReports(reports => reports[SaveGameController.UserID] = report);

    /// <summary>
    /// Remembers whether the player is in an auction. If the game is closed before anything was won, the next start tells the player what became of the
    /// auction.
    /// </summary>
    public static void SaveIsInAuction(bool isInAuction) => PlayerPrefs.SetString(OpenAuctionKey, isInAuction ? SaveGameController.UserID : "");

    /// <summary>Sends the report of the auction that has just ended. Returns false if the server hasn't confirmed it.</summary>
    public static async Task<bool> SendReport(FinishAuctionRequest report)
    {
        SaveReport(report);
        var answer = await AuctionRequests.FinishAuction(report, isCarOnItsWay: true).Request<AuctionFinishData>(HandleAnswer);
        if (IsConfirmed(answer))
            return true;

        VtrLogger.LogException($"Finish Auction failed: {answer.response.responseText}");
        return false;
    }

    /// <summary>Sends the stored report of an earlier auction. If there is no report, but the game was closed during an auction, tells the player that this
    /// auction is over.</summary>
    public static void SendUnsentReport()
    {
        if (World.Current.Scenes.Find<AuctionGenerator>()?.IsAuctionRunning == true)
            return;

        if (CreateUnsentReportRequest() is { } request)
            EventManager.Instance.DispatchEvent(request);
        else if (PlayerPrefs.GetString(OpenAuctionKey) is { Length: > 0 } player && player == SaveGameController.UserID && !GuidedTutorial.HasStagesLeft)
            EventManager.Instance.DispatchEvent(new TriggerQueuedUIPage(AuctionProblemPopups.AuctionAbandonedPage, canAccumulate: false));
        SaveIsInAuction(false);
    }

    /// <summary>
    /// Returns the request that reports an earlier auction, or null if there is none. The running auction isn't reported, because that would end it.
    /// </summary>
    public static TriggerWebRequest? CreateUnsentReportRequest() =>
        ReadReports().GetValueOrDefault(SaveGameController.UserID) is { } report
            && report.playerAuctionId != World.Current.GetSingleton<ReportRejectedByServer>().AuctionId
            && World.Current.Scenes.Find<AuctionGenerator>()?.IsAuctionRunning != true
            ? AuctionRequests.FinishAuction(report, isCarOnItsWay: false)
                .CreateRequest<AuctionFinishData>(answer => HandleLateAnswer(answer, HasWonItems(report))).Request
            : null;

    /// <summary>
    /// Handles the server's answer to the report of an earlier auction. If the player had won items, announces in a popup that they have arrived.
    /// </summary>
    static void HandleLateAnswer(WebResult<AuctionFinishData> answer, bool hasItems)
    {
        HandleAnswer(answer);
        if (!IsConfirmed(answer))
        {
            if (WebRequestController.ReadError(answer.response.responseText)?.code is (int)StorageError.Unknown or UnreadableReportError)
            {
                World.Current.GetSingleton<ReportRejectedByServer>().AuctionId = ReadReports().GetValueOrDefault(SaveGameController.UserID)?.playerAuctionId;
                ReleaseReservedSlots();
            }

            return;
        }

        // during the tutorial, the popup would only open after the next auction
        if (!hasItems || GuidedTutorial.HasStagesLeft)
            return;

        GameData.Gameplay.hasUnreadItemArrival = true;
        EventManager.Instance.DispatchEvent(new TriggerQueuedUIPage(AuctionProblemPopups.ItemsArrivedPage, canAccumulate: false));
    }

    /// <summary>Deletes the stored auction report once the server has confirmed it or doesn't know the auction. Until then, other requests that change the
    /// player's data must wait.</summary>
    static void HandleAnswer(WebResult<AuctionFinishData> answer)
    {
        var isUnknown = WebRequestController.ReadError(answer.response.responseText)?.code == UnknownAuctionError;
        if (isUnknown || IsConfirmed(answer))
        {
            UpdateReports(static reports => reports.Remove(SaveGameController.UserID));
            ReleaseReservedSlots();
        }

        if (IsConfirmed(answer))
            UpdateMap(answer.Result!, GameData.Player);

        // tells the player that the server doesn't know the auction; the popup waits in a queue, because the player may still be on the way back to the city
        if (isUnknown)
            EventManager.Instance.DispatchEvent(new TriggerQueuedUIPage(AuctionProblemPopups.UnknownAuctionPage, canAccumulate: false));
    }

    /// <summary>Frees the slots in the storage that were reserved for the won items, because these have arrived or are no longer expected.</summary>
    static void ReleaseReservedSlots() => GameData.Inventory.incomingItems = 0;

    /// <summary>
    /// Updates the map with the server's answer, which contains the state of the auction's pin and may contain an invitation to another auction.
    /// </summary>
    static void UpdateMap(AuctionFinishData answer, PlayerData player)
    {
        if (answer.auctionInvite is { } invite)
            player.playerGameplayData.SetAuctionInvite(invite, showInvite: invite.HasAuctionInvite(GameTimeController.GetServerCurrentTime()));
        player.mapPinsData.SetMapPinStateData([answer.playerPinData]);
    }

    /// <summary>Checks whether the answer confirms the auction report. An answer without a wallet may come from a proxy instead of the game server.</summary>
    static bool IsConfirmed(WebResult<AuctionFinishData> answer) => answer is { isSuccess: true, Result.playerWallet: not null };

    static void UpdateReports(Action<Dictionary<string, FinishAuctionRequest>> change)
    {
        // the path is empty if the game was started to show a single page; nothing may be stored then
        if (ReportFilePath.Length == 0)
            return;

        var reports = ReadReports();
        change(reports);
        try
        {
            if (reports.Count == 0)
                System.IO.File.Delete(ReportFilePath);
            else
                AtomicFile.Write(ReportFilePath, Encoding.UTF8.GetBytes(GameJson.Serialize(reports)));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Exception(failure, "auction report");
        }
    }

    /// <summary>Returns the stored reports by the id of their player. Several players may use one device.</summary>
    static Dictionary<string, FinishAuctionRequest> ReadReports()
    {
        try
        {
            if (!System.IO.File.Exists(ReportFilePath))
                return [];

            var text = System.IO.File.ReadAllText(ReportFilePath);
            return GameJson.Deserialize<LegacyAuctionReportFile>(text) is { player.Length: > 0 } old
                ? new() { [old.player] = old.report }
                : GameJson.Deserialize<Dictionary<string, FinishAuctionRequest>>(text) ?? [];
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Exception(failure, "auction report");
            return [];
        }
    }

    /// <summary>The content of the file in earlier versions, which stored the report of one player only.</summary>
    sealed class LegacyAuctionReportFile
    {
        public string player = "";
        public FinishAuctionRequest report = new();
    }

    /// <summary>
    /// Remembers the auction whose report the server couldn't process. That report isn't sent again until the game restarts, so that other requests don't have
    /// to wait for it.
    /// </summary>
    sealed class ReportRejectedByServer
    {
        public string? AuctionId;
    }
}
