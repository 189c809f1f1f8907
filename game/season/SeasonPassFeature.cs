namespace Vantor;

/// <summary>Adds the season pass to the game. Each season has a house: its floors are the levels of the pass, and its rooms contain the rewards.</summary>
public sealed class SeasonPassFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.RegisterSystem<SeasonPassController>(world);

        // creates the page together with the city, before the top bar, which is drawn in front of the page
        ScenePages.AddPage(world, new(CurrentSeason.SeasonPageName, SeasonPassMenu.Build) { KeepsTopBar = true, CoversCity = true, IsCreatedInAdvance = true });

        // popups with queue settings can open by themselves. If several are waiting, the one with the lowest priority number opens first
        AddPopup(CurrentSeason.OldRewardsPopup, SeasonPassOldRewardsView.Build, (QueuedPageKind.MissedRewards, Priority: 33));
        AddPopup(CurrentSeason.LastChancePopup, SeasonPassLastChanceRewards.Build, (QueuedPageKind.Unsolicited, Priority: 61));
        AddPopup(CurrentSeason.LastChanceConfirmation, BuildLastChanceConfirmation);
        AddPopup(CurrentSeason.AnnouncementPopup, SeasonPassOpenPopupView.BuildAnnouncement, (QueuedPageKind.MissedResults, Priority: 34));
        AddPopup(CurrentSeason.PremiumPopup, SeasonPassOpenPopupView.BuildPremium);

        CityMainPage.AddButton(world, CityPageArea.RightEdge, positionInArea: 60, SeasonButton.Build);

        void AddPopup(string name, Func<SceneObject, UIBasePage> build, (QueuedPageKind Kind, int Priority)? queueSettings = null) =>
            ScenePages.AddPage(world, new(name, build) { IsPopup = true, KeepsTopBar = true, QueueSettings = queueSettings });
    }

    /// <summary>Builds the question whether the player really wants to leave the last offer of a season.</summary>
    static UIPage BuildLastChanceConfirmation(SceneObject canvas) => canvas.AddConfirmationPopup(
        CurrentSeason.LastChanceConfirmation, TextTables.SeasonPass, "season_last_chance_over",
        static () => { }, closesAllPopups: true, modelName: "character_ned-thoughtful-lodger");
}
