using Vantor.App;

namespace Vantor.Tutorial;

/// <summary>Starts the first auction when a new player begins the game.</summary>
sealed class FirstAuctionLauncher : IFirstSceneLauncher
{
    const float MaxWaitSeconds = 8;

    static PlayerTutorialData Tutorials => GameData.Player.playerTutorials;

    static bool IsFirstAuctionUnfinished => Tutorials.IsCurrentTutorial(TutorialStageType.FirstAuction)
        && !Tutorials.CheckTutorialHasCompleted(TutorialStageType.FirstAuction) && GuidedTutorial.HasStagesLeft;

    public async Task<bool> TryLaunch()
    {
        if (!IsFirstAuctionUnfinished)
            return false;

        // waits while the report of an auction that the player has already finished is sent to the server
        for (var startTime = World.Current.Time.ScaledSeconds; AuctionReportSender.HasUnsentReport
            && World.Current.Time.ScaledSeconds - startTime < MaxWaitSeconds;)
            await Wait.NextFrame();
        await HelperCore.WaitUntil(static () => GameData.City.isCityLoaded);
        if (!IsFirstAuctionUnfinished || AuctionReportSender.HasUnsentReport || GameData.Get<DatabaseAuctionsScriptable>()
            .GetAuctionById(GameData.TutorialSettings.tutorialValues.firstAuctionFtue) is not { } auction)
        {
            Tutorials.currentTutorial = TutorialStageType.None;
            return false;
        }

        Send(new OnAuctionEnterButtonPressed(auction.id, auction, hasDiscount: false, ""));
        return true;
    }
}
