namespace Vantor;

/// <summary>Adds the season pass to the game. Each season has a house, whose floors are the levels of the pass.</summary>
public sealed class SeasonFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<SeasonPassController>(world);
        // is built before the top bar's balances, because they are drawn over it
        ScenePages.Add(world, new(CurrentSeason.Page, SeasonPassMenu.Build) { KeepsTopBar = true, CoversCity = true, IsCreatedWithScene = true });
        // popups that open by themselves, in this order: rewards left in the last season, the new season, and the offer to buy what the player didn't reach
        AddPopup(CurrentSeason.OldRewardsPopup, SeasonPassOldRewardsView.Build, (QueuedPageKind.MissedRewards, 33));
        AddPopup(CurrentSeason.LastChancePopup, SeasonPassLastChanceRewards.Build, (QueuedPageKind.Unsolicited, 61));
        AddPopup(CurrentSeason.LastChanceQuestion, static canvas => canvas.ConfirmationPopup(CurrentSeason.LastChanceQuestion,
            Texts.SeasonPass, "season_last_chance_over", static () => { }, closesAllPopups: true, modelName: "character_ned-thoughtful-lodger"), null);
        AddPopup(CurrentSeason.OpenPopup, SeasonPassOpenPopupView.BuildAnnouncement, (QueuedPageKind.MissedResults, 34));
        AddPopup(CurrentSeason.PremiumPopup, SeasonPassOpenPopupView.BuildPremium, null);
        CityMainPage.AddButton(world, CityPageArea.Right, 60, SeasonButton.Build);

        void AddPopup(string name, Func<SceneObject, UIBasePage> build, (QueuedPageKind, int)? queue) =>
            ScenePages.Add(world, new(name, build) { IsPopup = true, KeepsTopBar = true, Queue = queue });
    }
}
