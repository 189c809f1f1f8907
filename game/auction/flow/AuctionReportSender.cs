namespace Vantor;

/// <summary>
/// Stores the report of an auction on this device until the server has received it, so that won items aren't lost if the connection breaks or the game is
/// closed.
/// </summary>
public static class AuctionReportSender
{
    const string FileName = "auction-report.json", OpenAuctionKey = "open_auction";
    const int UnknownAuction = 40400, UnreadableReport = 40001;

    /// <summary>The earlier content of the file, which had room for one player only.</summary>
    sealed class LegacyReportFile
    {
        public string player = "";
        public FinishAuctionRequest report = new();
    }

    /// <summary>
    /// The auction whose report the server can't process. Its report isn't sent again before the next start, so that other requests don't have to wait for it.
    /// </summary>
    sealed class RejectedReport
    {
        public string? AuctionId;
    }

    static string File => DataFolder.GetFile(FileName);

    /// <summary>True if the server hasn't settled an auction of this player yet.</summary>
    public static bool HasUnsent => ReadFile().ContainsKey(SaveGameController.UserID);

    /// <summary>True if the player has won items in such an auction.</summary>
    public static bool HasUnsentItems => ReadFile().TryGetValue(SaveGameController.UserID, out var report) && HasWonItems(report);

    static bool HasWonItems(FinishAuctionRequest report) => report.boughtUnits.Contains(1);

    /// <summary>Stores the current state of the running auction. If the game is closed now, the next start reports this state to the server.</summary>
    public static void Save(FinishAuctionRequest report) => UpdateFile(kept => kept[SaveGameController.UserID] = report);

    /// <summary>
    /// Remembers whether the player is in an auction. If the game is closed before anything was won, the next start tells the player what became of the
    /// auction.
    /// </summary>
    public static void SetInAuction(bool isOpen) => PlayerPrefs.SetString(OpenAuctionKey, isOpen ? SaveGameController.UserID : "");

    /// <summary>Sends the report of the auction that has just ended. Returns false if the server hasn't settled it.</summary>
    public static async Task<bool> Send(FinishAuctionRequest report)
    {
        Save(report);
        var answer = await AuctionRequests.FinishAuction(report, isCarOnItsWay: true).Request<AuctionFinishData>(HandleAnswer);
        if (IsSettled(answer))
            return true;
        VtrLogger.LogException($"Finish Auction failed: {answer.response.responseText}");
        return false;
    }

    /// <summary>Sends the report of an earlier auction if there is one. If an auction was left without a report, tells the player so.</summary>
    public static void SendUnsent()
    {
        if (World.Current.Scenes.Find<AuctionGenerator>()?.IsAuctionRunning == true)
            return;
        if (CreateUnsentRequest() is { } request)
            EventManager.Instance.DispatchEvent(request);
        else if (PlayerPrefs.GetString(OpenAuctionKey) is { Length: > 0 } player && player == SaveGameController.UserID && !HelperCore.HasTutorial())
            EventManager.Instance.DispatchEvent(new TriggerQueuedUIPage(AuctionProblemPopups.Left, canAccumulate: false));
        SetInAuction(false);
    }

    /// <summary>
    /// Returns the request that reports an earlier auction, or null if there is none. The running auction isn't reported, because that would end it.
    /// </summary>
    public static TriggerWebRequest? CreateUnsentRequest() =>
        ReadFile().GetValueOrDefault(SaveGameController.UserID) is { } report
            && report.playerAuctionId != World.Current.GetSingleton<RejectedReport>().AuctionId
            && World.Current.Scenes.Find<AuctionGenerator>()?.IsAuctionRunning != true
            ? AuctionRequests.FinishAuction(report, isCarOnItsWay: false)
                .Prepare<AuctionFinishData>(answer => HandleLateAnswer(answer, HasWonItems(report))).Request
            : null;

    /// <summary>Handles the answer to the report of an earlier auction. Tells the player about the won items, because no car has brought them.</summary>
    static void HandleLateAnswer(WebResult<AuctionFinishData> answer, bool hasFinds)
    {
        HandleAnswer(answer);
        if (!IsSettled(answer))
        {
            if (WebRequestController.ReadError(answer.response.responseText)?.code is (int)StorageError.Unknown or UnreadableReport)
            {
                World.Current.GetSingleton<RejectedReport>().AuctionId = ReadFile().GetValueOrDefault(SaveGameController.UserID)?.playerAuctionId;
                ReleaseReservedSlots();
            }
            return;
        }
        if (!hasFinds)
            return;
        DataContainers.Get<RuntimeGameplayScriptable>().Data.hasUnreadArrival = true;
        EventManager.Instance.DispatchEvent(new TriggerQueuedUIPage(AuctionProblemPopups.Settled, canAccumulate: false));
    }

    /// <summary>
    /// Deletes the stored report once the server has confirmed it or says that it doesn't know the auction. Otherwise the report would block every other
    /// auction.
    /// </summary>
    static void HandleAnswer(WebResult<AuctionFinishData> answer)
    {
        var isUnknown = WebRequestController.ReadError(answer.response.responseText)?.code == UnknownAuction;
        if (isUnknown || IsSettled(answer))
        {
            UpdateFile(static kept => kept.Remove(SaveGameController.UserID));
            ReleaseReservedSlots();
        }
        if (IsSettled(answer))
            ApplyToMap(answer.Result!, DataContainers.Get<RuntimePlayerDataScriptable>().Data);
        // queued, because the player may still be on the way back to the city
        if (isUnknown)
            EventManager.Instance.DispatchEvent(new TriggerQueuedUIPage(AuctionProblemPopups.Unknown, canAccumulate: false));
    }

    /// <summary>Frees the slots in the storage that were reserved for the won items, because these have arrived or will never come.</summary>
    static void ReleaseReservedSlots() => DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerInventory.incomingItems = 0;

    /// <summary>Updates the map from the server's answer: the pin that was played, and a new invitation.</summary>
    static void ApplyToMap(AuctionFinishData answer, PlayerData player)
    {
        if (answer.auctionInvite is { } invite)
            player.playerGameplayData.SetAuctionInvite(invite, showInvite: invite.HasAuctionInvite(GameTimeController.GetServerCurrentTime()));
        player.mapPinsData.SetMapPinStateData([answer.playerPinData]);
    }

    /// <summary>Checks whether the game server has settled the auction. Only its answers contain the wallet; a proxy could answer as well.</summary>
    static bool IsSettled(WebResult<AuctionFinishData> answer) => answer is { isSuccess: true, Result.playerWallet: not null };

    static void UpdateFile(Action<Dictionary<string, FinishAuctionRequest>> change)
    {
        // the path is empty while a single page is tried out, which must not store anything
        if (File.Length == 0)
            return;
        var kept = ReadFile();
        change(kept);
        try
        {
            if (kept.Count == 0)
                System.IO.File.Delete(File);
            else
                AtomicFile.Write(File, Encoding.UTF8.GetBytes(GameJson.Write(kept)));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Exception(failure, "auction report");
        }
    }

    /// <summary>Returns the stored reports by player, because several players may use one device.</summary>
    static Dictionary<string, FinishAuctionRequest> ReadFile()
    {
        try
        {
            if (!System.IO.File.Exists(File))
                return [];
            var text = System.IO.File.ReadAllText(File);
            return GameJson.Read<LegacyReportFile>(text) is { player.Length: > 0 } old
                ? new() { [old.player] = old.report }
                : GameJson.Read<Dictionary<string, FinishAuctionRequest>>(text) ?? [];
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Exception(failure, "auction report");
            return [];
        }
    }
}
