namespace Vantor;

/// <summary>Every two months another old house waits in the dark, and whatever the player does for it lights one more floor.</summary>
public sealed class SeasonFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<SeasonPassController>(world);
        // it is built before the balances, which lie over it
        ScenePages.Add(world, new(Season.Page, SeasonPassMenu.Build) { KeepsTopBar = true, IsFull = true, HearsEvents = true });
        // what opens by itself: what was left, then the new house; what can still be bought waits for a quiet moment
        AddPopup(Season.OldRewardsPopup, SeasonPassOldRewardsView.Build, (QueueKind.Owed, 33));
        AddPopup(Season.LastChancePopup, SeasonPassLastChanceRewards.Build, (QueueKind.Unasked, 61));
        AddPopup(Season.LastChanceQuestion, static canvas => canvas.Question(Season.LastChanceQuestion, Texts.SeasonPass, "season_last_chance_over", static () => { }, endsAll: true, portrait: "character_ned-thoughtful-lodger"), null);
        AddPopup(Season.OpenPopup, SeasonPassOpenPopupView.BuildAnnouncement, (QueueKind.Outcome, 34));
        AddPopup(Season.PremiumPopup, SeasonPassOpenPopupView.BuildPremium, null);
        CityMainPage.Add(world, CityEdge.Right, 60, SeasonButton.Build);

        void AddPopup(string name, Func<SceneObject, UIBasePage> build, (QueueKind, int)? queue) => ScenePages.Add(world, new(name, build) { IsPopup = true, KeepsTopBar = true, Queue = queue });
    }
}
