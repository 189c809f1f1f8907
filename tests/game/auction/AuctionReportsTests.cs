using Tests.Game.Net;

namespace Tests.Game.Auction;

/// <summary>Tests the report that the game sends after an auction. The game keeps it until the server itself has accepted or refused it.</summary>
public sealed class AuctionReportsTests : NetworkFaultTest
{
    /// <summary>What the server answers if it accepts a report.</summary>
    const string AcceptedResponse = """{"playerWallet":{}}""";

    readonly string folder = Directory.CreateTempSubdirectory("reports-").FullName;

    public AuctionReportsTests()
    {
        DataFolder.FolderPath = folder;

        // creates the controller that sends the requests
        Assert.NotNull(WebRequestController.Instance);
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Sends a report, and waits for the response.</summary>
    /// <returns>True if the server accepted the report.</returns>
    bool SendReport()
    {
        var sending = AuctionReportSender.SendReport(new() { playerAuctionId = "a" });
        RunUntil(() => sending.IsCompleted);
        return sending.Result;
    }

    /// <summary>True if the game sends the stored report before its next request, so that this request has to wait.</summary>
    static bool MustOtherRequestsWait => AuctionReportSender.CreateUnsentReportRequest() is not null;

    [Theory]
    [InlineData(200, AcceptedResponse, false)]
    [InlineData(404, """{"code":40400,"detail":"There is no such auction"}""", false)]
    // these responses may come from a proxy instead of the game server
    [InlineData(200, "{}", true)]
    [InlineData(404, "<h1>Not found</h1>", true)]
    [InlineData(500, "", true)]
    public void Auction_report_is_kept_until_the_game_server_accepts_or_refuses_it(int status, string text, bool keepsReport)
    {
        Proxy.ResponseWithoutServer = (status, text);
        var isAccepted = SendReport();
        Assert.Equal(text == AcceptedResponse, isAccepted);
        Assert.Equal(keepsReport, AuctionReportSender.HasUnsentReport);
    }

    [Fact]
    public void Auction_report_that_the_server_cannot_process_does_not_block_other_requests()
    {
        // the server fails whenever it receives the report
        Proxy.ResponseWithoutServer = (500, """{"code":50000,"detail":"The server failed"}""");
        SendReport();

        // sends the report once more, as the game does before its next request
        var repeatedReport = AuctionReportSender.CreateUnsentReportRequest()!;
        EventManager.Instance.DispatchEvent(repeatedReport);

        // after this second failure, requests must no longer wait for the report, but the game must keep it
        RunUntil(static () => !MustOtherRequestsWait);
        Assert.True(AuctionReportSender.HasUnsentReport);
    }

    [Fact]
    public void Auction_reports_are_stored_separately_for_each_player_of_a_device()
    {
        // the server fails when the first player's report arrives, so the game keeps this report
        Proxy.ResponseWithoutServer = (500, "");
        SaveGameController.UserID = "ada";
        SendReport();

        // the server accepts the report of the second player, who must have none left
        Proxy.ResponseWithoutServer = (200, AcceptedResponse);
        SaveGameController.UserID = "bob";
        SendReport();
        Assert.False(AuctionReportSender.HasUnsentReport);

        // the first player's report must still be there
        SaveGameController.UserID = "ada";
        Assert.True(AuctionReportSender.HasUnsentReport);
    }

    [Fact]
    public void Auction_report_in_the_old_file_format_is_still_sent()
    {
        SaveGameController.UserID = "ada";
        File.WriteAllText(Path.Combine(folder, "auction-report.json"), """{"player":"ada","report":{"playerAuctionId":"old"}}""");
        Assert.True(AuctionReportSender.HasUnsentReport);
        Assert.True(MustOtherRequestsWait);
    }
}
