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
        parent.Add<RankingButton>(button =>
        {
            button.cupButton = parent.AddIconButton(ButtonStyle.Dark, "league",
                () => NetworthMenu.OpenPage(boxBadge.isActive ? NetworthMenu.MenuType.MILESTONES : NetworthMenu.MenuType.RANKING),
                46, "richest").Object.PinAt(Anchor.Centre, size: new(46));
            button.UpdateVisibility();
        });
    }

    protected override void OnCreated() => listeners.Add<OnPlayerDataChanged>(_ => UpdateVisibility());

    protected override void OnDestroyed() => listeners.RemoveAll();

    void UpdateVisibility() => cupButton.SetActive(GameData.PlayerStatus
        .CheckRequirements(GameData.Get<SettingsRankingScriptable>().Data.rankingRequirements));
}
