namespace Vantor;

/// <summary>Keeps the report of an auction on this device from the first hammer until the server has it: nobody loses what he won to a broken line or an ended game.</summary>
public static class AuctionReports
{
    const string FileName = "auction-report.json", Open = "open_auction";
    const int UnknownAuction = 40400, UnreadableReport = 40001;

    /// <summary>What the file held while it had room for one player.</summary>
    sealed class OnlyOne
    {
        public string player = "";
        public FinishAuctionRequest report = new();
    }

    /// <summary>The auction over whose report the server itself fails, or which it can't read, again and again. Until the next start nothing else waits for it.</summary>
    sealed class Hopeless
    {
        public string? Auction;
    }

    static string File => DataFolder.File(FileName);

    /// <summary>Whether an auction of this player still waits for its account.</summary>
    public static bool HasUnsent => Read().ContainsKey(SaveGameController.UserID);

    /// <summary>Whether finds wait with it. Who has bought nothing waits for no truck.</summary>
    public static bool HasUnsentFinds => Read().TryGetValue(SaveGameController.UserID, out var report) && HasFinds(report);

    static bool HasFinds(FinishAuctionRequest report) => report.boughtUnits.Contains(1);

    /// <summary>Notes how the auction stands that is being played. The next start settles it if this one doesn't.</summary>
    public static void Keep(FinishAuctionRequest report) => Change(kept => kept[SaveGameController.UserID] = report);

    /// <summary>The player is in an auction, or has come out of it. If the game ends in between, before anything was won, the next start tells him what became of it.</summary>
    public static void SetIsOpen(bool isOpen) => PlayerPrefs.SetString(Open, isOpen ? SaveGameController.UserID : "");

    /// <summary>Sends the report of the auction that has just ended. False when the server didn't settle it.</summary>
    public static async Task<bool> Send(FinishAuctionRequest report)
    {
        Keep(report);
        var answer = await AuctionRequests.FinishAuction(report, isCarOnItsWay: true).Request<AuctionFinishData>(Settle);
        if (IsSettled(answer))
            return true;
        VtrLogger.LogException($"Finish Auction failed: {answer.response.responseText}");
        return false;
    }

    /// <summary>Tries again with what an earlier day has left.</summary>
    public static void SendUnsent()
    {
        if (World.Current.Scenes.Find<AuctionGenerator>()?.IsPlaying == true)
            return;
        if (FindOwed() is { } request)
            EventManager.Instance.DispatchEvent(request);
        else if (PlayerPrefs.GetString(Open) is { Length: > 0 } player && player == SaveGameController.UserID && !HelperCore.HasTutorial())
            EventManager.Instance.DispatchEvent(new TriggerQueuedUIPage(AuctionNotices.Left, canAccumulate: false));
        SetIsOpen(false);
    }

    /// <summary>An auction that still goes on owes nothing: its report would end it.</summary>
    public static TriggerWebRequest? FindOwed() =>
        Read().GetValueOrDefault(SaveGameController.UserID) is { } report && report.playerAuctionId != World.Current.Slot<Hopeless>().Auction
            && World.Current.Scenes.Find<AuctionGenerator>()?.IsPlaying != true
            ? AuctionRequests.FinishAuction(report, isCarOnItsWay: false).Prepare<AuctionFinishData>(answer => SettleLate(answer, HasFinds(report))).Request
            : null;

    /// <summary>The player saw no car drive in.</summary>
    static void SettleLate(WebResult<AuctionFinishData> answer, bool hasFinds)
    {
        Settle(answer);
        if (!IsSettled(answer))
        {
            if (WebRequestController.ReadError(answer.response.responseText)?.code is (int)StorageTrouble.Unknown or UnreadableReport)
            {
                World.Current.Slot<Hopeless>().Auction = Read().GetValueOrDefault(SaveGameController.UserID)?.playerAuctionId;
                FreePlaces();
            }
            return;
        }
        if (!hasFinds)
            return;
        Containers.Get<RuntimeGameplayScriptable>().Data.owesNews = true;
        EventManager.Instance.DispatchEvent(new TriggerQueuedUIPage(AuctionNotices.Settled, canAccumulate: false));
    }

    /// <summary>Keeps the report until the server has confirmed it, or says that it knows no such auction: else it would bar the way into every other.</summary>
    static void Settle(WebResult<AuctionFinishData> answer)
    {
        var isUnknown = WebRequestController.ReadError(answer.response.responseText)?.code == UnknownAuction;
        if (isUnknown || IsSettled(answer))
        {
            Change(static kept => kept.Remove(SaveGameController.UserID));
            FreePlaces();
        }
        if (IsSettled(answer))
            Apply(answer.Result!, Containers.Get<RuntimePlayerDataScriptable>().Data);
        // he may still be on his way home
        if (isUnknown)
            EventManager.Instance.DispatchEvent(new TriggerQueuedUIPage(AuctionNotices.Unknown, canAccumulate: false));
    }

    /// <summary>The finds are in the storage now, or don't come.</summary>
    static void FreePlaces() => Containers.Get<RuntimePlayerDataScriptable>().Data.playerInventory.awaited = 0;

    /// <summary>The news of the map: the stop that was played, and where else the player is invited.</summary>
    static void Apply(AuctionFinishData answer, PlayerData player)
    {
        if (answer.auctionInvite is { } invite)
            player.playerGameplayData.SetAuctionInvite(invite, showInvite: invite.HasAuctionInvite(GameTimeController.GetServerCurrentTime()));
        player.mapPinsData.SetMapPinStateData([answer.playerPinData]);
    }

    /// <summary>What stands between game and server answers too; but only the server knows the wallet.</summary>
    static bool IsSettled(WebResult<AuctionFinishData> answer) => answer is { isSuccess: true, Result.playerWallet: not null };

    static void Change(Action<Dictionary<string, FinishAuctionRequest>> change)
    {
        // pages that are tried out alone keep nothing
        if (File.Length == 0)
            return;
        var kept = Read();
        change(kept);
        try
        {
            if (kept.Count == 0)
                System.IO.File.Delete(File);
            else
                WholeFile.Write(File, Encoding.UTF8.GetBytes(GameJson.Write(kept)));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Exception(failure, "auction report");
        }
    }

    /// <summary>What is still to be told, by player: several may play on one device.</summary>
    static Dictionary<string, FinishAuctionRequest> Read()
    {
        try
        {
            if (!System.IO.File.Exists(File))
                return [];
            var text = System.IO.File.ReadAllText(File);
            return GameJson.Read<OnlyOne>(text) is { player.Length: > 0 } old ? new() { [old.player] = old.report } : GameJson.Read<Dictionary<string, FinishAuctionRequest>>(text) ?? [];
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Exception(failure, "auction report");
            return [];
        }
    }
}
