using Vantor.App;

namespace Vantor.Tutorial;

/// <summary>Starts the game of a new player in the first auction, in front of a locked garage.</summary>
sealed class FirstAuctionWay : IFirstWay
{
    const float MostSeconds = 8;

    static PlayerTutorialData Tutorials => Containers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials;

    static bool IsOpen => Tutorials.IsCurrentTutorial(TutorialStageType.FirstAuction) && !Tutorials.CheckTutorialHasCompleted(TutorialStageType.FirstAuction) && LedPart.IsOn;

    public async Task<bool> Lead()
    {
        if (!IsOpen)
            return false;
        // waits for the report of an auction that the player has already finished, while it is on its way to the server
        for (var since = World.Current.Time.Now; AuctionReports.HasUnsent && World.Current.Time.Now - since < MostSeconds;)
            await Wait.NextFrame();
        await HelperCore.WaitUntil(static () => Containers.Get<RuntimeCityReferencesScriptable>().Data.isCityLoaded);
        if (!IsOpen || AuctionReports.HasUnsent || Containers.Get<DatabaseAuctionsScriptable>().GetAuctionById(Containers.Get<SettingsTutorialsConfigScriptable>().Data.tutorialValues.firstAuctionFtue) is not { } auction)
        {
            Tutorials.currentTutorial = TutorialStageType.None;
            return false;
        }
        Send(new OnAuctionEnterButtonPressed(auction.id, auction, hasDiscount: false, ""));
        return true;
    }
}
