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

    /// <summary>The auction whose report the server couldn't process, or null.</summary>
    static string? RejectedAuctionId
    {
        get => World.Current.GetSingleton<ReportRejectedByServer>().AuctionId;
        set => World.Current.GetSingleton<ReportRejectedByServer>().AuctionId = value;
    }

    /// <summary>True if this device holds an auction report of the player that the server hasn't confirmed yet.</summary>
    public static bool HasUnsentReport => ReadReports().ContainsKey(SaveGameController.UserID);

    /// <summary>True if an auction report that the server hasn't confirmed yet contains won items.</summary>
    public static bool HasUnsentWonItems => FindReport() is { } report && HasWonItems(report);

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
        var result = await AuctionRequests.FinishAuction(report, isCarOnItsWay: true).Request<AuctionFinishData>(HandleResult);
        if (IsConfirmed(result))
            return true;

        VtrLogger.LogException($"Finish Auction failed: {result.response.responseText}");
        return false;
    }

    /// <summary>Sends the stored report of an earlier auction. If there is no report, but the game was closed during an auction, tells the player that this
    /// auction is over.</summary>
    public static void SendUnsentReport()
    {
        if (AuctionGenerator.IsAnyAuctionRunning)
            return;

        var request = CreateUnsentReportRequest();
        if (request is not null)
            EventManager.Instance.DispatchEvent(request);
        else if (WasClosedDuringAuction() && !GuidedTutorial.HasStagesLeft)
            QueuePopup(AuctionProblemPopups.AuctionAbandonedPage);
        SaveIsInAuction(false);
    }

    /// <summary>Checks whether the current player was in an auction when the game was closed. Other players may have used this device meanwhile.</summary>
    static bool WasClosedDuringAuction()
    {
        var playerInAuction = PlayerPrefs.GetString(OpenAuctionKey);
        return playerInAuction.Length > 0 && playerInAuction == SaveGameController.UserID;
    }

    /// <summary>
    /// Returns the event that reports an earlier auction, or null if there is none. The running auction isn't reported, because that would end it.
    /// </summary>
    public static TriggerWebRequest? CreateUnsentReportRequest()
    {
        var report = FindReport();
        if (report is null || AuctionGenerator.IsAnyAuctionRunning)
            return null;

        // a report that the server couldn't process isn't sent again
        if (report.playerAuctionId == RejectedAuctionId)
            return null;

        var (sendEvent, _) = AuctionRequests.FinishAuction(report, isCarOnItsWay: false)
            .CreateRequest<AuctionFinishData>(response => HandleLateResult(response, HasWonItems(report)));
        return sendEvent;
    }

    /// <summary>
    /// Handles the server's response to the report of an earlier auction. If the player had won items, announces in a popup that they have arrived.
    /// </summary>
    static void HandleLateResult(WebResult<AuctionFinishData> result, bool hasWonItems)
    {
        HandleResult(result);
        var isConfirmed = IsConfirmed(result);
        if (isConfirmed && hasWonItems)
            AnnounceArrivedItems();
        if (!isConfirmed && IsRejected(result))
            StopSendingReport();
    }

    static void AnnounceArrivedItems()
    {
        // during the tutorial, the popup would only open after the next auction
        if (GuidedTutorial.HasStagesLeft)
            return;

        GameData.Gameplay.hasUnreadItemArrival = true;
        QueuePopup(AuctionProblemPopups.ItemsArrivedPage);
    }

    /// <summary>Checks whether the server has received the report, but can't process it.</summary>
    static bool IsRejected(WebResult<AuctionFinishData> result) => ReadErrorCode(result) is (int)StorageError.Unknown or UnreadableReportError;

    /// <summary>Stops sending the player's stored report until the game restarts, because the server can't process it.</summary>
    static void StopSendingReport()
    {
        RejectedAuctionId = FindReport()?.playerAuctionId;
        ReleaseReservedStorageSlots();
    }

    /// <summary>Handles the server's response to an auction report. Deletes the stored report if the server has confirmed it, or doesn't know the auction.
    /// </summary>
    static void HandleResult(WebResult<AuctionFinishData> result)
    {
        var isConfirmed = IsConfirmed(result);
        var isAuctionUnknown = ReadErrorCode(result) == UnknownAuctionError;
        if (isConfirmed || isAuctionUnknown)
        {
            UpdateReports(static reports => reports.Remove(SaveGameController.UserID));
            ReleaseReservedStorageSlots();
        }

        if (isConfirmed)
            UpdateMap(result.Result!, GameData.Player);
        if (isAuctionUnknown)
            QueuePopup(AuctionProblemPopups.UnknownAuctionPage);
    }

    /// <summary>Opens a popup as soon as nothing else needs the player's attention. The player may still be on the way back to the city.</summary>
    static void QueuePopup(string pageName) => EventManager.Instance.DispatchEvent(new TriggerQueuedUIPage(pageName, canAccumulate: false));

    static int? ReadErrorCode(WebResult<AuctionFinishData> result) => WebRequestController.ReadError(result.response.responseText)?.code;

    /// <summary>Frees the slots in the storage that were reserved for the won items, because these have arrived or are no longer expected.</summary>
    static void ReleaseReservedStorageSlots() => GameData.Inventory.incomingItems = 0;

    /// <summary>
    /// Updates the map with the server's response, which contains the state of the auction's pin and may contain an invitation to another auction.
    /// </summary>
    static void UpdateMap(AuctionFinishData response, PlayerData player)
    {
        if (response.auctionInvite is { } invite)
        {
            var isValid = invite.HasAuctionInvite(GameTimeController.GetServerCurrentTime());
            player.playerGameplayData.SetAuctionInvite(invite, showInvite: isValid);
        }

        player.mapPinsData.SetMapPinStateData([response.playerPinData]);
    }

    /// <summary>Checks whether the server has confirmed the auction report. A response without a wallet may come from a proxy instead.</summary>
    static bool IsConfirmed(WebResult<AuctionFinishData> result) => result.TryGetResponse(out var response) && response.playerWallet is not null;

    /// <summary>Returns the current player's stored report, or null if there is none.</summary>
    static FinishAuctionRequest? FindReport() => ReadReports().GetValueOrDefault(SaveGameController.UserID);

    /// <summary>Changes the stored reports, which are listed by the id of their player.</summary>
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
            var legacyFile = GameJson.Deserialize<LegacyAuctionReportFile>(text);
            if (legacyFile is { player.Length: > 0 })
                return new() { [legacyFile.player] = legacyFile.report };

            return GameJson.Deserialize<Dictionary<string, FinishAuctionRequest>>(text) ?? [];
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
