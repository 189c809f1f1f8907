namespace Vantor.NetworthViews;

/// <summary>The cup icon below the net worth in the top bar.
/// It opens the net worth ranking or, while there are mystery boxes to collect, the page with these boxes.</summary>
public sealed class RankingButton : Component
{
    readonly Listeners listeners = new();
    SceneObject cupButton = null!;

    public static void AddToNetworthPanel(SceneObject networthPanel, NetworthBoxesNotificationTrigger boxBadge)
    {
        var parent = networthPanel.AddChild("ranking").PinAt(Anchor.BottomRight, size: new(46), offset: new(14, -22));
        var cup = parent.AddIconButton(ButtonStyle.Dark, "league", OpenNetworthPage, size: 46, "richest");
        cup.PinAt(Anchor.Centre, size: new(46));
        parent.Add<RankingButton>(button =>
        {
            button.cupButton = cup.Object;
            button.UpdateVisibility();
        });

        void OpenNetworthPage()
        {
            // the player collects the mystery boxes on the page with the milestones
            var hasBoxesToCollect = boxBadge.isActive;
            NetworthMenu.OpenPage(hasBoxesToCollect ? NetworthMenu.MenuType.MILESTONES : NetworthMenu.MenuType.RANKING);
        }
    }

    protected override void OnCreated() => listeners.Add<OnPlayerDataChanged>(_ => UpdateVisibility());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Hides the cup until the player can open the ranking.</summary>
    void UpdateVisibility()
    {
        var requirements = GameData.Get<SettingsRankingScriptable>().Data.rankingRequirements;
        cupButton.SetActive(GameData.PlayerStatus.CheckRequirements(requirements));
    }
}
