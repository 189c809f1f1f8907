namespace Vantor;

/// <summary>Keeps the report of a played auction on this device until the server has it: nobody loses what he won to a broken line.</summary>
public static class AuctionReports
{
    const string FileName = "auction-report.json";
    const int UnknownAuction = 40400;

    sealed class Kept
    {
        public string player = "";
        public FinishAuctionRequest report = new();
    }

    static string File => DataFolder.File(FileName);

    /// <summary>Whether an auction of this player still waits for its account.</summary>
    public static bool HasUnsent => Read() is not null;

    /// <summary>Sends the report of the auction that has just ended. None when the server didn't settle it.</summary>
    public static async Task<AuctionFinishData?> Send(FinishAuctionRequest report)
    {
        Keep(report);
        var answer = await AuctionRequests.FinishAuction(report, isCarOnItsWay: true).Request<AuctionFinishData>(Settle);
        if (IsSettled(answer))
            return answer.Result;
        VtrLogger.LogException($"Finish Auction failed: {answer.response.responseText}");
        return null;
    }

    /// <summary>Tries again with what an earlier day has left.</summary>
    public static void SendUnsent()
    {
        if (FindOwed() is { } request)
            EventManager.Instance.DispatchEvent(request);
    }

    public static TriggerWebRequest? FindOwed() =>
        Read() is { } kept ? AuctionRequests.FinishAuction(kept.report, isCarOnItsWay: false).Prepare<AuctionFinishData>(Settle).Request : null;

    /// <summary>Keeps the report until the server has confirmed it, or says that it knows no such auction: else it would bar the way into every other.</summary>
    static void Settle(WebResult<AuctionFinishData> answer)
    {
        var isUnknown = WebRequestController.ReadError(answer.response.responseText)?.code == UnknownAuction;
        if (isUnknown || IsSettled(answer))
            Forget();
        if (isUnknown)
            EventManager.Instance.DispatchEvent(new TriggerOpenPopup(AuctionNotices.Unknown));
    }

    /// <summary>What stands between game and server answers too; but only the server knows the wallet.</summary>
    static bool IsSettled(WebResult<AuctionFinishData> answer) => answer is { isSuccess: true, Result.playerWallet: not null };

    static void Keep(FinishAuctionRequest report)
    {
        try
        {
            if (File.Length > 0)
                WholeFile.Write(File, Encoding.UTF8.GetBytes(GameJson.Write(new Kept { player = SaveGameController.UserID, report = report })));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Exception(failure, "auction report");
        }
    }

    static void Forget()
    {
        if (System.IO.File.Exists(File))
            System.IO.File.Delete(File);
    }

    static Kept? Read()
    {
        try
        {
            return System.IO.File.Exists(File) && GameJson.Read<Kept>(System.IO.File.ReadAllText(File)) is { } kept && kept.player == SaveGameController.UserID ? kept : null;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Exception(failure, "auction report");
            return null;
        }
    }
}
