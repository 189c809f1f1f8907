using Vantor.App;

namespace Vantor.Tutorial;

/// <summary>Starts the first auction when a new player begins the game.</summary>
sealed class FirstAuctionLauncher : IFirstSceneLauncher
{
    const float MaxWaitSeconds = 8;

    static PlayerTutorialData Tutorials => GameData.Player.playerTutorials;

    static bool IsFirstAuctionUnfinished => Tutorials.IsCurrentTutorial(TutorialStageType.FirstAuction)
        && !Tutorials.CheckTutorialHasCompleted(TutorialStageType.FirstAuction) && GuidedTutorial.HasStagesLeft;

    /// <summary>Starts the first auction. Returns false if the player has already finished it, so that the game begins in the city.</summary>
    public async Task<bool> TryLaunch()
    {
        if (!IsFirstAuctionUnfinished)
            return false;

        // the player may have finished the auction last time, while its result could not be sent to the server
        await WaitForUnsentReport();
        await HelperCore.WaitUntil(static () => GameData.City.isCityLoaded);
        var isStillUnfinished = IsFirstAuctionUnfinished && !AuctionReportSender.HasUnsentReport;

        var firstAuctionId = GameData.TutorialSettings.tutorialValues.firstAuctionFtue;
        var auction = GameData.Get<DatabaseAuctionsScriptable>().GetAuctionById(firstAuctionId);
        if (auction is null || !isStillUnfinished)
        {
            Tutorials.currentTutorial = TutorialStageType.None;
            return false;
        }

        Send(new OnAuctionEnterButtonPressed(auction.id, auction, hasDiscount: false, paymentCurrency: ""));
        return true;
    }

    /// <summary>Waits for some seconds while the report of an auction that the player has already finished is sent to the server.</summary>
    static async Task WaitForUnsentReport()
    {
        var startTime = World.Current.Time.ScaledSeconds;
        while (AuctionReportSender.HasUnsentReport && World.Current.Time.ScaledSeconds - startTime < MaxWaitSeconds)
            await Wait.NextFrame();
    }
}
