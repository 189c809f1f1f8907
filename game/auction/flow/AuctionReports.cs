namespace Vantor;

/// <summary>Keeps the report of a played auction on this device until the server has it: nobody loses what he won to a broken line.</summary>
public static class AuctionReports
{
    const string FileName = "auction-report.json";

    sealed class Kept
    {
        public string player = "";
        public FinishAuctionRequest report = new();
    }

    static string File => DataFolder.File(FileName);

    /// <summary>Whether an auction of this player still waits for its account.</summary>
    public static bool HasUnsent => Read() is not null;

    public static async Task<WebResult<AuctionFinishData>> Send(FinishAuctionRequest report)
    {
        Keep(report);
        var answer = await AuctionRequests.FinishAuction(report);
        // what the server refuses, it refuses again tomorrow
        if (answer.isSuccess || answer.response.responseCode is >= 400 and < 500)
            Forget();
        return answer;
    }

    /// <summary>Tries again with what an earlier day has left; true when it arrived now.</summary>
    public static async Task<bool> SendUnsent() => Read() is { } kept && (await Send(kept.report)).isSuccess;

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
