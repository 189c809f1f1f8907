using Vantor.App;

namespace Vantor.Tutorial;

/// <summary>Starts the game of a new player in the first auction, in front of a locked garage.</summary>
sealed class FirstAuctionLauncher : IFirstSceneLauncher
{
    const float MostSeconds = 8;

    static PlayerTutorialData Tutorials => DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials;

    static bool IsOpen => Tutorials.IsCurrentTutorial(TutorialStageType.FirstAuction)
        && !Tutorials.CheckTutorialHasCompleted(TutorialStageType.FirstAuction) && GuidedTutorial.IsUnfinished;

    public async Task<bool> TryLaunch()
    {
        if (!IsOpen)
            return false;
        // waits for the report of an auction that the player has already finished, while it is on its way to the server
        for (var since = World.Current.Time.Now; AuctionReportSender.HasUnsent && World.Current.Time.Now - since < MostSeconds;)
            await Wait.NextFrame();
        await HelperCore.WaitUntil(static () => DataContainers.Get<RuntimeCityReferencesScriptable>().Data.isCityLoaded);
        if (!IsOpen || AuctionReportSender.HasUnsent || DataContainers.Get<DatabaseAuctionsScriptable>()
            .GetAuctionById(DataContainers.Get<SettingsTutorialsConfigScriptable>().Data.tutorialValues.firstAuctionFtue) is not { } auction)
        {
            Tutorials.currentTutorial = TutorialStageType.None;
            return false;
        }
        Send(new OnAuctionEnterButtonPressed(auction.id, auction, hasDiscount: false, ""));
        return true;
    }
}
