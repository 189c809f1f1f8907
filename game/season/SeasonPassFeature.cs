namespace Vantor;

/// <summary>Adds the season pass to the game. Each season has a house: its floors are the levels of the pass, and its rooms contain the rewards.</summary>
public sealed class SeasonPassFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.RegisterSystem<SeasonPassController>(world);
        // creates the page together with the city, before the top bar, which is drawn in front of the page
        ScenePages.AddPage(world, new(CurrentSeason.SeasonPageName, SeasonPassMenu.Build) { KeepsTopBar = true, CoversCity = true, IsCreatedInAdvance = true });

        // the number at the end decides in which order waiting popups open by themselves: the lowest number first
        AddPopup(CurrentSeason.OldRewardsPopup, SeasonPassOldRewardsView.Build, (QueuedPageKind.MissedRewards, 33));
        AddPopup(CurrentSeason.LastChancePopup, SeasonPassLastChanceRewards.Build, (QueuedPageKind.Unsolicited, 61));
        AddPopup(CurrentSeason.LastChanceConfirmation, static canvas => canvas.AddConfirmationPopup(CurrentSeason.LastChanceConfirmation,
            TextTables.SeasonPass, "season_last_chance_over", static () => { }, closesAllPopups: true, modelName: "character_ned-thoughtful-lodger"), null);
        AddPopup(CurrentSeason.AnnouncementPopup, SeasonPassOpenPopupView.BuildAnnouncement, (QueuedPageKind.MissedResults, 34));
        AddPopup(CurrentSeason.PremiumPopup, SeasonPassOpenPopupView.BuildPremium, null);
        CityMainPage.AddButton(world, CityPageArea.RightEdge, positionInArea: 60, SeasonButton.Build);

        void AddPopup(string name, Func<SceneObject, UIBasePage> build, (QueuedPageKind, int)? queue) =>
            ScenePages.AddPage(world, new(name, build) { IsPopup = true, KeepsTopBar = true, QueueSettings = queue });
    }
}
