namespace Vantor.NetworthViews;

/// <summary>The cup icon below the net worth in the top bar.
/// It opens the net worth ranking or, while there are mystery boxes to collect, the page with these boxes.</summary>
public sealed class RankingButton : Component
{
    readonly Listeners listeners = new();
    SceneObject cupButton = null!;

    /// <param name="boxBadge">The badge on the panel. It is active while there are mystery boxes to collect.</param>
    public static void AddToNetworthPanel(SceneObject networthPanel, NetworthBoxesNotificationTrigger boxBadge)
    {
        const float size = 46;
        var parent = networthPanel.AddChild("ranking").PinAt(Anchor.BottomRight, size: new(size), offset: new(14, -22));
        var cup = parent.AddIconButton(ButtonStyle.Dark, icon: "league", onClick: OpenRankingOrBoxes, size, name: "richest");
        cup.PinAt(Anchor.Centre, size: new(size));
        parent.Add<RankingButton>(button =>
        {
            button.cupButton = cup.Object;
            button.UpdateVisibility();
        });

        void OpenRankingOrBoxes()
        {
            // the player collects the mystery boxes on the tab with the milestones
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
