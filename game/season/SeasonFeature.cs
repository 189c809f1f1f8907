namespace Vantor;

/// <summary>Adds the season pass to the game. Each season has a house, whose floors are the levels of the pass.</summary>
public sealed class SeasonFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<SeasonPassController>(world);
        // is built before the top bar's balances, because they are drawn over it
        ScenePages.Add(world, new(Season.Page, SeasonPassMenu.Build) { KeepsTopBar = true, IsFull = true, HearsEvents = true });
        // popups that open by themselves, in this order: rewards left in the last season, the new season, and the offer to buy what the player didn't reach
        AddPopup(Season.OldRewardsPopup, SeasonPassOldRewardsView.Build, (QueueKind.Owed, 33));
        AddPopup(Season.LastChancePopup, SeasonPassLastChanceRewards.Build, (QueueKind.Unasked, 61));
        AddPopup(Season.LastChanceQuestion, static canvas => canvas.Question(Season.LastChanceQuestion, Texts.SeasonPass, "season_last_chance_over", static () => { }, endsAll: true, portrait: "character_ned-thoughtful-lodger"), null);
        AddPopup(Season.OpenPopup, SeasonPassOpenPopupView.BuildAnnouncement, (QueueKind.Outcome, 34));
        AddPopup(Season.PremiumPopup, SeasonPassOpenPopupView.BuildPremium, null);
        CityMainPage.Add(world, CityEdge.Right, 60, SeasonButton.Build);

        void AddPopup(string name, Func<SceneObject, UIBasePage> build, (QueueKind, int)? queue) => ScenePages.Add(world, new(name, build) { IsPopup = true, KeepsTopBar = true, Queue = queue });
    }
}
